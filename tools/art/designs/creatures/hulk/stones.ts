/*
 * Builds two stone giants from separate blocks arranged by poseHulk. Blocks of the trunk are
 * placed in the torso frame, while feet and hands sit at the ends of the limbs with the root's
 * axes. Dark or plain rods run beneath them along the limbs. The boulder helper draws the golem's
 * blocks and also the feet and head of the ruins.
 */
import { ball, box, rod, type Solid } from "../../../figures/solid/solids";
import { childFrame, type Frame, placeIn, type Vector, WORLD } from "../../../figures/solid/vectors";
import type { DrawBody, Stage } from "../stage";
import { poseHulk } from "./stance";

/** A boulder with flat faces: a slightly rotated box. */
function boulder(
  { mass }: Stage,
  id: string,
  frame: Frame,
  place: Vector,
  half: Vector,
  turn = 0,
  light = 0,
): void {
  // One number turns the block about two axes, by the full amount about y and by half about z.
  // Callers flip its sign with the side to mirror a pair.
  const block = childFrame(frame, place, { y: turn, z: turn * 0.5 });
  // The rounding of 1 is taken off the half sizes first: [3.4, 2.8, 3.8] goes in as [2.4, 1.8,
  // 2.8]. A half size must therefore be larger than 1.
  mass(id, block, [box([0, 0, 0], [half[0] - 1, half[1] - 1, half[2] - 1], 1)], { group: id, light });
}

/** A golem of loose boulders with a broad back, a small head and large fists. */
const paintGolem: DrawBody = (stage) => {
  const { put } = stage;
  const { torso, head, legs, arms } = poseHulk(stage, {
    hips: 8.6,
    legSpread: 4.8,
    shoulders: [10.4, 8.6],
    head: [13.6, 3.4],
    fist: [11, 4.8],
  });
  // The knee point is left out, so each shank is one straight rod from hip to foot.
  for (const { side, start, end } of legs) {
    put(`shank${side}`, WORLD, "night", [rod(start, end, 2)], { group: `shank${side}` });
    boulder(stage, `foot${side}`, { ...stage.root, origin: end }, [0, 1.2, 0.4], [3.4, 2.8, 3.8], side * 12);
  }
  // This dark ball lies behind the hips and chest blocks and shows as shadow in the gaps between
  // them.
  put("core", torso, "night", [ball(0, 6, 0, 6, 6, 4)], { group: "core" });
  boulder(stage, "hips", torso, [0, 1.4, 0], [5, 3.4, 4], 8, -0.1);
  boulder(stage, "chest", torso, [0, 8.4, 0], [8, 5, 5.6], -5);
  // No rod joins these blocks. The shoulder leans with the torso, while the arm and fist follow
  // points that are already in world coordinates.
  for (const { side, joint, end } of arms) {
    boulder(stage, `shoulder${side}`, torso, [side * 9, 11.2, 0], [4, 3.8, 4.2], side * 20, 0.1);
    boulder(stage, `arm${side}`, { ...stage.root, origin: joint }, [0, 0, 0], [2.7, 3, 2.7], side * 30, -0.1);
    boulder(stage, `fist${side}`, { ...stage.root, origin: end }, [0, 0, 0], [3.9, 3.9, 4], side * -14);
  }
  boulder(stage, "head", head, [0, 0, 0], [3.6, 3.2, 3.4]);
  return {
    head,
    headRadius: 3.6,
    eyes: { apart: 0.5, up: 0.1 },
    back: [12, 7, 2].map((y) => placeIn(torso, [0, y, -5])),
  };
};

/** Walking ruins: slabs with bent steel, and a pillar as an arm. */
const paintRubble: DrawBody = (stage) => {
  const { mass, put, limb } = stage;
  const { torso, head, legs, arms } = poseHulk(stage, {
    hips: 8,
    legSpread: 5,
    shoulders: [10, 8],
    head: [9.6, 6.4],
    fist: [10.4, 5.8],
  });
  for (const { side, start, end } of legs) {
    limb(`leg${side}`, [rod(start, end, 3.2, 3.6)], { group: `leg${side}`, light: 0 });
    boulder(stage, `foot${side}`, { ...stage.root, origin: end }, [0, 0.6, 0.6], [3.6, 2.2, 4], side * 20);
  }
  // Each entry holds the place, the half sizes and the turn of a slab. The first is the base, and
  // it is the one without grooves.
  const slabs: readonly (readonly [Vector, Vector, number])[] = [
    [[0, 5, 0], [7, 5.4, 4.6], 0],
    [[-5.4, 11.4, -2], [3.2, 6.4, 3], -18],
    [[4.6, 10.8, -2.4], [4.2, 4.2, 3], 14],
  ];
  slabs.forEach(([place, half, turn], index) => {
    const slab = childFrame(torso, place, { z: turn, y: turn });
    // Grooves repeat every 4.2 along the slab's own height and are 0.7 thick. At y = 1.5 the
    // remainder is 2.1, exactly the middle, so the point is in a groove. At y = 0 it is 0.6 and
    // the point is not. The added 30 keeps the remainder positive for heights above -30.
    mass(`slab${index}`, slab, [box([0, 0, 0], [half[0] - 0.5, half[1] - 0.5, half[2] - 0.5], 0.5)], {
      group: `slab${index}`,
      light: index * 0.05,
      paint:
        index === 0 ? undefined : (_x, y) => (Math.abs(((y + 30) % 4.2) - 2.1) < 0.35 ? "slab" : undefined),
    });
  });
  // Pairs of ends in torso coordinates. The first end of each bar lies within an upper slab, so
  // moving a slab means moving its bars too.
  const steel = [
    [
      [-6, 16, -2],
      [-8, 19, -3],
    ],
    [
      [-4, 17, -2],
      [-3, 19.6, -4],
    ],
    [
      [5, 14, -2],
      [8, 17.6, -2],
    ],
    [
      [2.4, 14.4, -3],
      [2, 17.4, -5],
    ],
  ] as const;
  put(
    "rebar",
    torso,
    "rust",
    steel.map(([from, to]) => rod(from, to, 0.75)),
    { group: "rebar", weight: 1.4 },
  );
  for (const { side, start, joint, end } of arms) {
    // The negative side is the one that poseHulk swings in an attack, so the pillar is the weapon.
    const isPillar = side < 0;
    limb(`arm${side}`, [rod(start, joint, 2.6), rod(joint, end, 2.6, 3)], { group: `arm${side}`, light: 0 });
    const fist: readonly Solid[] = isPillar
      ? [rod([0, 3.6, 0], [0, -2.6, 1], 4), box([0, -3.2, 1], [4.2, 0.9, 4.2], 0.5)]
      : [box([0, 0, 0], [2.8, 2.8, 2.8], 0.9)];
    mass(`fist${side}`, { ...stage.root, origin: end }, fist, { group: `fist${side}` });
  }
  boulder(stage, "head", head, [0, 0, 0], [3.6, 2.8, 3], 10, 0.1);
  return {
    head,
    headRadius: 3.4,
    eyes: { apart: 0.5, up: 0.1 },
    back: [12, 7, 2].map((y) => placeIn(torso, [0, y, -5])),
  };
};

export const STONES = { golem: paintGolem, rubble: paintRubble } satisfies Record<string, DrawBody>;
