import { resizeMapAnchored } from "@halvane/shared/maps/resize-map";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { MoveTarget } from "@halvane/shared/model/event-values";
import type { MapEvent } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import { expect, it } from "vitest";
import { fieldProject } from "../fixtures/event-field";
import { type GameWithoutWindow, startWithoutWindow } from "../fixtures/game-without-window";
import { loadSave, quickSave } from "./save-slots";

const SECOND = 62;
const GUARD = { spriteAssetId: "asset-sprite-guard" } as const satisfies Partial<MapEvent>;
const PEOPLE: Partial<MapEvent>[] = [
  { id: "guard", x: 4, y: 2, ...GUARD },
  { id: "gate", x: 14, y: 4, ...GUARD },
];

/** The game starts in the left room. Its passage is the only way out of the right room. */
function twoRooms(): ProjectBundle {
  const isRoom = (x: number, y: number) => y > 1 && y < 7 && ((x > 1 && x < 6) || (x > 19 && x < 25));
  const project = structuredClone(fieldProject({}, [], PEOPLE, (x, y) => y !== 4 && !isRoom(x, y)));
  project.manifest.settings.startingPosition = { x: 3, y: 4 };
  for (const { pages } of project.maps[0]!.events) for (const page of pages) page.collision = true;
  return project;
}

async function play(project: ProjectBundle): Promise<GameWithoutWindow> {
  const game = await startWithoutWindow(project);
  await game.play(5);
  return game;
}

async function run({ debug, play }: GameWithoutWindow, commands: EventCommand[]): Promise<void> {
  await Promise.all([debug.runCommands(commands), play(2 * SECOND)]);
}

function placeOf({ scene }: GameWithoutWindow, eventId: string) {
  const visual = scene.world.eventVisuals.find(({ event }) => event.id === eventId);
  return visual && scene.eventSystem.placeOf(visual);
}

const leadsGuard = {
  type: "setEventLocation",
  target: { kind: "event", eventId: "guard" },
  x: 12,
  y: 4,
} as const satisfies EventCommand;

/** Saves in the right room, after an event has removed the gate and perhaps moved a guard into the passage. */
async function saveInRightRoom(isGuarded: boolean): Promise<void> {
  const game = await play(twoRooms());
  const { scene, debug } = game;
  debug.transfer(scene.state.currentMapId, 22, 4);
  const layerId = scene.map!.layers[0]!.id;
  await run(game, [
    { type: "eraseEvent", eventId: "gate" },
    { type: "changeMapTile", layerId, x: 22, y: 7, tileId: 3, collides: false },
    ...(isGuarded ? [leadsGuard] : []),
  ]);
  quickSave(scene);
}

const wallIn = (map: GameMap) => {
  map.collision[4 * map.width + 12] = true;
};

it.each<[update: string, isGuarded: boolean, change: (map: GameMap) => void, player: object, guard: object]>([
  ["without a change to the map", true, () => {}, { x: 22, y: 4 }, { x: 12, y: 4 }],
  [
    "that has moved the guard",
    true,
    (map) => Object.assign(map.events.find(({ id }) => id === "guard")!, { x: 3, y: 6 }),
    { x: 22, y: 4 },
    { x: 3, y: 6 },
  ],
  ["with a wall in the only way", false, wallIn, { x: 11, y: 4 }, { x: 4, y: 2 }],
  [
    "with a new character in the only way",
    false,
    (map) => map.events.push({ ...map.events.find(({ id }) => id === "guard")!, id: "new", x: 12, y: 4 }),
    { x: 11, y: 4 },
    { x: 4, y: 2 },
  ],
  [
    "that has extended the map to the left and top",
    true,
    (map) => Object.assign(map, resizeMapAnchored(map, map.width + 3, map.height + 2, "bottom-right")),
    { x: 25, y: 6 },
    { x: 15, y: 6 },
  ],
  [
    "that has cut off the right room",
    false,
    (map) => Object.assign(map, resizeMapAnchored(map, 18, map.height, "top-left")),
    { x: 17, y: 4 },
    { x: 4, y: 2 },
  ],
])(
  "a player who continues after an update %s isn't trapped",
  async (_update, isGuarded, change, player, guard) => {
    await saveInRightRoom(isGuarded);
    const project = twoRooms();
    change(project.maps[0]!);
    const game = await play(project);
    const { scene } = game;
    expect(loadSave(scene, 0), game.notices.join()).toBe(true);
    await game.play(SECOND);
    expect(scene.state.playerPosition).toEqual(player);
    expect(placeOf(game, "guard")).toEqual(guard);
    expect(placeOf(game, "gate")).toBeUndefined();
    // The cell that an event has opened next to the player has moved too.
    const { width, collision, moved = { x: 0, y: 0 } } = scene.map!;
    if (width > 22) expect(collision[(7 + moved.y) * width + 22 + moved.x]).toBe(false);
  },
);

