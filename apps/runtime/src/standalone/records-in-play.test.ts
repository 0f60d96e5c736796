import { NEW_DIALOGUE } from "@halvane/shared/events/unwritten-message";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { TileDefinition } from "@halvane/shared/model/tilesets";
import { expect, it } from "vitest";
import { startWithoutWindow } from "../fixtures/game-without-window";
import { openField } from "../fixtures/open-field";
import { readRecords } from "./records-file";
import { asInBuild } from "./records-in-play";
import { writtenRecords } from "./write-records";

const SECOND = 62;
/** What the hero walks over, from left to right. The second blocks where nobody has opened its cell. */
const GROUNDS: Partial<TileDefinition>[] = [
  {},
  { collision: true, movementCost: 25 },
  { movementCost: 3 },
  { damage: 2 },
];

function projectWithGrounds(): ProjectBundle {
  const project = createSmallProject();
  const [map] = project.maps;
  const [tileset] = project.tilesets;
  const tiles = GROUNDS.map((ground, id) => ({ ...tileset!.tiles[0]!, ...ground, id }));
  const layers = map!.layers.map((layer) => ({
    ...layer,
    data: layer.data.map((_, cell) =>
      layer.role === "ground" ? Math.min(cell % map!.width, GROUNDS.length - 1) : -1,
    ),
  }));
  const { manifest } = project;
  return {
    ...project,
    manifest: { ...manifest, settings: { ...manifest.settings, startingPosition: { x: 0, y: 5 } } },
    maps: [{ ...openField(map!), layers }],
    tilesets: [{ ...tileset!, tiles }],
  };
}

/** How far the hero has come and how he feels, four times a second. */
async function walk(bundle: ProjectBundle): Promise<{ x: number; hp: number }[]> {
  const { scene, play } = await startWithoutWindow(bundle);
  const way: { x: number; hp: number }[] = [];
  scene.world.keys!.right.isDown = true;
  for (let step = 0; step < 12; step += 1) {
    await play(SECOND / 4);
    way.push({ x: scene.world.player!.x, hp: scene.state.actorHp[scene.state.controlledActorId]! });
  }
  return way;
}

it("whoever walks through a built game comes as far as in its playtest, and is as well", async () => {
  const project = projectWithGrounds();
  const file = new TextEncoder().encode([...writtenRecords(project)].join(""));
  const way = await walk(await readRecords(file.buffer));
  expect(way).toEqual(await walk(project));
  // The open cell has not held him up.
  expect(way[0]!.x).toBeGreaterThan(30);
});

it("players never read a message that nobody has written; its author does, while the event does nothing else", async () => {
  const unwritten = { type: "showText", speaker: "", text: NEW_DIALOGUE } as const;
  const fight: EventCommand = { type: "startBattle", enemyIds: ["enemy-slime"], battleMode: "on-map" };
  const project = createSmallProject();
  const [event] = project.maps[0]!.events;
  event!.pages = [[unwritten], [unwritten, fight]].map((commands) => ({ ...event!.pages[0]!, commands }));
  const commandsIn = ({ maps }: ProjectBundle) => maps[0]!.events[0]!.pages.map(({ commands }) => commands);
  const file = new TextEncoder().encode([...writtenRecords(project)].join(""));
  expect(commandsIn(await readRecords(file.buffer))).toEqual([[], [fight]]);
  expect(commandsIn(asInBuild(project))).toEqual([[unwritten], [fight]]);
});
