/*
 * Pins the decisions that fighters make in battle to exact inputs and results: whom to attack and
 * from where, where to stand, whether to escape, which way to face, and how a guard meets a hit.
 * The tests call the functions directly with plain numbers and objects and share no state, so
 * their order doesn't matter. Most rows sit right at a threshold, so a small change to a constant
 * or a comparison makes a row fail.
 */
import { describe, expect, it } from "vitest";
import { moveOntoGround, planArena } from "./arena-layout";
import { directionFromVector8, stepToFiringLine } from "./directions";
import { escapeChance } from "./escape";
import { isFromAhead, resolveGuard } from "./guard";
import { attackSlots, chooseTarget, flankAngle } from "./targeting";

describe("an enemy", () => {
  // Every candidate stands at the same point, so only threat, life and order can decide between
  // them.
  const far = (id: string, threat: number, alive = true) => ({
    id,
    threat,
    alive,
    x: 999,
    y: 0,
    controlled: false,
  });

  // A lead of 8 in threat (20 against 28) isn't enough to switch, but 8.5 is. This margin keeps an
  // enemy from wavering between similar targets.
  it.each([
    ["keeps its target if another is only slightly better", [far("a", 20), far("b", 28)], "a", "a"],
    ["switches to a clearly better target", [far("a", 20), far("b", 28.5)], "a", "b"],
    ["leaves a dead target", [far("a", 20, false), far("b", 1)], "a", "b"],
    ["chooses the first of equal targets", [far("a", 5), far("b", 5)], undefined, "a"],
    ["has no target if all are defeated", [far("a", 5, false)], "a", undefined],
  ])("%s", (_, candidates, current, expected) => {
    expect(chooseTarget(0, 0, candidates, current)?.id).toBe(expected);
  });

  it("attacks if it is among the closest, and otherwise spreads out", () => {
    const queue = [
      { id: "b", distance: 9 },
      { id: "a", distance: 3 },
    ];
    // The queue isn't sorted by distance and the second argument is 0, yet the closest enemy still
    // gets a slot.
    expect([...attackSlots(queue, 0)]).toEqual(["a"]);
    const degrees = [0, 1, 2, 3].map((index) => Math.round((flankAngle(index, 4) * 180) / Math.PI));
    expect(degrees).toEqual([0, 50, -50, 100]);
  });
});

describe("the arena", () => {
  it("lines both sides up around their anchors", () => {
    const { party, enemies } = planArena({ width: 640, height: 360, partySize: 3, enemyCount: 1 });
    // The rows are 42 pixels apart with the middle one at 201.6, so the column grows evenly in
    // both directions.
    expect(party.map((slot) => Math.round(slot.y * 10) / 10)).toEqual([159.6, 201.6, 243.6]);
    expect(party[1]!.x).toBeCloseTo(140.4);
    expect(enemies).toEqual([{ x: 640 * 0.72, y: 180 }]);
  });

  it("uses the author's positions, lines up the rest, and keeps everyone on the screen", () => {
    const offsets = [
      { x: 0, y: 0 },
      { x: 1, y: -99 },
    ];
    const { enemies } = planArena({
      width: 640,
      height: 360,
      partySize: 1,
      enemyCount: 4,
      troopOffsets: offsets,
    });
    const x = 640 * 0.72;
    // The offset of 1 becomes 32 pixels, and the one of -99 ends at the margin of 26. The two
    // enemies without an offset continue in rows 42 pixels apart, at 222 and 264.
    expect(enemies).toEqual([
      { x, y: 180 },
      { x: x + 32, y: 26 },
      { x, y: 222 },
      { x: x + 26, y: 264 },
    ]);
    const tiny = planArena({ width: 40, height: 40, partySize: 2, enemyCount: 0 });
    expect(tiny.party.every((slot) => slot.x === 26)).toBe(true);
  });

  // Five enemies spaced by 42 around 180 would span 96 to 264. Both expected ends are 40.8 lower,
  // so the column moves as a whole. Nine don't fit below 136.8 at that spacing, so their ends are
  // held at 136.8 and 334.
  it.each([
    [3, [138, 222]],
    [5, [136.8, 304.8]],
    [9, [136.8, 334]],
  ])("keeps a column of %d enemies out of the sky", (enemyCount, ends) => {
    const { enemies } = planArena({ width: 640, height: 360, partySize: 1, enemyCount });
    const rows = moveOntoGround(enemies, 360).map(({ y }) => Math.round(y * 10) / 10);
    expect([rows[0], rows.at(-1)]).toEqual(ends);
  });
});

