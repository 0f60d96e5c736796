/*
 * Paints the creatures that hover, each from a frame that one shared function lifts, tilts and
 * drops with the pose. A painter adds its parts to the stage around that frame, then returns the
 * head, its radius, the eyes and the points along the back. The eyes are stamped on the part
 * called "head", so each painter gives that id to the part that carries the face. Painters with an
 * empty back get no spines. Two of them also hang swaying threads below the body.
 */
import { snapToPixels } from "../../../figures/solid/camera";
import { ball, cutWhere, hoop, rod, type Solid } from "../../../figures/solid/solids";
import { childFrame, type Frame, placeIn, type Vector, WORLD } from "../../../figures/solid/vectors";
import { ACCENT, type DrawBody, headFrame, SIDES, type Stage } from "../stage";

/** Moves a floating body: it drifts up and down, leans back and attacks, and lies on the ground when defeated. */
function driftOf({ pose, root, pixel, windUp }: Stage, altitude: number, ground: number): Frame {
  const down = pose.collapse;
  // The collapse blends from the flying height to the resting height and fades out the bob. With
  // 18 and 1.6, a collapse of 0.5 gives 9.8 plus half the bob.
  const rise = altitude * (1 - down) + ground * down + pose.bob * (1 - down) + windUp * 5;
  // The wind-up leans the body by 24 degrees the opposite way from a forward reach. Snapping to
  // whole pixels comes last, after all movement is added.
  return snapToPixels(
    childFrame(root, [0, rise, 0], { x: pose.reach * 2 * (1 - down) - windUp * 24 }),
    pixel,
  );
}

/** Threads that hang from a ring and sway in turn. */
function drawThreads(
  { pose, root, limb }: Stage,
  from: Frame,
  count: number,
  radius: number,
  options: { readonly top: number; readonly thickness: number; readonly open: number },
): void {
  // The height of the body sets how far the threads hang, so they shorten by themselves as it
  // sinks.
  const height = from.origin[1];
  for (let index = 0; index < count; index++) {
    const angle = (index / count) * Math.PI * 2 + 0.4;
    const [x, z] = [Math.sin(angle) * radius, Math.cos(angle) * radius];
    const open = options.open + pose.spread * 0.2 + pose.collapse * 0.5;
    // The index shifts the phase, so that neighboring threads don't swing together. The middle
    // gets half of this sway and the end all of it, which bends the thread.
    const sway = Math.sin(pose.stride * Math.PI * 2 + index * 1.3) * 1.6;
    const middle = placeIn(root, [x * open + sway * 0.5, Math.max(0.9, height * 0.56), z * open]);
    // Odd threads hang lower than even ones: at a height of 18 they end at 2.16 and 4.68. The
    // minimum of 0.8 keeps the ends above the ground when the body lies on it.
    const end = placeIn(root, [x * open + sway, Math.max(0.8, height * (index % 2 ? 0.12 : 0.26)), z * open]);
    const id = `thread${index}`;
    limb(
      id,
      [
        rod(placeIn(from, [x, options.top, z]), middle, options.thickness, options.thickness * 0.85),
        rod(middle, end, options.thickness * 0.85, options.thickness * 0.5),
      ],
      { group: id, weight: 1.3 },
    );
  }
}

const paintJellyfish: DrawBody = (stage) => {
  const { mass, pose } = stage;
  const bell = driftOf(stage, 18, 1.6);
  // A squash of 1 makes the bell narrower and taller, 7.2 wide and 10 tall. A full collapse does
  // the opposite, with 11.25 and 4.4.
  const wide = 9 * (1 - 0.2 * pose.squash + 0.25 * pose.collapse);
  const tall = 8 * (1 + 0.25 * pose.squash) * (1 - pose.collapse * 0.45);
  drawThreads(stage, bell, 7, wide * 0.6, { top: 0.6, thickness: 1.2, open: 1.2 });
  // The cut is at y = -0.8, and the rim, which spans -1.9 to 1.1, covers its edge.
  mass("head", bell, [ball(0, 0, 0, wide, tall * 1.2, wide), cutWhere((_x, y) => y + 0.8)], {
    group: "bell",
    isCalm: true,
  });
  stage.put("rim", bell, ACCENT, [ball(0, -0.4, 0, wide * 1.06, 1.5, wide * 1.06)], { group: "rim" });
  // The head and its radius follow the changing bell, so eyes and features stay on its surface.
  return {
    head: childFrame(bell, [0, tall * 0.5, 0]),
    headRadius: wide * 0.86,
    eyes: { apart: 0.42, up: 0 },
    back: [3, 0, -4].map((z) => placeIn(bell, [0, tall, z])),
  };
};

