/*
 * Checks the geometry of combat from single shapes up to whole attack clips: overlap, placement in
 * the world, reach, default boxes, projectiles, and the clips compiled from an animation and a
 * skill. The last group checks which skill an attack button uses and whether an item suits an
 * actor's animations. Everything starts from one small project that is shared by all tests, so
 * they vary it by spreading copies and never change it in place.
 */
import { describe, expect, it } from "vitest";
import { createSmallProject } from "../fixtures/small-project";
import type { AnimationClip, AnimationFrame } from "../model/animations";
import type { Skill } from "../model/skills";
import { itemAnimationCompatible, resolveActionSkill } from "./action-skills";
import { characterFrameDefaults, clipAttackReach } from "./geometry";
import { boxesOverlap, boxToWorldShape, shapesOverlap, type WorldShape } from "./hit-shapes";
import { projectileCollisionShape } from "./projectile-shapes";
import { compileSkillClip } from "./skill-clips";

const project = createSmallProject();
const slash = project.database.skills.find((skill) => skill.id === "skill-slash")!;
const sword = project.database.items.find((item) => item.id === "item-sword")!;
/**
 * The slash itself keeps the timing of its clip, so `compileSkillClip` would return the source as
 * it is. Switching the execution mode makes the skill's own timing and geometry apply.
 */
const skillWith = (fields: Partial<Skill>): Skill => ({ ...slash, executionMode: "skill", ...fields });

const rectangle = (x: number, y: number, width: number, height: number): WorldShape => ({
  shape: "rectangle",
  x,
  y,
  width,
  height,
});
const circle = (x: number, y: number, radius: number): WorldShape => ({ shape: "circle", x, y, radius });
const attackBox = (id: string, x: number, radius = 5) => ({
  id,
  kind: "attack" as const,
  damageMultiplier: 1,
  shape: { shape: "circle" as const, x, y: 0, radius },
});

describe("shapes", () => {
  // Touching counts for circles but not for rectangles. The nearest point of the rectangle to both
  // corner circles is (10, 0). The first is exactly 5 away and hits. The second is about 5.66 away
  // and misses, although its bounding box overlaps the rectangle.
  it.each([
    ["rectangles that share an edge", rectangle(0, 0, 10, 10), rectangle(10, 0, 10, 10), false],
    ["rectangles that overlap", rectangle(0, 0, 10, 10), rectangle(9, 9, 10, 10), true],
    ["circles that touch", circle(0, 0, 5), circle(10, 0, 5), true],
    ["a circle at a corner", circle(15, 0, 5), rectangle(0, 0, 10, 10), true],
    ["a circle beside a corner", circle(14, -4, 5), rectangle(0, 0, 10, 10), false],
  ])("overlap or not: %s", (_, left, right, expected) => {
    // Both orders are checked, because a circle against a rectangle must give the same answer as
    // the reverse.
    expect([shapesOverlap(left, right), shapesOverlap(right, left)]).toEqual([expected, expected]);
  });

  it("are placed relative to the feet and scaled", () => {
    const shape = { shape: "rectangle" as const, x: 12, y: -20, width: 16, height: 10 };
    // A box is stored by its center, but a world rectangle by its top left corner. The center
    // lands at 100 + 12 × 2 = 124 and 200 - 20 × 2 = 160. Half of the scaled size, 16 and 10, is
    // then subtracted.
    expect(boxToWorldShape({ shape }, 100, 200, 2)).toEqual(rectangle(108, 150, 32, 20));
  });

  it("are compared in order, and the first attack box that overlaps the defender hits", () => {
    // The defender's circle is at 25. "short" is out of reach, while "first" and "second" both
    // overlap. "second" is closer, so the result shows that the order of the boxes decides and not
    // the distance.
    const boxes = [attackBox("short", 0), attackBox("first", 20), attackBox("second", 21)];
    expect(boxesOverlap(boxes, 0, 0, [attackBox("body", 0)], 25, 0)?.id).toBe("first");
  });
});

it("measures reach in the clip's direction", () => {
  // The cast is enough here because the reach depends only on the direction and the attack boxes
  // of the frames.
  const clip = (direction: AnimationClip["direction"], x: number, y: number) =>
    ({
      direction,
      frames: [{ boxes: [{ kind: "attack", shape: { shape: "circle", x, y, radius: 6 } }] }],
    }) as AnimationClip;
  // On the diagonal, the center is (10 + 10) × 0.707 = 14.14 ahead, plus the radius of 6. Facing
  // west, the box lies behind the feet, and -10 + 6 = -4 is raised to 0.
  expect(clipAttackReach(clip("southeast", 10, 10))).toBeCloseTo(20.14);
  expect(clipAttackReach(clip("west", 10, 0))).toBe(0);
  expect(clipAttackReach(undefined)).toBe(0);
});

