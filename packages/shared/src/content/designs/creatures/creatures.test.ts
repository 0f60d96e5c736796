/*
 * Pins down the numbers of creature poses, parts, boxes and clips. The tests follow the data:
 * first poses, then the parts placed from them, and last the rounded points, boxes, clips and
 * sheet that are built on both. Most expected values are worked out by hand from the medium
 * proportions, so a changed factor or proportion shows up here as a changed number.
 */
import { describe, expect, it } from "vitest";
import { AnimationClipSchema } from "../../../model/animations";
import type { VisualDirection } from "../../../model/directions";
import { characterSheetLayout } from "../people/generated-sheet";
import {
  creatureAttackBox,
  creatureBodyBoxes,
  creatureClips,
  creatureFrameAttachments,
  creatureSheetAsset,
} from "./creature-clips";
import {
  CREATURE_BODIES,
  type CreatureBody,
  type CreatureDesign,
  CreatureDesignSchema,
  type CreatureSize,
} from "./creature-design";
import { creatureMetrics } from "./creature-metrics";
import { creatureParts } from "./creature-parts";
import { creaturePose, creatureRestPose } from "./creature-poses";

/**
 * Parsing fills in the fields that the tests don't care about, such as surface and feature.
 */
const designOf = (body: CreatureBody, size: CreatureSize = "medium"): CreatureDesign =>
  CreatureDesignSchema.parse({ body, size, color: "#4f9a5a" });

describe("creature poses", () => {
  // The flyer's bob is at its peak in frame 0, 1.6 pixels, and running multiplies it by 1.5 to get
  // 2.4. The last two rows check clamping: frame 7 of a four-frame attack gives the last keyframe,
  // and frame -1 the first.
  it.each([
    ["blob", "walk", 0, 6, { bob: 0, squash: -0.8, lean: 0 }],
    ["flyer", "walk", 0, 6, { spread: 0, bob: 1.6, lean: 1 }],
    ["flyer", "run", 0, 6, { bob: 2.4, lean: 2.5 }],
    ["serpent", "walk", 3, 6, { stride: 0.5 }],
    ["swarm", "idle", 2, 4, { stride: 0.5 }],
    ["blob", "attack", 7, 4, { lean: 0.5, reach: 2, squash: -0.1, stride: 0.2 }],
    ["blob", "attack", -1, 4, { lean: -2, squash: -0.3, stride: -0.6 }],
  ] as const)("%s, %s frame %i of %i", (body, action, frame, count, expected) => {
    const pose = creaturePose(body, action, frame, count);
    // Only the listed fields are compared; the others may have any value.
    for (const [field, value] of Object.entries(expected)) {
      expect(pose[field as keyof typeof pose], field).toBeCloseTo(value, 10);
    }
  });

  it("are the resting pose in unknown actions and in cycles without frames", () => {
    expect(creaturePose("hulk", "whirlwind", 3, 4)).toEqual(creatureRestPose());
    // A count of 0 must give phase 0. Dividing 0 by 0 would put NaN in the pose.
    expect(creaturePose("hulk", "idle", 0, 0)).toEqual(creatureRestPose());
  });
});

describe("creature parts", () => {
  type Row = [CreatureBody, string, number, number, VisualDirection, number[]];
  // Each list holds head, chest and mouth as x, y pairs. In the quadruped rows, lean 3 and reach 8
  // put the chest at 11, and the head is 0.95 * 11 = 10.45 to either side: 21.45 facing east, 0.55
  // facing west. The hulk row covers full collapse, and the swarm row covers the limit that keeps
  // its leader above the ground.
  it.each<Row>([
    ["blob", "idle", 0, 4, "south", [0, -17.55, 0, -13, 0, -13]],
    ["blob", "idle", 0, 4, "southeast", [0, -17.55, 0, -13, 7, -13]],
    ["quadruped", "attack", 2, 4, "east", [21.45, -16.7732, 11, -15, 26.51, -15.2552]],
    ["quadruped", "attack", 2, 4, "west", [0.55, -16.7732, 11, -15, -4.51, -15.2552]],
    ["flyer", "walk", 0, 6, "east", [1, -28.27, 1, -22.6, 4.72, -27.154]],
    ["crawler", "run", 0, 6, "southeast", [9, -10, 0, -10, 12.78, -8.866]],
    ["serpent", "idle", 0, 4, "east", [2.232, -20.488, 0, -19, 5.952, -19.372]],
    ["hulk", "defeat", 3, 4, "south", [0, -5.4952, 0, -3.7, 0, -3.7]],
    ["swarm", "idle", 0, 4, "east", [0, -5.25, 0, -5, 4, -5.25]],
    ["floater", "idle", 0, 4, "south", [0, -20, 0, -14.5, 0, -14.5]],
  ])("%s, %s frame %i of %i, %s", (body, action, frame, count, direction, expected) => {
    // With the feet at 0, 0, a negative y is a height above the ground.
    const origin = { originX: 0, originY: 0 };
    const pose = creaturePose(body, action, frame, count);
    const { headX, headY, chestX, chestY, mouthX, mouthY } = creatureParts(
      designOf(body),
      direction,
      pose,
      origin,
    );
    [headX, headY, chestX, chestY, mouthX, mouthY].forEach((value, index) => {
      expect(value).toBeCloseTo(expected[index]!, 4);
    });
  });
});

