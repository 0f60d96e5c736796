import { createInitialEventState } from "@halvane/shared/events/state";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { MapEvent } from "@halvane/shared/model/map-events";
import { describe, expect, it, vi } from "vitest";
import { createGameWorld, type EntitySprite, type EventObject } from "../../core/game-world";
import type { RuntimeState } from "../../core/runtime-state";
import { EventSystem, type EventSystemCallbacks } from "./event-system";

const project = createSmallProject();
const map = { ...project.maps[0]!, tileWidth: 32, tileHeight: 32, width: 20, height: 20 };

/** A fake of the invisible body that an event without a picture has. */
function thing(x: number, y: number) {
  const object = {
    x,
    y,
    alpha: 1,
    visible: true,
    body: { enable: true, width: 20, height: 10, reset: vi.fn() },
    setVisible: (visible: boolean) => Object.assign(object, { visible }),
    setAlpha: (alpha: number) => Object.assign(object, { alpha }),
    setPosition: (left: number, top: number) => Object.assign(object, { x: left, y: top }),
  };
  return object;
}

function village(...changes: Partial<MapEvent>[]) {
  const world = createGameWorld("actor-mira");
  world.player = { x: 600, y: 600 } as EntitySprite;
  const state = createInitialEventState(project) as RuntimeState;
  state.actorLevel = { "actor-mira": 4 };
  const example = project.maps.flatMap(({ events }) => events)[0]!;
  const objects = changes.map((change, index) => {
    const object = thing(100 + 64 * index, 96);
    const pages = [{ ...example.pages[0]!, conditions: [], collision: true }];
    const event: MapEvent = { ...example, id: `event-${index}`, movement: "stationary", pages, ...change };
    const visual = { event, pageIndex: 0, object: object as unknown as EventObject, direction: "south" };
    world.eventVisuals.push({ ...visual, direction: "south" });
    return object;
  });
  const callbacks: Partial<EventSystemCallbacks> = {
    state,
    bundle: project,
    currentMap: () => map,
    isBlocked: () => false,
    terrainCost: () => 1,
    updateHud: vi.fn(),
    completeEvent: () => {},
    isButtonPressed: () => false,
  };
  const later: (() => void)[] = [];
  const scene = { time: { delayedCall: (_: number, call: () => void) => later.push(call) } };
  const events = new EventSystem(scene as never, world, callbacks as EventSystemCallbacks);
  const frame = (deltaMs = 50) => {
    events.timer.tick(deltaMs);
    events.refreshPages();
    events.routes.update(deltaMs);
    events.wandering.update(deltaMs);
    for (const call of later.splice(0)) call();
  };
  return { world, state, events, objects, frame };
}

describe("pages", () => {
  it("show and hide an event as soon as their conditions change", () => {
    const page = project.maps.flatMap(({ events }) => events)[0]!.pages[0]!;
    const conditions = [{ type: "switch" as const, switchId: "switch-gate", value: true }];
    const { world, state, objects, events, frame } = village({
      pages: [{ ...page, conditions, collision: true }],
    });
    frame();
    expect(objects[0]).toMatchObject({ visible: false, body: { enable: false } });
    state.switches["switch-gate"] = true;
    frame();
    expect(objects[0]).toMatchObject({ visible: true, body: { enable: true } });
    events.routes.start({ kind: "event", eventId: "event-0" }, [{ type: "wait", durationMs: 9000 }], {
      repeat: true,
      skipIfBlocked: true,
    });
    state.switches["switch-gate"] = false;
    frame();
    expect(world.moveRoutes.size).toBe(0);
  });

  it("check the party's current levels", () => {
    const { state, frame } = village({});
    state.partyActorIds = ["actor-mira", "actor-new"];
    frame();
    expect(state.partyActorLevels).toEqual({ "actor-mira": 4, "actor-new": 1 });
  });
});

it("counts the timer down in whole seconds, and clears it at the end", () => {
  const { state, world, events } = village();
  events.timer.start(3);
  const seen = Array.from({ length: 5 }, () => {
    events.timer.tick(700);
    return state.timerSeconds;
  });
  expect(seen).toEqual([3, 2, 1, 1, undefined]);
  expect("timerSeconds" in state).toBe(false);
  expect(world.timerSecondsLeft).toBeUndefined();
});

describe("movement", () => {
  it("of a wandering event pauses during a cutscene and while the event follows a move route", () => {
    const { world, objects, events, frame } = village({ movement: "patrol", facing: "right" });
    const [walker] = objects;
    world.busy = true;
    frame();
    expect(walker!.x).toBe(100);
    world.busy = false;
    frame();
    expect(walker!.x).toBeGreaterThan(100);
    expect(walker!.body.reset).toHaveBeenCalled();
    const steps = [{ type: "wait" as const, durationMs: 100 }];
    events.routes.start({ kind: "event", eventId: "event-0" }, steps, { repeat: false, skipIfBlocked: true });
    const { x } = walker!;
    frame();
    frame();
    expect(walker!.x).toBe(x);
    frame();
    frame();
    expect(walker!.x).toBeGreaterThan(x);
  });

  it("stops at another solid event", () => {
    const { objects, frame } = village({ movement: "patrol", facing: "right" }, {});
    for (let count = 0; count < 20; count += 1) frame();
    const [walker, stone] = objects;
    expect(stone!.x - walker!.x).toBeGreaterThanOrEqual(18);
  });

  it("is awaited until all routes that don't repeat have ended", async () => {
    const { world, objects, events, frame } = village({}, {});
    const wait = [{ type: "wait" as const, durationMs: 100 }];
    events.routes.start({ kind: "event", eventId: "event-0" }, wait, { repeat: true, skipIfBlocked: true });
    const jump = [{ type: "jump" as const, x: 3, y: 4 }, ...wait];
    events.routes.start({ kind: "event", eventId: "event-1" }, jump, { repeat: false, skipIfBlocked: true });
    events.routes.start({ kind: "event", eventId: "event-gone" }, wait, {
      repeat: false,
      skipIfBlocked: true,
    });
    const done = vi.fn();
    void events.routes.waitForMovement().then(done);
    frame();
    await Promise.resolve();
    expect(done).not.toHaveBeenCalled();
    expect(objects[1]).toMatchObject({ x: 112, y: 160 });
    for (let count = 0; count < 4; count += 1) {
      frame();
      await new Promise(setImmediate);
    }
    expect(done).toHaveBeenCalled();
    expect([...world.moveRoutes.keys()]).toEqual(["event-0"]);
  });
});