it("scales a new character's boxes with its frame", () => {
  const summary = (width: number, height: number) => {
    const { boxes, attachments } = characterFrameDefaults(width, height);
    return [...boxes.map((box) => box.shape), attachments[1]];
  };
  // For 48 pixels, the body is 48 × 0.27 = 12.96 wide, rounded to 13. For 16 pixels it would be 4,
  // so the minimum of 6 applies, and the hurt box is raised from 10 to its minimum height of 12.
  expect(summary(48, 48)).toMatchObject([
    { width: 13, height: 9, y: -4.5 },
    { width: 17, height: 30, y: -15 },
    { id: "main-hand", x: 6, y: -14 },
  ]);
  expect(summary(16, 16)).toMatchObject([
    { width: 6, height: 6 },
    { width: 6, height: 12 },
    { x: 2, y: -5 },
  ]);
});

describe("projectiles", () => {
  it("rotate their hit box with the direction of flight", () => {
    const hitbox = { shape: "rectangle" as const, x: 10, y: 0, width: 20, height: 10 };
    // A quarter turn moves the box's center from (10, 0) to (0, 10) and swaps its sides to 10 by
    // 20. Its corner is therefore at 50 - 5 = 45 and 50 + 10 - 10 = 50. `closeTo` absorbs the
    // rounding errors of the rotation.
    const shape = projectileCollisionShape(skillWith({ hitbox }), 50, 50, Math.PI / 2, 4, 4);
    expect(shape).toMatchObject({ x: expect.closeTo(45), y: expect.closeTo(50), width: expect.closeTo(10) });
    expect(projectileCollisionShape(slash, 0, 0, 0, 4, 4)).toEqual(circle(0, 0, 4));
    expect(projectileCollisionShape(slash, 0, 0, 0, 12, 6)).toEqual(circle(0, 0, 6));
  });
});

describe("skill clips", () => {
  const [authored] = project.animations;
  // Builds a clip in which only the frame at `strikeAt` has an attack box. With -1, no frame
  // strikes. The other frames are one shared object, so a compiler that wrote to a frame would
  // change several at once.
  const clipOf = (frameCount: number, strikeAt: number): AnimationClip => {
    const frame: AnimationFrame = { frame: 0, durationMs: 100, attachments: [], boxes: [], events: [] };
    const frames = Array.from({ length: frameCount }, (_, index) =>
      index === strikeAt ? { ...frame, boxes: [attackBox("blade", 9)] } : frame,
    );
    return { ...authored!, id: "clip", frames };
  };
  const boxesOf = (clip: AnimationClip) => clip.frames.map((frame) => frame.boxes);

  it("spread wind-up and recovery around the frame that hits", () => {
    const source = clipOf(6, 2);
    const clip = compileSkillClip(source, skillWith({ castTimeMs: 300, recoveryMs: 400 }), "east");
    // The 300 ms of casting are split over the two frames before the hit, and the 400 ms of
    // recovery over the three after it, which gives 133 each after rounding.
    expect(clip.frames.map((frame) => frame.durationMs)).toEqual([150, 150, 80, 133, 133, 133]);
    expect(clip).toMatchObject({
      id: "clip__skill_skill-slash_east",
      phases: { startupFrames: [0, 1], activeFrames: [2], recoveryFrames: [3, 4, 5] },
      loop: false,
      movementLock: true,
    });
    // The source must keep its own box, since other skills can be compiled from the same clip.
    expect(source.frames[2]!.boxes[0]!.id).toBe("blade");
    // A single frame without a strike is extended to three, so that there is a wind-up, a hit and
    // a recovery. Even a cast time of 0 leaves 16 ms for the wind-up.
    const padded = compileSkillClip(clipOf(1, -1), skillWith({ castTimeMs: 0 }), "east");
    expect(padded.phases?.activeFrames).toEqual([1]);
    expect(padded.frames.map((frame) => frame.durationMs)).toEqual([16, 80, 120]);
  });

  // The center is 22 pixels ahead of a point 10 above the feet: (22, -10) to the east and (0, -32)
  // to the north. Facing north also swaps width and height, so the long side still points ahead.
  it.each([
    ["east", { x: 22, y: -10, width: 24, height: 12 }],
    ["north", { x: 0, y: -32, width: 12, height: 24 }],
  ] as const)("place the contact box in front when facing %s", (direction, expected) => {
    const hitbox = { shape: "rectangle" as const, x: 0, y: 0, width: 24, height: 12 };
    const clip = compileSkillClip(clipOf(3, 1), skillWith({ range: 40, hitbox }), direction);
    expect(boxesOf(clip)[1]).toMatchObject([{ id: "skill-contact", shape: expected }]);
  });

  it("keep the clip's own boxes, or launch a projectile, if the skill says so", () => {
    const drawn = compileSkillClip(clipOf(3, 1), skillWith({ contactGeometry: "animation" }), "east");
    expect(boxesOf(drawn)[1]).toEqual([attackBox("blade", 9)]);
    const shot = compileSkillClip(clipOf(3, 1), skillWith({ projectileAssetId: "arrow" }), "east");
    // No frame keeps an attack box, or the attack would hit by contact as well as by its arrow.
    // The launch belongs to the frame that used to strike.
    expect(boxesOf(shot)).toEqual([[], [], []]);
    expect(shot.frames[1]!.events).toEqual([
      { type: "projectile", assetId: "arrow", attachmentId: "main-hand", speed: 320, lifetimeMs: 1200 },
    ]);
  });

  it("are compiled once, and not at all if the skill uses the clip's timing", () => {
    const source = clipOf(3, 1);
    const skill = skillWith({});
    // `toBe` compares identity: the same clip, skill and direction must return the same object,
    // not an equal copy.
    expect(compileSkillClip(source, skill, "east")).toBe(compileSkillClip(source, skill, "east"));
    expect(compileSkillClip(source, slash, "east")).toBe(source);
  });
});