describe("creature frames", () => {
  it("scale with the creature, but keep limbs thick enough to be visible", () => {
    expect(creatureMetrics(designOf("quadruped", "small"))).toMatchObject({ halfWidth: 7.48, height: 7.48 });
    expect(creatureMetrics(designOf("hulk", "large")).limb).toBeCloseTo(6.03);
    // A serpent's limb is 0 in the table, so this checks the minimum of 1.
    expect(creatureMetrics(designOf("serpent")).limb).toBe(1);
  });

  it("round half pixels up in attachment points", () => {
    const points = (body: CreatureBody, size: CreatureSize, action: string, frame: number, count: number) =>
      Object.fromEntries(
        creatureFrameAttachments(designOf(body, size), "south", action, frame, count).map(({ id, x, y }) => [
          id,
          [x, y],
        ]),
      );
    // The spell origin coincides with the main hand, which is the creature's mouth. Its y is -15 +
    // 3.41 + 1.518 = -10.072, rounded to -10.
    expect(points("quadruped", "medium", "idle", 0, 4)).toEqual({
      "main-hand": [0, -10],
      "off-hand": [0, -15],
      "spell-origin": [0, -10],
      head: [0, -12],
      chest: [0, -15],
      center: [0, -15],
      feet: [0, 0],
      shadow: [0, -2],
    });
    // These two fall exactly on a half: a lean of -1.5 becomes -1, and a chest at -14.5 becomes
    // -14. Rounding away from zero would give -2 and -15.
    expect(points("blob", "small", "hurt", 1, 2).chest![0]).toBe(-1);
    expect(points("floater", "medium", "idle", 0, 4).chest![1]).toBe(-14);
  });

  it("have body boxes that fit the body", () => {
    const sizeOf = ([box]: ReturnType<typeof creatureBodyBoxes>) => box!.shape;
    expect(sizeOf(creatureBodyBoxes(designOf("quadruped")))).toMatchObject({ y: -8, width: 22, height: 15 });
    expect(sizeOf(creatureBodyBoxes(designOf("flyer")))).toMatchObject({ y: -15, width: 12, height: 29 });
    // Both sides round to 5 (5.44 wide, 4.76 tall), so the minimum of 6 applies.
    expect(sizeOf(creatureBodyBoxes(designOf("swarm", "small")))).toMatchObject({
      y: -3,
      width: 6,
      height: 6,
    });
    const attack = (body: CreatureBody, size: CreatureSize, direction: VisualDirection) =>
      creatureAttackBox(designOf(body, size), direction).shape;
    expect(attack("quadruped", "medium", "east")).toMatchObject({ x: 10, y: -8, width: 15, height: 15 });
    expect(attack("quadruped", "medium", "southeast")).toMatchObject({ x: 7, y: -3 });
    // Facing north moves the box up: -0.7 * 29.48 - 0.7 * 14 is about -30.4. The swarm below
    // checks the minimum side of 10, as 1.4 * 4 is only 5.6.
    expect(attack("hulk", "large", "north")).toMatchObject({ x: 0, y: -30, width: 23, height: 23 });
    expect(attack("swarm", "medium", "south")).toMatchObject({ width: 10, height: 10 });
  });

  it.each(CREATURE_BODIES)("of a %s are valid clips", (body) => {
    const request = { design: designOf(body), assetId: "asset-sprite-x", slug: "x", name: "X" };
    const clips = creatureClips(request);
    expect(clips).toHaveLength(80);
    // Parsing must return an equal clip, so one that the schema would reject, change or complete
    // fails.
    for (const clip of clips) expect(AnimationClipSchema.parse(clip)).toEqual(clip);
    // This collects events of all kinds, so giving creature clips another kind of event changes
    // the count.
    const steps = clips.flatMap(({ frames }) => frames.flatMap(({ events }) => events));
    expect(steps).toHaveLength(body === "flyer" || body === "floater" ? 0 : 32);
  });

  it("are on a sheet that is tagged with the body", () => {
    const request = { id: "asset-sprite-x", name: "X", path: "assets/sprites/x.png" };
    const sheet = creatureSheetAsset({ ...request, layout: characterSheetLayout(), body: "crawler" });
    expect(sheet.tags).toEqual(["generated-creature", "crawler", "eight-direction"]);
    expect(sheet.metadata.colorCount).toBeUndefined();
  });
});