const leadsEast = (target: MoveTarget, distance: number): EventCommand => ({
  type: "setMoveRoute",
  target,
  steps: [{ type: "move", direction: "east", distance }],
  repeat: false,
  skipIfBlocked: false,
  waitForCompletion: true,
});
const opensWith = (map: GameMap, command: EventCommand) => {
  const gate = map.events.find(({ id }) => id === "gate")!;
  const pages = gate.pages.map((page) => ({ ...page, trigger: "map-enter" as const, commands: [command] }));
  map.events.push({ ...gate, id: "opening", x: 3, y: 6, pages });
};

it.each<[opening: string, before: EventCommand[], now: EventCommand, player: object]>([
  ["moves the player against a wall", [], leadsEast({ kind: "player" }, 9), { x: 29, y: 4 }],
  [
    "moves a character further than before",
    [leadsEast(leadsGuard.target, 1)],
    leadsEast(leadsGuard.target, 2),
    { x: 22, y: 4 },
  ],
  ["closes the only way", [], leadsGuard, { x: 11, y: 4 }],
])("an update whose new arrival page %s doesn't trap the player", async (_opening, before, now, player) => {
  const earlier = twoRooms();
  for (const command of before) opensWith(earlier.maps[0]!, command);
  const first = await play(earlier);
  first.debug.transfer(first.scene.state.currentMapId, 22, 4);
  await run(first, [{ type: "eraseEvent", eventId: "gate" }]);
  quickSave(first.scene);
  const later = twoRooms();
  opensWith(later.maps[0]!, now);
  const game = await play(later);
  const { scene } = game;
  for (let round = 0; round < 2; round += 1) {
    expect(loadSave(scene, 0), game.notices.join()).toBe(true);
    await game.play(SECOND);
    expect(await game.playUntil(() => !scene.world.busy, 4 * SECOND)).toBe(true);
    const { x, y } = scene.state.playerPosition;
    expect({ x: Math.round(x), y }).toEqual(player);
    quickSave(scene);
  }
});

const closesGate = { type: "setSwitch", switchId: "switch-guide-spoken", value: true } as const;

it.each<[when: string, commands: EventCommand[]]>([
  ["right before it saves", [closesGate, { type: "saveGame", slot: 0 }]],
  [
    "after its battle",
    [
      { type: "startBattle", enemyIds: ["enemy-crawler"], battleMode: "on-map" },
      closesGate,
      { type: "saveGame", slot: 0 },
    ],
  ],
])("a player whom an event traps %s stays there", async (_when, commands) => {
  const project = twoRooms();
  const gate = project.maps[0]!.events.find(({ id }) => id === "gate")!;
  const [page] = gate.pages;
  const isClosed = [{ type: "switch", switchId: closesGate.switchId, value: true } as const];
  gate.pages = [
    { ...page!, collision: false },
    { ...page!, conditions: isClosed },
  ];
  const game = await play(project);
  const { scene, debug, playUntil } = game;
  debug.transfer(scene.state.currentMapId, 22, 4);
  await game.play(2);
  const { x } = scene.state.playerPosition;
  void debug.runCommands(commands);
  if (commands.length > 2) {
    expect(await playUntil(() => scene.world.enemyVisuals.length > 0, SECOND)).toBe(true);
    debug.defeatEnemies();
  }
  const isOver = () => scene.state.switches[closesGate.switchId] === true && !scene.world.busy;
  expect(await playUntil(isOver, 4 * SECOND)).toBe(true);
  await game.play(SECOND);
  expect(scene.state.playerPosition.x).toBeCloseTo(x, 0);
  expect(loadSave(scene, 0)).toBe(true);
  await game.play(SECOND);
  expect(scene.state.playerPosition.x).toBeCloseTo(x, 0);
});

