import { ball, box, cutWhere, rod, type Solid, tube } from "../../../figures/solid/solids";
import { childFrame, type Frame, placeIn, type Vector } from "../../../figures/solid/vectors";
import { drawLens } from "../machines";
import { ACCENT, type Anatomy, type DrawBody, headFrame, type Stage } from "../stage";

interface Dollop {
  /** The frame of the body's base: on the ground, or above it during a hop. */
  readonly base: Frame;
  readonly wide: number;
  readonly tall: number;
}

/**
 * Shapes a soft body: it rises before an attack, flattens when it lands, stretches in a leap, and melts when
 * defeated.
 */
function dollopOf({ pose, root, windUp }: Stage, width: number, height: number): Dollop {
  const squash = 0.35 * pose.squash + 0.5 * pose.collapse - windUp * 0.21;
  return {
    base: childFrame(root, [0, Math.max(0, pose.bob) * 0.6, 0], { x: windUp * -12 }),
    wide: width * (1 + squash * 0.55),
    tall: height * (1 - squash) * (1 - 0.55 * pose.collapse),
  };
}

const FLAT_BELOW = cutWhere((_x, y) => y);

const anatomy = (
  base: Frame,
  y: number,
  radius: number,
  top: number,
  eyes: Anatomy["eyes"] = { apart: 0.42, up: 0.1 },
): Anatomy => ({
  head: childFrame(base, [0, y, 0]),
  headRadius: radius,
  eyes,
  back: [0.5, -0.2, -0.8].map((z) => placeIn(base, [0, top * (1 - Math.abs(z) * 0.3), z * radius])),
});

/** A slime drop with a curl on top. */
const paintSlime: DrawBody = (stage) => {
  const { base, wide, tall } = dollopOf(stage, 10.4, 9.6);
  const curl = stage.pose.lean * 0.8 + Math.sin(stage.pose.stride * 6) * 0.6;
  stage.mass(
    "head",
    base,
    [
      ball(0, tall * 0.8, 0, wide, tall, wide * 0.92),
      rod([0, tall * 1.4, -1], [curl, tall * 2.1, -3.4], wide * 0.4, wide * 0.1),
      FLAT_BELOW,
    ],
    { blend: 4, group: "body", isCalm: true },
  );
  return anatomy(base, tall * 0.86, Math.min(wide, tall) * 0.98, tall * 1.7);
};

/** Several merged slimes with objects inside. */
const paintHeap: DrawBody = (stage) => {
  const { base, wide, tall } = dollopOf(stage, 11.6, 10);
  const wobble = Math.sin(stage.pose.stride * 6) * 0.8 + stage.pose.bob * 0.3;
  const lumps = [
    ball(0, tall * 0.8, 0, wide * 0.86, tall * 1.1, wide * 0.8),
    ball(-wide * 0.74, tall * 0.5, 1, wide * 0.54, tall * (0.66 + wobble * 0.04), wide * 0.5),
    ball(wide * 0.78, tall * 0.42, 0, wide * 0.5, tall * (0.56 - wobble * 0.04), wide * 0.5),
    ball(wide * 0.3, tall * 1.7, -1.4, wide * 0.5, tall * 0.62, wide * 0.5),
    ball(-wide * 0.2, tall * 0.3, wide * 0.6, wide * 0.5, tall * 0.4, wide * 0.4),
    FLAT_BELOW,
  ];
  stage.mass("head", base, lumps, { blend: 3, group: "body", isCalm: true });
  stage.put(
    "swallowed",
    base,
    "bone",
    [
      rod([-wide * 0.5, tall * 1.5, wide * 0.36], [-wide * 0.82, tall * 2, wide * 0.3], 1),
      ball(-wide * 0.86, tall * 2.06, wide * 0.3, 1.5),
    ],
    { group: "swallowed", weight: 1.2 },
  );
  return anatomy(base, tall * 0.9, Math.min(wide, tall) * 0.9, tall * 1.8);
};

