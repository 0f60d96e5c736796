import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { EventTrigger } from "@halvane/shared/model/map-events";
import type { QuestObjective } from "@halvane/shared/model/quests";
import { newObjective } from "@halvane/shared/rules/new-database-records";
import { expect, it } from "vitest";
import { lacksInteraction } from "./use-objective-targets";

it("finds events that players can't interact with on any map", () => {
  const [map] = createSmallProject().maps;
  const [event] = map!.events;
  const [page] = event!.pages;
  const objective = newObjective("Meet her");
  const asked = (type: QuestObjective["type"], ...triggers: EventTrigger[]) =>
    lacksInteraction(
      { ...objective, type, targetId: event!.id },
      triggers.map((trigger) => ({ ...map!, events: [{ ...event!, pages: [{ ...page!, trigger }] }] })),
    );
  expect(asked("speak", "player-touch")).toBe(true);
  expect(asked("speak", "player-touch", "interaction")).toBe(false);
  expect(asked("switch", "player-touch")).toBe(false);
  expect(asked("speak")).toBe(false);
});