describe("the skill of an attack button", () => {
  const shot = skillWith({ id: "shot", projectileAssetId: "arrow", target: "directional" });
  const kick = skillWith({ id: "kick" });
  // Differs from `shot` only in its id and its negative power, so nothing else can explain why it
  // is passed over.
  const heal = { ...shot, id: "heal", basePower: -5 };
  // The healing skill comes before the shot. Picking simply the first ranged skill would return it
  // and fail the test.
  const skills = [kick, heal, shot, slash];

  // A bound skill wins if it is learned and fits the slot, then comes the equipped sword's skill,
  // then a learned one. The kick bound to the ranged slot doesn't fit, and the sword has nothing
  // for that slot, so the learned shot is used. The healing skill is only skipped in the automatic
  // choice, not if the player bound it.
  it.each([
    ["the learned skill bound to it", ["kick", "shot"], "shot", "ranged", "shot", "binding"],
    ["the sword's skill rather than a learned one", ["kick"], undefined, "melee", "skill-slash", "equipment"],
    [
      "the sword's skill if the bound one isn't learned",
      ["kick"],
      "shot",
      "melee",
      "skill-slash",
      "equipment",
    ],
    ["a learned skill of the right kind", ["kick", "shot"], "kick", "ranged", "shot", "learned"],
    [
      "a learned attack rather than a healing skill",
      ["heal", "shot"],
      undefined,
      "ranged",
      "shot",
      "learned",
    ],
    ["a healing skill if the player has bound it", ["heal", "shot"], "heal", "ranged", "heal", "binding"],
  ] as const)("is %s", (_, learned, bound, slot, skillId, source) => {
    expect(resolveActionSkill(skills, learned, [sword], slot, bound)).toMatchObject({
      skill: { id: skillId },
      source,
    });
  });

  it("needs an animation of the actor, unless the actor has no attack animations", () => {
    const [mira] = project.database.actors;
    const clip = project.animations[0]!;
    // Replaces all animations of the project with clips of the set "own", so the listed actions
    // are all that the actor has.
    const withClips = (...actions: string[]) => ({
      ...project,
      animations: actions.map((action) => ({ ...clip, assetId: "own", action })),
    });
    const own = { ...mira!, animationSetId: "own" };
    expect(itemAnimationCompatible(sword, mira!, project)).toBe(true);
    expect(itemAnimationCompatible(sword, { ...mira!, spriteAssetId: undefined }, project)).toBe(true);
    // Idling and walking are no attacks, so the sword isn't held to them. Once there is an attack
    // animation, as in the next case, it has to suit the sword.
    expect(itemAnimationCompatible(sword, own, withClips("idle", "walk"))).toBe(true);
    expect(itemAnimationCompatible(sword, own, withClips("idle", "bow-release"))).toBe(false);
  });
});
