import type { MoveRouteStep } from "@halvane/shared/model/event-values";
import { describe, expect, it } from "vitest";
import { MoveRoute, type MoveRouteOptions, type RouteTarget } from "./move-route";

const TILE = 32;
const FRAME_MS = 100;
const ONCE = { repeat: false, skipIfBlocked: false };
const EAST_TWICE: MoveRouteStep = { type: "move", direction: "east", distance: 2 };

function walker(steps: MoveRouteStep[], options: Partial<MoveRouteOptions> = {}) {
  const route = new MoveRoute(steps, { ...ONCE, ...options });
  const target: RouteTarget = {
    x: 0,
    y: 0,
    direction: "south",
    speed: 90,
    opacity: 1,
    walking: true,
    through: false,
  };
  const player = { x: 0, y: 0 };
  const way = { free: true, random: 0 };
  /** Advances one frame, and places the mover as the route requests. */
  const update = (deltaMs = FRAME_MS) => {
    const effect = route.update(
      target,
      deltaMs,
      player,
      TILE,
      () => way.random,
      () => way.free,
    );
    if (effect.kind === "move") {
      target.x += effect.dx;
      target.y += effect.dy;
    }
    return { ...effect };
  };
  return { route, target, player, way, update };
}

describe("a move", () => {
  it("turns first, then covers exactly its distance and ends the route", () => {
    const { route, target, update } = walker([EAST_TWICE]);
    expect(update()).toEqual({ kind: "none" });
    expect(target.direction).toBe("east");
    update();
    expect(target.x).toBeCloseTo(9);
    for (let frame = 0; frame < 6; frame += 1) update();
    expect(route.finished).toBe(false);
    expect(update().kind).toBe("move");
    expect(target.x).toBeCloseTo(2 * TILE);
    expect(route.finished).toBe(true);
    expect(update()).toEqual({ kind: "none" });
  });

  it("has the same length diagonally", () => {
    const { target, update } = walker([{ type: "move", direction: "northwest", distance: 1 }]);
    for (let frame = 0; frame < 10; frame += 1) update();
    expect(Math.hypot(target.x, target.y)).toBeCloseTo(TILE);
    expect(target.x).toBeCloseTo(target.y);
    expect(target.x).toBeLessThan(0);
  });

  it.each([
    ["toward-player", "east", 1],
    ["away-from-player", "west", -1],
    ["forward", "north", 0],
    ["backward", "north", 0],
    ["random", "west", -1],
  ] as const)("%s", (direction, facing, across) => {
    const { target, player, way, update } = walker([{ type: "move", direction, distance: 1 }]);
    target.direction = "north";
    player.x = 100;
    way.random = 0.99;
    update();
    update();
    expect(target.direction).toBe(facing);
    expect(Math.sign(Math.round(target.x))).toBe(across);
    if (direction === "backward") expect(target.y).toBeGreaterThan(0);
  });

  it("towards the player is skipped if the mover is already there", () => {
    const { route, update } = walker([{ type: "move", direction: "toward-player", distance: 1 }]);
    update();
    expect(route.finished).toBe(true);
  });

  it.each([16, 1000 / 60, 1000 / 144])("towards the player ends there, with frames of %f ms", (frameMs) => {
    const toPlayer: MoveRouteStep = { type: "move", direction: "toward-player", distance: 1 };
    const { route, target, player, update } = walker(Array(5).fill(toPlayer));
    player.x = 2 * TILE;
    while (!route.finished) update(frameMs);
    expect(target.x).toBeCloseTo(player.x);
  });

  it("waits at a wall until the way is free, or is skipped", () => {
    const patient = walker([EAST_TWICE]);
    patient.update();
    patient.way.free = false;
    for (let frame = 0; frame < 50; frame += 1) expect(patient.update().kind).toBe("none");
    patient.way.free = true;
    expect(patient.update().kind).toBe("move");

    const hasty = walker([EAST_TWICE, { type: "turn", direction: "north" }], { skipIfBlocked: true });
    hasty.update();
    hasty.way.free = false;
    hasty.update();
    hasty.update();
    expect(hasty.target.direction).toBe("north");
    expect(hasty.route.finished).toBe(true);
  });
});