it.each([
  ["stays blocked while an event blocks it", true],
  ["is free after an update deletes the event", false],
])("a cell that an event has blocked behind the player %s", async (_when, isBlocked) => {
  const cell = { x: 18, y: 4 };
  const blocks: EventCommand = {
    type: "changeMapTile",
    layerId: "layer-ground",
    ...cell,
    tileId: 3,
    collides: true,
  };
  const first = await play(twoRooms());
  first.debug.transfer(first.scene.state.currentMapId, 22, 4);
  await run(first, [blocks]);
  quickSave(first.scene);
  const later = twoRooms();
  if (isBlocked)
    later.commonEvents.push({ id: "common-trap", name: "Trap", trigger: "manual", commands: [blocks] });
  const { scene } = await play(later);
  expect(loadSave(scene, 0)).toBe(true);
  const { width, collision } = scene.map!;
  expect(collision[cell.y * width + cell.x]).toBe(isBlocked);
});

/** A save as early versions wrote it, without the state of the visit. */
const EARLY_SAVE = {
  schemaVersion: 1,
  projectVersion: "0.1.0",
  slot: 0,
  title: "My Action RPG",
  timestamp: "2026-12-29T03:15:21.949Z",
  playTimeSeconds: 3,
  currentMapId: "map-start",
  playerPosition: { x: 20, y: 4 },
  partyActorIds: ["actor-hero"],
  controlledActorId: "actor-hero",
  actorState: {
    "actor-hero": {
      level: 1,
      experience: 0,
      hp: 100,
      mp: 30,
      equipmentIds: [],
      skillIds: ["skill-strike"],
      statusEffectIds: [],
      statusTimesLeft: {},
      actionSkillIds: {},
    },
  },
  inventory: {},
  currency: 0,
  switches: { "switch-guide-spoken": false },
  variables: { "variable-crawlers-defeated": 0 },
  selfSwitches: {},
  quests: {},
  defeatedPersistentEnemies: [],
  hotbarItemIds: [null, null, null, null],
  screenTint: { color: "#000000", opacity: 0 },
  weather: { kind: "none", intensity: 0.5 },
  timeOfDay: 0.35,
  mapTileChanges: {
    "map-start": [{ layerId: "layer-ground", x: 5, y: 5, tileId: 2, collides: false }],
  },
  actorStatBonuses: {},
  actorLearnedSkillIds: {},
  actorForgottenSkillIds: {},
  actorNames: {},
  actorSpriteAssetIds: {},
  actorPortraitAssetIds: {},
  defeatedEnemiesByMap: {},
  ambienceTrack: null,
  pictures: [],
  erasedEventIds: ["gate"],
  playerDirection: "south",
};

it.each<[when: string, guard: object, change: (map: GameMap) => void, player: object, guardNow: object]>([
  [
    "keeps characters at their places",
    { x: 3.999999999999998, y: 6 },
    () => {},
    { x: 20, y: 4 },
    { x: 4, y: 6 },
  ],
  ["frees a player trapped by a character", { x: 10, y: 4 }, () => {}, { x: 9, y: 4 }, { x: 10, y: 4 }],
  ["frees a player trapped by an update", { x: 4, y: 6 }, wallIn, { x: 11, y: 4 }, { x: 4, y: 6 }],
])("an early save %s", async (_when, guard, change, player, guardNow) => {
  const project = twoRooms();
  change(project.maps[0]!);
  const game = await play(project);
  const { scene } = game;
  const { id } = project.manifest;
  const movedEvents = { guard: { ...guard, direction: "east", opacity: 1 } };
  localStorage.setItem(`halvane:${id}:save:0`, JSON.stringify({ ...EARLY_SAVE, projectId: id, movedEvents }));
  expect(loadSave(scene, 0), game.notices.join()).toBe(true);
  await game.play(SECOND);
  expect(scene.state.playerPosition).toEqual(player);
  const { x, y } = placeOf(game, "guard")!;
  expect({ x: Math.round(x * 100) / 100, y }).toEqual(guardNow);
  expect(placeOf(game, "gate")).toBeUndefined();
});
