import { seededRandom } from "@halvane/shared/fixtures/seeded-random";
import type { EventTrigger, MapEvent } from "@halvane/shared/model/map-events";
import { describe, expect, it } from "vitest";
import { type Surroundings, Wanderer } from "./wandering";

const TILE = 32;
const FRAME_MS = 50;
const SPEED = 1.8 * TILE;

interface Place {
  x: number;
  y: number;
}

function wanderer(
  event: Partial<Pick<MapEvent, "movement" | "facing" | "animationAction">>,
  canMove: (to: Place) => boolean = () => true,
) {
  const place = { x: 0, y: 0 };
  const around: Surroundings & { player: Place; randomValue: number; cost: number } = {
    tileWidth: TILE,
    tileHeight: TILE,
    player: { x: 1000, y: 1000 },
    eightWay: true,
    randomValue: 0,
    cost: 1,
    terrainCost: () => around.cost,
    random: () => around.randomValue,
  };
  const page: { trigger: EventTrigger } = { trigger: "interaction" };
  const mind = new Wanderer({ movement: "random", facing: "down", ...event }, 0, 0);
  /** Moves the event for a while and returns the distance covered in each frame. */
  const live = (ms: number, frameMs = FRAME_MS) =>
    Array.from({ length: ms / frameMs }, () => {
      const step = mind.advance(place, page, around, frameMs, (dx, dy) =>
        canMove({ x: place.x + dx, y: place.y + dy }),
      );
      place.x += step.x;
      place.y += step.y;
      return Math.hypot(step.x, step.y);
    });
  return { place, around, page, live };
}

describe("a random walk", () => {
  it("goes one tile, rests and continues", () => {
    const { place, around, live } = wanderer({});
    live(600);
    expect(place.x).toBeCloseTo(TILE);
    expect(Math.max(...live(600))).toBe(0);
    around.randomValue = 0.25;
    live(1000);
    expect(place.x).toBeCloseTo(TILE);
    expect(place.y).toBeCloseTo(TILE);
  });

  it("returns home from more than three tiles away", () => {
    const { place, live } = wanderer({});
    place.y = 3.5 * TILE;
    live(600);
    expect(place.x).toBeCloseTo(0);
    expect(place.y).toBeCloseTo(2.5 * TILE);
  });

  it.each([
    ["stays in its area when it leads around a house", 3.5, 4],
    ["leads back around a house after a scene has moved the event far away", 7, 9],
  ])("%s", (_name, tiles, farthest) => {
    const isHouse = ({ x, y }: Place) => Math.abs(x) < 2 * TILE && y > TILE && y < 3 * TILE;
    const { place, around, live } = wanderer({}, (to) => !isHouse(to));
    const random = seededRandom(1);
    around.random = () => random(1000) / 1000;
    place.y = tiles * TILE;
    const distances = Array.from({ length: 20 * 600 }, () => {
      live(FRAME_MS);
      return Math.hypot(place.x, place.y) / TILE;
    });
    expect(Math.min(...distances)).toBeLessThan(1);
    expect(Math.max(...distances)).toBeLessThanOrEqual(farthest);
  });

  it("rests after a blocked step, then tries again", () => {
    let tries = 0;
    const { live } = wanderer({}, () => {
      tries += 1;
      return false;
    });
    expect(Math.max(...live(700))).toBe(0);
    expect(tries).toBe(1);
    live(100);
    expect(tries).toBe(2);
  });

  it("uses four directions if the project does", () => {
    const { place, around, live } = wanderer({});
    around.eightWay = false;
    around.randomValue = 0.3;
    live(600);
    expect(place.x).toBeCloseTo(0);
    expect(place.y).toBeCloseTo(TILE);
  });
});

describe("a patrol", () => {
  it("walks two tiles forward and back, and rests at each end", () => {
    const { place, live } = wanderer({ movement: "patrol", facing: "right" });
    live(1200);
    expect(place.x).toBeGreaterThan(2 * TILE - 2.1);
    expect(place.x).toBeLessThanOrEqual(2 * TILE);
    expect(Math.max(...live(300))).toBe(0);
    live(1500);
    expect(Math.abs(place.x)).toBeLessThan(2.1);
    live(1700);
    expect(place.x).toBeGreaterThan(TILE);
  });

  it("turns back at a wall", () => {
    const { place, live } = wanderer({ movement: "patrol", facing: "up" }, ({ y }) => y >= -TILE);
    live(700);
    expect(place.y).toBeLessThan(-TILE + 4);
    live(1100);
    expect(Math.abs(place.y)).toBeLessThan(2.1);
  });
});

describe("an event", () => {
  it.each([
    ["player-touch", 0.55],
    ["interaction", 0.9],
  ] as const)("with the trigger %s approaches the player to within %f tiles", (trigger, tiles) => {
    const { place, around, page, live } = wanderer({ movement: "approach" });
    page.trigger = trigger;
    around.player = { x: 5 * TILE, y: 0 };
    live(4000);
    const distance = around.player.x - place.x;
    expect(distance).toBeLessThanOrEqual(tiles * TILE);
    expect(distance).toBeGreaterThan(tiles * TILE - SPEED * 0.05);
  });

  it("avoids the player nearby, and ignores a distant one", () => {
    const { place, around, live } = wanderer({ movement: "avoid" });
    around.player = { x: 0, y: 7 * TILE };
    expect(Math.max(...live(500))).toBe(0);
    around.player = { x: 0, y: TILE };
    live(500);
    expect(place.y).toBeCloseTo(-SPEED / 2);
  });
});

it("approaches the player more slowly in mud, faster when running, along walls, and without a jump after a long frame", () => {
  const east = { x: 5 * TILE, y: 0 };
  const muddy = wanderer({ movement: "approach" });
  muddy.around.player = east;
  muddy.around.cost = 2;
  expect(muddy.live(FRAME_MS)[0]).toBeCloseTo((SPEED * 0.05) / 2);

  const runner = wanderer({ movement: "approach", animationAction: "run" });
  runner.around.player = east;
  expect(runner.live(FRAME_MS)[0]).toBeCloseTo(2.8 * TILE * 0.05);

  const beside = wanderer({ movement: "approach" }, ({ y }) => y <= 0);
  beside.around.player = { x: 3 * TILE, y: 3 * TILE };
  beside.live(500);
  expect(beside.place.y).toBe(0);
  expect(beside.place.x).toBeGreaterThan(TILE / 2);

  const late = wanderer({ movement: "approach" });
  late.around.player = east;
  expect(late.live(5000, 5000)[0]).toBeCloseTo(SPEED * 0.1);
});
