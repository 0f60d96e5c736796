import type { EventCommand } from "@halvane/shared/model/commands";
import type { MoveRouteStep, MoveTarget } from "@halvane/shared/model/event-values";
import { expect, it, vi } from "vitest";
import type { EntitySprite, EventObject } from "../../core/game-world";
import { fieldProject, startField } from "../../fixtures/event-field";
import { startWithoutWindow } from "../../fixtures/game-without-window";
import { loadSave } from "../save-slots";

const SECOND = 62;
const EAST: MoveRouteStep = { type: "move", direction: "east", distance: 1 };
const PERSON: MoveTarget = { kind: "event", eventId: "event-middle" };
const HERO: MoveTarget = { kind: "player" };
/** A walk of four cells, from column 5 to column 9. */
const WALK: MoveRouteStep[] = [
  EAST,
  { type: "speed", value: 120 },
  EAST,
  { type: "turn", direction: "south" },
  EAST,
  EAST,
  { type: "turn", direction: "south" },
  { type: "wait", durationMs: 500 },
];

it.each<[name: string, playerX: number, skipIfBlocked: boolean, end: number]>([
  ["alone", 20, true, 9],
  ["past a player on the way", 7, true, 9],
  ["up to a player at the end of the way", 9, true, 8],
  ["to the player's own place, because no step may be skipped", 9, false, 9],
])("a person moved in several steps walks without a stop, %s", async (_name, playerX, skipIfBlocked, end) => {
  const { scene, debug, play } = await startField({ x: 5, y: 12, spriteAssetId: "asset-sprite-guard" });
  const { world, map } = scene;
  debug.transfer(map!.id, playerX, 12);
  await play(1);
  const { event, object } = world.eventVisuals[0]!;
  void debug.runCommands([
    {
      type: "setMoveRoute",
      target: { kind: "event", eventId: event.id },
      steps: WALK,
      repeat: false,
      skipIfBlocked,
      waitForCompletion: true,
    },
  ]);
  const shown: string[] = [];
  for (let frame = 0; frame < 3 * SECOND; frame += 1) {
    await play(1);
    const { action, direction } = world.animations!.currentClipFrame(object as EntitySprite)!.clip;
    if (shown.at(-1) !== `${action} ${direction}`) shown.push(`${action} ${direction}`);
  }
  expect(shown.filter((clip) => clip.startsWith("walk"))).toEqual(["walk east"]);
  expect(shown.at(-1)).toBe("idle south");
  expect(Math.floor(object.x / map!.tileWidth)).toBe(end);
});

function move(target: MoveTarget, steps: MoveRouteStep[], waitForCompletion = true): EventCommand {
  return { type: "setMoveRoute", target, steps, repeat: false, skipIfBlocked: true, waitForCompletion };
}

/** The person is in column 5, and the hero two cells above. */
async function startWithPerson() {
  const game = await startField({ x: 5, y: 12, spriteAssetId: "asset-sprite-guard" });
  const { scene, debug, play } = game;
  debug.transfer(scene.map!.id, 5, 10);
  await play(1);
  const shownOf = (object: EventObject) =>
    scene.world.animations!.currentClipFrame(object as EntitySprite)!.clip;
  return { ...game, shownOf };
}

it.each<[name: string, target: MoveTarget, steps: MoveRouteStep[]]>([
  ["a person", PERSON, [EAST]],
  ["a person with a different speed", PERSON, [{ type: "speed", value: 80 }, EAST]],
  ["the hero", HERO, [EAST]],
])("%s moved by several commands in a row walks without a stop", async (_name, target, steps) => {
  const { scene, debug, play, shownOf } = await startWithPerson();
  const { world, map } = scene;
  const step = move(target, steps);
  const object = target === HERO ? world.player! : world.eventVisuals[0]!.object;
  const shown: string[] = [];
  void debug.runCommands([step, step, step, step]);
  for (let frame = 0; frame < 3 * SECOND; frame += 1) {
    await play(1);
    const { action } = shownOf(object);
    if (shown.at(-1) !== action) shown.push(action);
  }
  expect(shown).toEqual(["walk", "idle"]);
  expect(object.x / map!.tileWidth).toBeCloseTo(9.5);
});