/** A flickering flame with a bright center. */
const paintWisp: DrawBody = (stage) => {
  const { put, pose } = stage;
  const heart = driftOf(stage, 17, 4);
  const flicker = Math.sin(pose.stride * Math.PI * 2) * 1.8 + pose.bob * 0.5;
  const height = 14 * (1 - pose.collapse * 0.6);
  // The second rod starts exactly where the first ends, with the same width of 3.2, so the middle
  // tongue stays whole while it flickers. The tip moves 1.8 times as far as the joint.
  const tongues: readonly Solid[] = [
    ball(0, 0, 0, 6.6, 6.6, 6),
    rod([0, 2, 0], [flicker, height * 0.6, -1], 5.2, 3.2),
    rod([flicker, height * 0.6, -1], [flicker * 1.8 - 1, height, -1.6], 3.2, 0.6),
    rod([-3.4, 2, 0], [-6.4 - flicker * 0.4, height * 0.56, -1], 3, 0.5),
    rod([3.4, 2, 0], [6.6 - flicker * 0.4, height * 0.46, -1], 3, 0.5),
  ];
  put("flame", heart, "own-body", tongues, { blend: 2.4, group: "flame" });
  // The last argument shrinks to 0 with the collapse, as it does for the other faces here.
  const face = headFrame(stage, childFrame(heart, [0, 1.4, 3.4]), 16 * (1 - pose.collapse));
  put("head", face, ACCENT, [ball(0, 0, 0, 5, 5.4, 4.4)], { group: "heart", light: 0.2 });
  const sparks = [
    [-8, -5],
    [6.6, -7.4],
    [1, -10],
  ] as const;
  put(
    "sparks",
    heart,
    ACCENT,
    sparks.map(([x, y], index) => ball(x, y + Math.sin(pose.stride * 6 + index) * 1.4, 0, 1.2)),
    { group: "sparks", hasNoOutline: true, weight: 1.3 },
  );
  // The radius is smaller than the ball's 5, which pulls the eyes closer together.
  return { head: face, headRadius: 3.2, eyes: { apart: 0.72, up: 0.1 }, back: [] };
};

/** A hollow shroud with long hands. */
const paintShade: DrawBody = (stage) => {
  const { mass, put, pose, root, windUp } = stage;
  const down = pose.collapse;
  const body = driftOf(stage, 16, 3);
  const sway = Math.sin(pose.stride * Math.PI * 2) * 1.2;
  // Three columns and two rows make six rags. The middle ones hang lowest, and a collapse pulls
  // them all up by 9: the longest goes from -13.6 to -4.6.
  const rags = [-1, 0, 1].flatMap((x) =>
    SIDES.map((z) =>
      rod(
        [x * 3.4, -4, z * 2],
        [x * 4.4 + sway, -12.4 + Math.abs(x) * 3.4 + z * 1.2 + down * 9, z * 2.4 - 2],
        2.7,
        0.6,
      ),
    ),
  );
  put("shroud", body, "own-body", [rod([0, 7, 0], [0, -3, -0.6], 5, 6.4), ...rags], {
    blend: 1.4,
    group: "shroud",
    isCalm: true,
  });
  for (const side of SIDES) {
    const reach = Math.max(0, pose.reach) * 0.5 + 3;
    // The wind-up lifts the hand by 13 but the elbow by half of that, so the arm swings up over
    // the body.
    const raise = pose.spread * 4 + windUp * 13;
    const elbow: Vector = [side * 9.6, 1.6 + raise * 0.5, 1];
    const hand: Vector = [side * 10.4, -1.6 + raise - down * 3, 4 + reach];
    put(`arm${side}`, body, "own-body", [rod([side * 4, 6, 0], elbow, 2.4, 2), rod(elbow, hand, 2, 1.4)], {
      group: `arm${side}`,
      light: 0.1,
    });
    // The claws start at the hand's own point, so they follow it in every pose.
    const claws = [-1.4, 0, 1.4].map((x) => rod(hand, [hand[0] + x, hand[1] - 3, hand[2] + 1.6], 0.8, 0.4));
    put(`claws${side}`, body, ACCENT, claws, { group: `claws${side}`, weight: 1.4 });
  }
  // The origin comes from the body but the axes from the root, so the hood doesn't tip over when
  // the body leans.
  const head = headFrame(
    stage,
    childFrame({ ...root, origin: placeIn(body, [0, 12, 1.4]) }, [0, 0, 0]),
    8 * (1 - down),
  );
  mass("hood", head, [ball(0, 0.6, -0.6, 6.2, 6.4, 6), rod([0, 4, -2], [sway, 7, -7], 3, 0.8)], {
    blend: 1.4,
    group: "hood",
    isCalm: true,
    hasNoOutline: false,
  });
  put("head", head, "ink", [ball(0, -0.6, 3.4, 4.2, 4.4, 3.4)], { group: "face" });
  // The eyes need a center of their own, moved forward into the dark face. From the hood's center,
  // a radius of 4 would leave them behind its front.
  return {
    head: childFrame(head, [0, -0.6, 3]),
    headRadius: 4,
    eyes: { apart: 0.44, up: 0.1, isShining: true },
    back: [],
  };
};

