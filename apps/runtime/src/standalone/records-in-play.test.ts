import { NEW_DIALOGUE } from "@halvane/shared/events/placeholder-message";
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
/**
 * The tiles that the hero walks over, from left to right. The second one would block the way, but the author has
 * opened its cells by hand.
 */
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

/** The hero's position and health, four times a second. */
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

it("the hero walks as far in a build as in a playtest, and takes the same damage", async () => {
  const project = projectWithGrounds();
  const file = new TextEncoder().encode([...writtenRecords(project)].join(""));
  const way = await walk(await readRecords(file.buffer));
  expect(way).toEqual(await walk(project));
  // The opened cell doesn't slow the hero down.
  expect(way[0]!.x).toBeGreaterThan(30);
});

it("a new event's unwritten message appears only in playtests, and only if the event has no other commands", async () => {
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

it("a new choice's placeholder appears only in playtests, also in common events", async () => {
  const answer = (text: string): EventCommand => ({ type: "showText", speaker: "", text });
  const asked: EventCommand = {
    type: "showChoices",
    prompt: "Will you help?",
    choices: [
      { text: "Yes", commands: [answer("Selected: Yes")] },
      { text: "No", commands: [answer("Please!")] },
    ],
  };
  const project = createSmallProject();
  const [event] = project.maps[0]!.events;
  const [common] = project.commonEvents;
  event!.pages[0]!.commands = common!.commands = [asked];
  const commandsIn = ({ maps, commonEvents }: ProjectBundle) => [
    maps[0]!.events[0]!.pages[0]!.commands[0],
    commonEvents[0]!.commands[0],
  ];
  expect(commandsIn(asInBuild(project))).toEqual([asked, asked]);
  const file = new TextEncoder().encode([...writtenRecords(project)].join(""));
  const built = expect.objectContaining({
    choices: [
      { text: "Yes", commands: [] },
      { text: "No", commands: [answer("Please!")] },
    ],
  });
  expect(commandsIn(await readRecords(file.buffer))).toEqual([built, built]);
});