it("an event can change the hero's sprite right after a walk", async () => {
  const { scene, debug, play, shownOf } = await startWithPerson();
  const { world, state } = scene;
  void debug.runCommands([
    move(HERO, [EAST]),
    { type: "changeActorGraphic", actorId: state.controlledActorId, spriteAssetId: "asset-sprite-guard" },
  ]);
  await play(2 * SECOND);
  expect(world.moveRoutes.size).toBe(0);
  expect(shownOf(world.player!).action).toBe("idle");
});

it("a hero moved by an event walks on at once if the player holds a key", async () => {
  const { scene, debug, play } = await startWithPerson();
  const { player, keys } = scene.world;
  keys!.right.isDown = true;
  void debug.runCommands([move(HERO, [EAST], false)]);
  for (let frame = 0; frame < SECOND; frame += 1) {
    const { x } = player!;
    await play(1);
    expect(player!.x).toBeGreaterThan(x);
  }
});

it("a walk continues in the right direction after a load", async () => {
  const { scene, debug, play, shownOf } = await startWithPerson();
  void debug.runCommands([move(PERSON, [{ ...EAST, distance: 4 }], false), { type: "saveGame", slot: 0 }]);
  await play(5);
  expect(loadSave(scene, 0)).toBe(true);
  await play(SECOND / 2);
  expect(shownOf(scene.world.eventVisuals[0]!.object)).toMatchObject({ action: "walk", direction: "east" });
});

it("a character who follows the player in a loop doesn't stop following when it reaches the player", async () => {
  const { scene, debug, play } = await startWithPerson();
  const follow = move(PERSON, [{ type: "move", direction: "toward-player", distance: 1 }]);
  const { object } = scene.world.eventVisuals[0]!;
  object.setPosition(scene.world.player!.x, scene.world.player!.y);
  const ended = vi.fn();
  void debug.runCommands([{ type: "loop", commands: [follow], maximumIterations: 30 }]).then(ended);
  await play(SECOND);
  expect(ended).not.toHaveBeenCalled();
});

const CHILD: MoveTarget = { kind: "event", eventId: "event-child" };
const LONG_WALK: MoveRouteStep[] = [
  { type: "wait", durationMs: 4000 },
  { ...EAST, distance: 10 },
];
/** The person walks to column 10, but there is a wall in column 8. */
const stuck: EventCommand = {
  type: "setMoveRoute",
  target: PERSON,
  steps: [{ ...EAST, distance: 5 }],
  repeat: false,
  skipIfBlocked: false,
  waitForCompletion: false,
};
const waits: EventCommand = { type: "waitForMovement" };
const WALL = { x: 8, y: 12 };

async function startWithWall() {
  const isWall = (column: number, row: number) => column === WALL.x && row === WALL.y;
  const project = fieldProject({ x: 5, y: 12 }, [], [{ id: "event-child", x: 5, y: 14 }], isWall);
  const commonEvents = [{ id: "common-walk", name: "Walk", trigger: "manual" as const, commands: [stuck] }];
  const game = await startWithoutWindow({ ...project, commonEvents });
  const { scene, debug, playUntil } = game;
  /** Plays until the commands have ended, and returns who is still walking. Undefined if they don't end. */
  const walkersAfter = async (commands: EventCommand[]) => {
    let hasEnded = false;
    void debug.runCommands(commands).then(() => (hasEnded = true));
    if (!(await playUntil(() => hasEnded, 15 * SECOND))) return undefined;
    return [...scene.world.moveRoutes].filter(([, { route }]) => !route.finished).map(([key]) => key);
  };
  return { ...game, walkersAfter };
}