/** A glass ball surrounded by two rings. */
const paintOrb: DrawBody = (stage) => {
  const { mass, put, pose } = stage;
  const orb = driftOf(stage, 19, 7);
  const down = pose.collapse;
  mass("head", orb, [ball(0, 0, 0, 7.2)], { group: "glass", isCalm: true });
  // The angles are 90 degrees apart, so the rings cross. They also become part of the ids, which
  // must differ.
  for (const turn of [20, 110]) {
    // A stride from 0 to 1 turns the rings by 60 degrees. The collapse lowers their tilt from 64
    // to 24 degrees.
    const ring = childFrame(orb, [0, 0, 0], { y: turn + pose.stride * 60, z: 64 - down * 40 });
    put(`ring${turn}`, ring, "iron", [hoop(10, 0.85)], { group: `ring${turn}`, weight: 1.3, light: 0.15 });
  }
  return {
    head: orb,
    headRadius: 7,
    eyes: { apart: 0.4, up: 0.1 },
    back: [3, 0, -3].map((z) => placeIn(orb, [0, 7, z])),
  };
};

/** A dark star with an eye in it. */
const paintMote: DrawBody = (stage) => {
  const { mass, put, pose } = stage;
  const heart = driftOf(stage, 19, 5);
  const reach = 12.4 + Math.max(0, pose.spread) * 2.6 - pose.collapse * 5;
  const spin = pose.stride * 40 + pose.bob * 6;
  // Eight rays stand 45 degrees apart, and odd ones have 72% of the length: 12.4 and about 8.9 at
  // rest. They start 3 from the center, inside the ball, so no gap shows.
  const rays = Array.from({ length: 8 }, (_, index) => {
    const angle = ((index * 45 + spin) * Math.PI) / 180;
    const length = index % 2 ? reach * 0.72 : reach;
    return rod(
      [Math.sin(angle) * 3, Math.cos(angle) * 3, 0],
      [Math.sin(angle) * length, Math.cos(angle) * length, 0],
      2.4,
      0.4,
    );
  });
  // The star looks the same from every side.
  put("rays", { ...WORLD, origin: heart.origin }, ACCENT, rays, { group: "rays", light: -0.2 });
  mass("head", heart, [ball(0, 0, 0, 6.4)], { group: "heart", hasNoOutline: false, light: -0.1 });
  return { head: heart, headRadius: 6.2, eyes: { apart: 0.4, up: 0 }, back: [] };
};