describe("consecutive moves are one walk", () => {
  const step = (direction: "east" | "south"): MoveRouteStep => ({ type: "move", direction, distance: 1 });
  const WAIT: MoveRouteStep = { type: "wait", durationMs: 300 };
  /** Returns the effect of each frame, until the route has ended or this many frames have passed. */
  const play = (steps: MoveRouteStep[], repeat = false, frames = 40) => {
    const { route, update } = walker(steps, { repeat });
    const shown: string[] = [];
    while (!route.finished && shown.length < frames) shown.push(update().kind);
    return shown;
  };
  const pauses = (shown: string[]) => shown.slice(1).filter((kind) => kind === "none").length;

  it.each<[name: string, steps: MoveRouteStep[], repeat: boolean, pauses: number]>([
    ["straight on", [step("east"), step("east"), step("east")], false, 0],
    ["around a corner", [step("east"), step("south")], false, 0],
    ["from the last step to the first of a repeated route", [step("east"), step("south")], true, 0],
    [
      "with changes of speed, direction and appearance in between",
      [
        step("east"),
        { type: "speed", value: 120 },
        step("east"),
        { type: "turn", direction: "north" },
        { type: "opacity", value: 0.5 },
        { type: "through", enabled: true },
        { type: "walking", enabled: false },
        step("south"),
      ],
      true,
      0,
    ],
    // One frame starts the wait, three frames pass, and one starts the next move.
    ["except for a wait", [step("east"), WAIT, step("east")], false, 5],
  ])("%s", (_name, steps, repeat, expected) => {
    expect(pauses(play(steps, repeat))).toBe(expected);
  });

  it("and stop before a blocked cell", () => {
    const { target, way, update } = walker([step("east"), step("east")]);
    for (let frame = 0; frame < 5; frame += 1) update();
    expect(target.x).toBeCloseTo(TILE);
    way.free = false;
    for (let frame = 0; frame < 5; frame += 1) expect(update().kind).toBe("none");
    expect(target.x).toBeCloseTo(TILE);
    way.free = true;
    for (let frame = 0; frame < 4; frame += 1) expect(update().kind).toBe("move");
    expect(target.x).toBeCloseTo(2 * TILE);
  });
});

it.each([
  ["right", "south", "west"],
  ["left", "northeast", "northwest"],
  ["around", "southwest", "northeast"],
  ["toward-player", "north", "south"],
  ["away-from-player", "east", "north"],
  ["random", "east", "north"],
  ["west", "east", "west"],
] as const)("turns %s from %s to %s", (direction, from, to) => {
  const { target, player, update } = walker([{ type: "turn", direction }]);
  target.direction = from;
  player.y = 50;
  update();
  expect(target.direction).toBe(to);
});

it.each([{ type: "wait", durationMs: 500 } as const, { type: "frequency", value: 500 } as const])(
  "pauses for a $type step",
  (pause) => {
    const { target, update } = walker([pause, { type: "turn", direction: "east" }]);
    for (let frame = 0; frame < 6; frame += 1) update();
    expect(target.direction).toBe("south");
    update();
    expect(target.direction).toBe("east");
  },
);

it("does one step in each update and starts again when it repeats", () => {
  const { route, target, update } = walker(
    [
      { type: "jump", x: 3, y: 4 },
      { type: "graphic", assetId: "asset-owl" },
      { type: "speed", value: 40 },
      { type: "opacity", value: 0.5 },
      { type: "walking", enabled: false },
      { type: "through", enabled: true },
      { type: "wait", durationMs: 0 },
    ],
    { repeat: true },
  );
  expect(update()).toEqual({ kind: "jump", x: 3, y: 4 });
  expect(update()).toMatchObject({ kind: "graphic", assetId: "asset-owl" });
  for (let step = 0; step < 5; step += 1) expect(update().kind).toBe("none");
  expect(target).toMatchObject({
    speed: 40,
    opacity: 0.5,
    walking: false,
    through: true,
    assetId: "asset-owl",
  });
  expect(route.finished).toBe(false);
  expect(update().kind).toBe("jump");
});