it.each<[name: string, earlier: EventCommand[], commands: EventCommand[], walkers: string[] | undefined]>([
  ["its own walk, but not for another event's stuck one", [stuck], [move(CHILD, [EAST])], ["event-middle"]],
  ["one walk, but not for another that is stuck", [], [stuck, move(CHILD, [EAST])], ["event-middle"]],
  [
    "other events' walks unless they are stuck",
    [stuck, move(CHILD, LONG_WALK, false)],
    [waits],
    ["event-middle"],
  ],
  ["its own walk, even if it is stuck", [], [{ ...stuck, waitForCompletion: true }], undefined],
  ["all its own walks, even if one is stuck", [], [stuck, move(CHILD, [EAST], false), waits], undefined],
  [
    "the walks of a common event",
    [],
    [{ type: "callCommonEvent", commonEventId: "common-walk" }, waits],
    undefined,
  ],
])("an event waits for %s", async (_name, earlier, commands, walkers) => {
  const { debug, walkersAfter } = await startWithWall();
  await debug.runCommands(earlier);
  expect(await walkersAfter(commands)).toEqual(walkers);
});

it("an event waits for another event's walk that was stuck and goes on", async () => {
  const { scene, debug, play, walkersAfter } = await startWithWall();
  await debug.runCommands([stuck]);
  await play(5 * SECOND);
  const layerId = scene.map!.layers[0]!.id;
  await debug.runCommands([{ type: "changeMapTile", layerId, ...WALL, tileId: 0, collides: false }]);
  await play(1);
  expect(await walkersAfter([waits])).toEqual([]);
});

it("an event that runs during a battle doesn't wait for the enemy's walks, which pause until the battle ends", async () => {
  const { scene, debug, play, walkersAfter } = await startWithWall();
  const fights: EventCommand = { type: "startBattle", enemyIds: ["enemy-crawler"], battleMode: "on-map" };
  void debug.runCommands([move(PERSON, LONG_WALK, false), fights], "event-middle");
  await play(SECOND);
  expect(await walkersAfter([move(HERO, [EAST]), move(PERSON, [EAST])])).toEqual(["event-middle"]);
  expect(scene.world.battleMode).toBe("on-map");
});

const WALK_OFF = move(PERSON, [{ ...EAST, distance: 6 }], false);
const HALT: EventCommand = { type: "showText", speaker: "Guard", text: "Halt!" };

it.each<[name: string, before: EventCommand, commands: EventCommand[], walks: boolean]>([
  ["stands still on a single route", WALK_OFF, [HALT], false],
  ["stands still on a repeating route", { ...WALK_OFF, repeat: true } as EventCommand, [HALT], false],
  ["walks if the event has started the route", HALT, [WALK_OFF, HALT], true],
])("a person who speaks %s", async (_name, before, commands, walks) => {
  const { scene, debug, play, shownOf } = await startWithPerson();
  const { object, event } = scene.world.eventVisuals[0]!;
  await debug.runCommands([before]);
  await play(10);
  let close = () => {};
  const isRead = new Promise<void>((resolve) => {
    close = resolve;
  });
  Object.assign(scene.dependencies.ui, { showText: () => isRead });
  void debug.runCommands(commands, event.id);
  const { x } = object;
  await play(20);
  expect(object.x > x).toBe(walks);
  expect(shownOf(object)).toMatchObject({ action: walks ? "walk" : "idle" });
  const { x: readAt } = object;
  close();
  await play(20);
  expect(object.x).toBeGreaterThan(readAt);
});

it("a person's event can wait for a walk that began before it", async () => {
  const { scene, debug, play, playUntil } = await startWithPerson();
  const { object, event } = scene.world.eventVisuals[0]!;
  await debug.runCommands([WALK_OFF]);
  await play(10);
  void debug.runCommands([waits], event.id);
  expect(await playUntil(() => !scene.world.busy, 5 * SECOND)).toBe(true);
  expect(object.x / scene.map!.tileWidth).toBeCloseTo(11.5);
});