/** Liquid metal in upright blocks. */
const paintShards: DrawBody = (stage) => {
  const { mass, put, pose } = stage;
  const { base, wide, tall } = dollopOf(stage, 11, 9.4);
  mass("puddle", base, [ball(0, 0.4, 0, wide, 3.4, wide * 0.9), FLAT_BELOW], { group: "puddle" });
  const shards: readonly (readonly [number, number, number, number])[] = [
    [0, 1.9, 0, 3.7],
    [-0.58, 1.2, 0.1, 2.9],
    [0.6, 1.4, -0.1, 3],
    [0.2, 0.9, 0.62, 2.7],
    [-0.34, 1.5, -0.5, 2.8],
  ];
  shards.forEach(([x, height, z, size], index) => {
    const shard = childFrame(base, [x * wide, 0, z * wide], {
      y: index * 34,
      z: -x * 26 + pose.stride * 6,
      x: z * 20,
    });
    mass(
      `shard${index}`,
      shard,
      [box([0, (height * tall) / 2, 0], [size - 1, (height * tall) / 2, size - 1], 0.7)],
      { group: `shard${index}`, light: index * 0.03 },
    );
    put(
      `chip${index}`,
      shard,
      pose.collapse > 0.6 ? "night" : ACCENT,
      [box([0, height * tall * 0.84, size - 0.2], [size * 0.36, 0.9, 0.5], 0.2)],
      { group: `chip${index}`, light: 0.3, weight: 1.2 },
    );
  });
  drawLens(stage, "lens", headFrame(stage, childFrame(base, [0, tall * 0.9, wide * 0.8]), 14), [0, 0, 0], 3);
  return { head: childFrame(base, [0, tall, 0]), headRadius: 4, back: [] };
};

/** Glowing jelly between containment rods. */
const paintCore: DrawBody = (stage) => {
  const { base, wide, tall } = dollopOf(stage, 10.2, 10.4);
  stage.mass("head", base, [ball(0, tall * 0.8, 0, wide, tall * 1.02, wide * 0.92), FLAT_BELOW], {
    group: "body",
    isCalm: true,
  });
  for (let index = 0; index < 5; index++) {
    const angle = ((index + 0.5) / 5) * Math.PI * 2;
    const [x, z] = [Math.sin(angle) * wide * 0.72, Math.cos(angle) * wide * 0.66];
    const top = tall * (1.9 + (index % 2) * 0.36) * (1 - stage.pose.collapse * 0.2);
    stage.put(`rod${index}`, base, "iron", [rod([x, tall * 0.9, z], [x * 1.44, top, z * 1.44 - 1], 1.5)], {
      group: `rod${index}`,
      paint: (_x, y) => (y > top - 2.4 ? "ember" : undefined),
      light: 0.1,
    });
  }
  return anatomy(base, tall * 0.8, Math.min(wide, tall) * 0.96, tall * 1.8);
};

/** Sludge that drags itself along on two arms. */
const paintSludge: DrawBody = (stage) => {
  const { mass, put, pose } = stage;
  const { base, wide, tall } = dollopOf(stage, 10, 8);
  const sway = pose.stride * 4 + pose.lean * 0.4;
  const drag = Math.max(0, pose.reach) * 0.5;
  mass(
    "head",
    base,
    [
      ball(0, 0.6, -2, wide * 1.2, 4, wide),
      rod([0, 2, -1], [sway * 0.6, tall * 1.5, 2 + drag * 0.5], wide * 0.62, wide * 0.46),
      rod([-wide * 0.5, tall * 0.8, 1], [-wide * 1.24, 1.4, 6 + drag], 2.5, 1.9),
      rod([wide * 0.5, tall * 0.8, 1], [wide * 1.24, 1.4, 5 + drag], 2.5, 1.9),
      FLAT_BELOW,
    ],
    { blend: 3, group: "body" },
  );
  const face = childFrame(base, [sway * 0.6, tall * 1.42, 2 + drag * 0.5]);
  const gape = 1.7 + Math.max(0, pose.reach) * 0.12;
  put("mouth", face, "ink", [ball(0, -2.6, wide * 0.36, 2.6, gape, 2)], { group: "mouth" });
  return { head: face, headRadius: wide * 0.48, eyes: { apart: 0.5, up: 0.36 }, back: [] };
};

/** A hardened lump of trash. */
const paintLump: DrawBody = (stage) => {
  const { mass, put } = stage;
  const { base, wide, tall } = dollopOf(stage, 10.6, 10.4);
  const lumps: Solid[] = [
    ball(0, tall * 0.76, 0, wide, tall * 0.96, wide * 0.86),
    ball(-wide * 0.5, tall * 1.3, -1, wide * 0.52, tall * 0.5, wide * 0.5),
    ball(wide * 0.56, tall * 1.14, 0.4, wide * 0.5, tall * 0.46, wide * 0.46),
    ball(wide * 0.7, tall * 0.4, 3, wide * 0.44, tall * 0.44, wide * 0.4),
    ball(-wide * 0.78, tall * 0.4, 2, wide * 0.4, tall * 0.5, wide * 0.4),
    FLAT_BELOW,
  ];
  mass("head", base, lumps, { blend: 1.2, group: "body" });
  put(
    "bottle",
    base,
    "clover",
    [
      rod([wide * 0.4, tall * 1.5, -1], [wide * 0.76, tall * 2.12, -1.6], 1.7, 1.5),
      rod([wide * 0.76, tall * 2.12, -1.6], [wide * 0.92, tall * 2.4, -1.8], 0.8),
    ],
    { group: "bottle" },
  );
  put(
    "can",
    base,
    "steel",
    [
      tube([tall * 1.6, tall * 2], [1.8, 1.8], [1.8, 1.8], {
        x: -wide * 0.5,
        topX: -wide * 0.62,
        z: -1,
        topZ: -1,
      }),
    ],
    { group: "can", paint: (_x, y) => (y > tall * 1.94 ? "night" : "scarlet") },
  );
  put("bag", base, "cream", [rod([-wide * 0.95, tall * 0.5, 2], [-wide * 1.3, tall * 0.2, 3.4], 1.9, 1)], {
    group: "bag",
  });
  return anatomy(base, tall * 0.8, Math.min(wide, tall) * 0.94, tall * 1.6);
};

