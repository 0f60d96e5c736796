/*
 * Checks how MovementSystem turns keys and stick tilt into velocity and direction, and how it
 * counts steps up to a random battle. The walker() helper builds a game world with faked keys, a
 * player sprite that records its velocity, and callbacks that a test can replace. A test then
 * calls update() or checkRandomEncounter() and reads the recorded velocity, the world or the
 * mocked callbacks.
 */
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { describe, expect, it, vi } from "vitest";
import { createGameWorld, type EntitySprite, type GameWorld } from "../../core/game-world";
import type { GameKeys, KeyBinding } from "../../input/game-keys";
import { type MovementCallbacks, type MovementMode, MovementSystem } from "./movement-system";

const project = createSmallProject();
const SPEED = 100;

function walker(mode: MovementMode, held: KeyBinding[] = [], change: Partial<MovementCallbacks> = {}) {
  const world: GameWorld = createGameWorld("actor-mira");
  // Answers for whatever key binding the system asks for, so a test lists just the keys that are
  // down.
  world.keys = new Proxy({} as GameKeys, {
    get: (_, binding: KeyBinding) => ({ isDown: held.includes(binding) }),
  });
  const setVelocity = vi.fn();
  world.player = { x: 0, y: 0, setVelocity } as unknown as EntitySprite;
  const actor = project.database.actors[0]!;
  const callbacks: MovementCallbacks = {
    random: () => 0.5,
    movementMode: () => mode,
    currentActor: () => actor,
    battleStats: () => ({ ...actor.stats, movementSpeed: SPEED }),
    setKeyOf: () => undefined,
    playPlayerAction: () => undefined,
    motionObstacles: () => [],
    playerPosition: () => ({ x: 0, y: 0 }),
    troopById: () => undefined,
    startTroopBattle: vi.fn(),
    ...change,
  };
  // An empty object will do as the scene, because the system passes it on just for the dodge's
  // tween and no test here dodges.
  const movement = new MovementSystem({} as never, world, callbacks);
  return { world, movement, velocity: () => setVelocity.mock.lastCall as [number, number], callbacks };
}

describe("walking", () => {
  it("has the same speed diagonally, is faster at a run and slower in mud", () => {
    const across = walker("free", ["right", "cursorDown"]);
    across.movement.update();
    expect(Math.hypot(...across.velocity())).toBeCloseTo(SPEED);
    expect(across.world.playerDirection).toBe("southeast");

    // Running multiplies the speed by 1.45 and a terrain cost of 2 halves it: 100 * 1.45 / 2 =
    // 72.5, negative because the player goes left.
    const running = walker("free", ["left", "run"], { terrainCost: () => 2 });
    running.movement.update();
    expect(running.velocity()[0]).toBeCloseTo((-SPEED * 1.45) / 2);
  });

  it("moves along one axis in a four-direction project, faster the more the stick is tilted", () => {
    const keys = walker("four-direction", ["right", "down"]);
    keys.movement.update();
    expect(keys.velocity()).toEqual([SPEED, 0]);

    // The stick leans more down than right, so the whole tilt goes to the vertical axis: the
    // length of (0.6, 0.7) is about 0.92, which gives a speed of about 92.
    const stick = walker("four-direction");
    stick.world.gamepad = { move: { x: 0.6, y: 0.7 }, run: false, guard: false, flee: false };
    stick.movement.update();
    expect(stick.velocity()[0]).toBe(0);
    expect(stick.velocity()[1]).toBeCloseTo(Math.hypot(0.6, 0.7) * SPEED);
  });

  it("stops without a key and keeps its direction", () => {
    const { movement, velocity, world } = walker("free");
    world.playerDirection = "west";
    movement.update();
    expect(velocity()).toEqual([0, 0]);
    expect(world.playerDirection).toBe("west");
  });
});

describe("random encounters", () => {
  it("count steps onto new tiles, not the arrival", () => {
    const position = { x: 0, y: 0 };
    const troop = project.database.troops[0] ?? { id: "troop-any" };
    const { movement, world, callbacks } = walker("free", [], {
      playerPosition: () => position,
      troopById: () => troop as never,
    });
    const map = {
      ...project.maps[0]!,
      encounterSteps: 5,
      encounters: [{ troopId: "troop-any", weight: 1, regionIds: [] }],
      encounterFreeRegionIds: [],
    };
    world.encounterStepsRemaining = 2;
    // The first call merely records the arrival tile and the second finds the same tile, so the
    // counter has to stay at 2.
    movement.checkRandomEncounter(map);
    movement.checkRandomEncounter(map);
    expect(world.encounterStepsRemaining).toBe(2);
    position.x = 1;
    movement.checkRandomEncounter(map);
    expect(callbacks.startTroopBattle).not.toHaveBeenCalled();
    position.x = 2;
    movement.checkRandomEncounter(map);
    expect(callbacks.startTroopBattle).toHaveBeenCalledOnce();
  });
});
