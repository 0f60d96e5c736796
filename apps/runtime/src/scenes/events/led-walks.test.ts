import type { EventCommand } from "@halvane/shared/model/commands";
import type { MoveRouteStep, MoveTarget } from "@halvane/shared/model/event-values";
import { expect, it } from "vitest";
import type { EntitySprite } from "../../core/game-world";
import { startField } from "../../fixtures/event-field";

const SECOND = 62;
const EAST: MoveRouteStep = { type: "move", direction: "east", distance: 1 };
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

it.each<[name: string, target: MoveTarget]>([
  ["a person", { kind: "event", eventId: "event-middle" }],
  ["the hero", { kind: "player" }],
])("%s moved by several commands in a row walks without a stop", async (_name, target) => {
  const { scene, debug, play } = await startField({ x: 5, y: 12, spriteAssetId: "asset-sprite-guard" });
  const { world, map } = scene;
  debug.transfer(map!.id, 5, 10);
  await play(1);
  const step: EventCommand = {
    type: "setMoveRoute",
    target,
    steps: [EAST],
    repeat: false,
    skipIfBlocked: true,
    waitForCompletion: true,
  };
  const object = (target.kind === "player" ? world.player : world.eventVisuals[0]!.object) as EntitySprite;
  const shown: string[] = [];
  void debug.runCommands([step, step, step, step]);
  for (let frame = 0; frame < 3 * SECOND; frame += 1) {
    await play(1);
    const { action } = world.animations!.currentClipFrame(object)!.clip;
    if (shown.at(-1) !== action) shown.push(action);
  }
  expect(shown).toEqual(["walk", "idle"]);
  expect(object.x / map!.tileWidth).toBeCloseTo(9.5);
});

it("a hero can get another sprite right after a walk", async () => {
  const { scene, debug, play } = await startField({ x: 5, y: 12 });
  const { world, state } = scene;
  void debug.runCommands([
    {
      type: "setMoveRoute",
      target: { kind: "player" },
      steps: [EAST],
      repeat: false,
      skipIfBlocked: true,
      waitForCompletion: true,
    },
    { type: "changeActorGraphic", actorId: state.controlledActorId, spriteAssetId: "asset-sprite-guard" },
  ]);
  await play(2 * SECOND);
  expect(world.moveRoutes.size).toBe(0);
  expect(world.animations!.currentClipFrame(world.player as EntitySprite)!.clip.action).toBe("idle");
});