/** An electric ball with arcs. */
const paintSpark: DrawBody = (stage) => {
  const { put, pose } = stage;
  const heart = driftOf(stage, 18, 4);
  // The arcs flip between two mirrored shapes as the rounded number changes between even and odd.
  // A stride of 0.5 without a bob gives 3, so jump is 1.
  const jump = Math.round(pose.stride * 6 + pose.bob) % 2 ? 1 : -1;
  for (let index = 0; index < 4; index++) {
    const angle = Math.PI / 4 + (index / 4) * Math.PI * 2;
    const at = (radius: number, bend: number): Vector => [
      Math.sin(angle + bend * jump) * radius,
      Math.cos(angle + bend * jump) * radius,
      0,
    ];
    const reach = (15 + Math.max(0, pose.spread) * 2) * (1 - pose.collapse * 0.5);
    // The two middle points have nearly the same radius, 9.3 and 9 at rest, but bend to opposite
    // sides. That makes the zigzag.
    const bolt = [at(4, 0), at(reach * 0.62, 0.34), at(reach * 0.6, -0.2), at(reach, 0)];
    // bolt[joint] is the point before to, because slice(1) drops the first. Widths run from 1.5
    // down to 0.6, and each segment starts as wide as the last one ended.
    const segments = bolt
      .slice(1)
      .map((to, joint) => rod(bolt[joint]!, to, 1.5 - joint * 0.3, 1.2 - joint * 0.3));
    // The arcs look the same from every side.
    put(`bolt${index}`, { ...WORLD, origin: heart.origin }, ACCENT, segments, {
      group: `bolt${index}`,
      weight: 1.3,
      light: 0.2,
    });
  }
  put("shell", heart, "own-body", [ball(0, 0, 0, 6)], { group: "shell" });
  const face = headFrame(stage, childFrame(heart, [0, 1, 3]), 16 * (1 - pose.collapse));
  put("head", face, ACCENT, [ball(0, 0, 0, 4.8, 4.6, 4)], { group: "heart", light: 0.2 });
  return { head: face, headRadius: 3.2, eyes: { apart: 0.72, up: 0.1 }, back: [] };
};

/** A floating blossom with trailing roots and eyes inside. */
const paintFlower: DrawBody = (stage) => {
  const { put, pose, windUp } = stage;
  const bloom = driftOf(stage, 20, 4);
  drawThreads(stage, bloom, 6, 3.4, { top: -3, thickness: 1.5, open: 1.3 });
  put("calyx", bloom, "own-body", [ball(0, 0, -3.4, 6.4, 6.4, 6), rod([0, 0, -7], [0, 3, -11], 2.4, 1)], {
    group: "calyx",
    blend: 1.4,
    light: -0.1,
  });
  const face = headFrame(stage, bloom, 12 * (1 - pose.collapse));
  // The wind-up closes the blossom to 0.64 of its width, while the petals' points move forward by
  // half their radius. The next frames open it again.
  const open = 1 + pose.spread * 0.1 - pose.collapse * 0.3 - windUp * 0.36;
  for (let petal = 0; petal < 7; petal++) {
    const angle = (petal / 7) * Math.PI * 2;
    const [x, y] = [Math.sin(angle), Math.cos(angle)];
    const at = (radius: number, z: number): Vector => [
      x * radius * open,
      y * radius * open,
      z + windUp * radius * 0.5,
    ];
    put(
      `petal${petal}`,
      face,
      "own-body",
      [rod(at(4, 0), at(8.6, 1.6), 2.6, 3.2), rod(at(8.6, 1.6), at(12.6, 0.6), 3, 0.8)],
      {
        group: `petal${petal}`,
        blend: 0.8,
        light: 0.1 + y * 0.2,
        // The limit scales with open, so the same outer part of each petal stays colored when the
        // blossom closes: from 9.6 at rest, from about 6.1 in the wind-up.
        paint: (px, py) => (Math.hypot(px, py) > 9.6 * open ? ACCENT : undefined),
      },
    );
  }
  // The throat has the id "head" because the shining eyes are stamped on it.
  put("head", face, "ink", [ball(0, 0, 2.4, 5.4, 5.2, 3)], { group: "throat" });
  const teeth = SIDES.map((side) => rod([side * 2.2, -4.8, 4.4], [side * 1.8, -2, 5.6], 1, 0.5));
  put("teeth", face, "bone", teeth, { group: "teeth", weight: 1.4, light: 0.3 });
  return {
    head: childFrame(face, [0, 0.6, 2]),
    headRadius: 4.4,
    eyes: { apart: 0.5, up: 0.2, isShining: true },
    back: [],
  };
};

/**
 * satisfies checks each painter's type but keeps the exact keys, so breed names can be taken from
 * them.
 */
export const FLOATERS = {
  jellyfish: paintJellyfish,
  wisp: paintWisp,
  shade: paintShade,
  orb: paintOrb,
  mote: paintMote,
  spark: paintSpark,
  flower: paintFlower,
} satisfies Record<string, DrawBody>;