const CAPS = [
  [-0.36, 1.66, 0, 4.6, 4.4],
  [0.5, 1.4, -0.2, 3.4, 3.8],
  [0.1, 1.5, -0.5, 5.6, 3.6],
  [0.78, 0.8, 0.2, 2.2, 2.7],
] as const;

/** A blob covered with mushrooms. */
const paintFungus: DrawBody = (stage) => {
  const { mass, put } = stage;
  const { base, wide, tall } = dollopOf(stage, 10.4, 8);
  mass("head", base, [ball(0, tall * 0.78, 0, wide, tall * 0.98, wide * 0.9), FLAT_BELOW], {
    group: "body",
    isCalm: true,
  });
  CAPS.forEach(([x, y, z, stem, size], index) => {
    const foot: Vector = [x * wide, y * tall - 1.6, z * wide];
    const top: Vector = [x * wide * 1.2, y * tall + stem * (1 - stage.pose.collapse * 0.4), z * wide - 0.6];
    put(`stem${index}`, base, "cream", [rod(foot, top, 1.1)], { group: `stem${index}` });
    put(
      `cap${index}`,
      base,
      ACCENT,
      [ball(top[0], top[1], top[2], size, size * 0.62, size), cutWhere((_x, py) => py - top[1] + 0.7)],
      {
        group: `cap${index}`,
        paint: (px, _y, pz) =>
          Math.hypot(px - top[0] + size * 0.3, pz - top[2] - size * 0.4) < 0.9 ? "cream" : undefined,
      },
    );
  });
  return anatomy(base, tall * 0.8, Math.min(wide, tall) * 1.02, tall * 1.6);
};

/** A ripe pod that is split open at the top. */
const paintMother: DrawBody = (stage) => {
  const { mass, put, pose } = stage;
  const { base, wide, tall } = dollopOf(stage, 8.6, 11);
  mass(
    "head",
    base,
    [
      ball(0, tall * 0.8, 0, wide, tall, wide * 0.95),
      rod([0, tall, 0], [0, tall * 1.9, 0], wide * 0.7, wide * 0.52),
      FLAT_BELOW,
    ],
    { blend: 3, group: "body", isCalm: true },
  );
  const open = 1 + Math.max(0, pose.spread) * 0.4 + Math.max(0, pose.reach) * 0.04 - pose.collapse * 0.4;
  for (let petal = 0; petal < 5; petal++) {
    const angle = (petal / 5) * Math.PI * 2 + 0.6;
    const [x, z] = [Math.sin(angle), Math.cos(angle)];
    mass(
      `lobe${petal}`,
      base,
      [rod([x * 3.2, tall * 1.9, z * 3.2], [x * 8 * open, tall * 2.3, z * 7.4 * open], 2.6, 1)],
      { group: `lobe${petal}`, light: 0.1 },
    );
  }
  put("spores", base, ACCENT, [ball(0, tall * 2.04, 0, 3.6, 2.4, 3.6)], { group: "spores", light: 0.3 });
  const roots = [-1, -0.4, 0.4, 1].map((x) =>
    rod([x * wide * 0.8, 2, 2], [x * wide * 1.42, 0.8, 4 + Math.abs(x) * -2], 1.8, 0.6),
  );
  mass("roots", base, roots, { group: "roots", light: -0.1 });
  return anatomy(base, tall * 0.86, Math.min(wide, tall) * 0.98, tall * 1.5);
};

export const BLOBS = {
  slime: paintSlime,
  heap: paintHeap,
  shards: paintShards,
  core: paintCore,
  sludge: paintSludge,
  lump: paintLump,
  fungus: paintFungus,
  mother: paintMother,
} satisfies Record<string, DrawBody>;
