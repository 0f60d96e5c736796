/*
 * Checks the finished starter animations: their number, ids and order, how tags and particles
 * follow from the element, the anchors, and the limits on strip indexes. The animations are built
 * once and shared by the tests, which only read them.
 */
import { expect, it } from "vitest";
import { BattleAnimationSchema } from "../../../../model/battle-animations";
import { burst, ELEMENTS } from "./effect-particles";
import { frame, SHEET } from "./effect-shapes";
import { starterBattleAnimationId, starterBattleAnimations } from "./starter-battle-animations";

const animations = starterBattleAnimations();
/**
 * Takes the short id without its prefix. An unknown id gives undefined, despite the `!`, and fails
 * where a test reads a property of it.
 */
const named = (id: string) => animations.find((animation) => animation.id === starterBattleAnimationId(id))!;

it("has 45 valid animations with unique ids and names", () => {
  expect(animations).toHaveLength(45);
  expect(new Set(animations.map(({ id }) => id)).size).toBe(45);
  expect(new Set(animations.map(({ name }) => name)).size).toBe(45);
  expect([animations.at(0)!.id, animations.at(-1)!.id]).toEqual([
    "battle-animation-slash",
    "battle-animation-dash",
  ]);
  // Parsing must return an equal object, so the schema may neither drop a field nor fill in a
  // default that the animation lacks.
  for (const animation of animations) expect(BattleAnimationSchema.parse(animation)).toEqual(animation);
});

it("uses the element's color for particles", () => {
  const flames = named("flame-slash");
  // "fire" appears twice: once as the element after "starter", and once as the tag that
  // `withElement` appends.
  expect(flames.tags).toEqual(["starter", "fire", "weapon", "fire"]);
  expect(flames.frames.map(({ frameIndex, durationMs }) => [frameIndex, durationMs])).toEqual([
    [0, 35],
    [1, 40],
    [2, 45],
    [3, 55],
  ]);
  expect(flames.frames[1]!.events).toEqual([
    {
      type: "particle",
      attachmentId: "center",
      count: 14,
      color: "#e8613f",
      speed: 104,
      spreadDegrees: 180,
      lifetimeMs: 520,
      gravity: -90,
      size: 4,
      endScale: 0.1,
    },
  ]);
  // 14 × 0.7 is 9.8, which rounds to 10.
  expect(burst(ELEMENTS.ice, "center", 0.7)).toMatchObject({ count: 10, speed: 77 });
});

it("plays each animation at the right anchor", () => {
  expect(named("explosion")).toMatchObject({
    anchor: "screen",
    tags: ["starter", "fire", "ultimate", "fire"],
  });
  expect(named("explosion").frames.map(({ assetId, frameIndex }) => `${assetId}/${frameIndex}`)).toEqual([
    "asset-effect-warning/0",
    "asset-effect-impact/0",
    "asset-effect-impact/2",
    "asset-effect-impact/3",
    "asset-effect-impact/5",
  ]);
  expect(named("dodge").anchor).toBe("attacker");
  expect(named("heal")).toMatchObject({ anchor: "target", tags: ["starter", "light", "support", "heal"] });
});

it.each([
  [9, 5],
  [-2, 0],
])("uses the strip's nearest frame for index %i", (index, cell) => {
  // The strip has six cells, so 9 becomes 5.
  expect(frame(SHEET.impact, index).frameIndex).toBe(cell);
});