// The third row is 3 / 10 plus three bonuses of 0.1, which is 0.6. The second (0) and fourth (1.5)
// hit the floor and the ceiling, and two agilities of 0 count as even.
it.each([
  [10, 10, 0, 0.5],
  [0, 50, 0, 0.05],
  [3, 7, 3, 0.6],
  [9, 0, 5, 0.95],
  [0, 0, undefined, 0.5],
])(
  "with agility %d against %d after %s failed attempts, the chance to escape is %d",
  (partyAgility, enemyAgility, failedAttempts, chance) => {
    expect(escapeChance({ partyAgility, enemyAgility, failedAttempts })).toBeCloseTo(chance);
  },
);

// The border lies at a ratio of about 0.414, so 0.41 and 0.42 fall on either side of it. The last
// vector is too short to count as movement and returns the fallback.
it.each([
  [1, 0.41, "east"],
  [1, 0.42, "southeast"],
  [0.42, 1, "southeast"],
  [0.41, 1, "south"],
  [1, -1, "northeast"],
  [-1, 0, "west"],
  [0.0005, 0.0005, "north"],
])("the vector (%d, %d) points %s", (x, y, direction) => {
  expect(directionFromVector8(x, y, "north")).toBe(direction);
});

// The parry window includes its last millisecond. A guard that starts after the hit, at -1,
// doesn't parry.
it.each([
  [0, "parry"],
  [220, "parry"],
  [221, "block"],
  [-1, "block"],
])("%d ms after the guard was raised, a hit is resolved as %s", (heldMs, result) => {
  const options = {
    guarding: true,
    inArc: true,
    guardStartedAtMs: 1000,
    nowMs: 1000 + heldMs,
    parryWindowMs: 220,
  };
  expect(resolveGuard(options)).toBe(result);
  expect(resolveGuard({ ...options, inArc: false })).toBe("none");
});

// Facing east, the target is 5 pixels off the line: too few for a standing shooter to set out (7),
// but enough for a walking one to go on (1). In the southeast row, (100, 60) splits into (80, 80)
// along the diagonal and (20, -20) aside.
it.each([
  [{ x: 150, y: 5 }, "east", false, undefined],
  [{ x: 150, y: 5 }, "east", true, { x: 0, y: 5 }],
  [{ x: 150, y: -40 }, "east", false, { x: 0, y: -40 }],
  [{ x: 100, y: 60 }, "southeast", false, { x: 20, y: -20 }],
] as const)("aligns a shooter with a target at %j while facing %s", (target, facing, isWalking, step) => {
  const aside = stepToFiringLine(target, facing, isWalking);
  expect(aside && { x: Math.round(aside.x), y: Math.round(aside.y) }).toEqual(step);
});

// An attack from exactly the side is still covered. The last offset is one pixel behind, which is
// so close that it counts as the same position.
it.each([
  ["from ahead", { x: 30, y: 5 }, true],
  ["from the side", { x: 0, y: 30 }, true],
  ["from behind", { x: -30, y: 5 }, false],
  ["from the same position", { x: -1, y: 0 }, true],
])("decides whether a guard facing east covers an attack %s", (_, offset, met) => {
  expect(isFromAhead({ x: 1, y: 0 }, offset)).toBe(met);
});
