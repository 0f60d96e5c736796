import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { EventCondition } from "@halvane/shared/model/conditions";
import { createNewSave } from "@halvane/shared/rules/save-data";
import { expect, it } from "vitest";
import { saveForThisGame } from "./save-for-this-game";

/** When a scene plays. In the save, the player has seen the opening but not beaten the boss. */
const CONDITIONS = {
  once: [{ type: "switch", switchId: "switch-seen", value: false }],
  always: [],
  onRequest: [{ type: "switch", switchId: "switch-seen", value: false }],
  afterBoss: [{ type: "switch", switchId: "switch-boss", value: true }],
} satisfies Record<string, EventCondition[]>;

interface Scene {
  plays: keyof typeof CONDITIONS;
  commands: EventCommand[];
}

const scene = (plays: Scene["plays"], ...commands: EventCommand[]): Scene => ({ plays, commands });
const to = (mapId: string, x: number): EventCommand => ({ type: "transferPlayer", mapId, x, y: 1 });

it.each<[string, Record<string, Scene[]>, string, number]>([
  ["at the end of an opening", { start: [scene("once", to("throne", 2), to("village", 3))] }, "village", 3],
  [
    "at the end of an opening with a scene on each map",
    { start: [scene("once", to("throne", 2))], throne: [scene("once", to("village", 3))] },
    "village",
    3,
  ],
  ["at the start if the opening plays again", { start: [scene("always", to("village", 3))] }, "start", 1],
  [
    "at the start if there is another way to leave it",
    { start: [scene("once", to("village", 3)), scene("always", to("throne", 2))] },
    "start",
    1,
  ],
  [
    "at the start if the opening was a dream",
    { start: [scene("once", to("dream", 2))], dream: [scene("always", to("start", 1))] },
    "start",
    1,
  ],
  ["at the start, not in the ending", { start: [scene("afterBoss", to("throne", 2))] }, "start", 1],
  ["at the start, not where a character leads", { start: [scene("onRequest", to("throne", 2))] }, "start", 1],
])("if an update deletes the player's map, the game continues %s", (_, scenes, currentMapId, x) => {
  const project = createSmallProject();
  const cave = project.maps[1]!;
  const exit = cave.events.find(({ id }) => id === "event-cave-exit")!;
  const [page] = exit.pages;
  project.maps = ["start", "throne", "dream", "village"].map((id) => ({
    ...cave,
    id,
    events: (scenes[id] ?? []).map(({ plays, commands }) => ({
      ...exit,
      pages: [
        {
          ...page!,
          trigger: plays === "onRequest" ? "interaction" : "automatic",
          conditions: CONDITIONS[plays],
          commands,
        },
      ],
    })),
  }));
  Object.assign(project.manifest.settings, { startingMapId: "start", startingPosition: { x: 1, y: 1 } });
  const save = createNewSave(project.manifest.id, "1.0.0", "map-deleted", { x: 7, y: 5 }, "actor-mira", 0);
  save.switches = { "switch-seen": true };
  expect(saveForThisGame(project, save)).toMatchObject({ currentMapId, playerPosition: { x, y: 1 } });
});
