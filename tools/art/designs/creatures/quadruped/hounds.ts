/*
 * Turns a table of proportions into functions that draw dog-like animals. A painter adapts its
 * breed to the viewing direction, lets `poseQuadruped` place body, head and legs, and adds the
 * parts through the functions of the stage. Trunk, mane and head parts are given in the
 * coordinates of the body or head frame, while legs, tail and neck are converted to world
 * coordinates first. The painter finally returns the anatomy that locates eyes and back, measured
 * with the same adapted breed.
 */
import { ball, rod } from "../../../figures/solid/solids";
import { add, directionIn, placeIn, type Vector, WORLD } from "../../../figures/solid/vectors";
import { ACCENT, type DrawBody, SIDES, type Stage } from "../stage";
import { type Build, foreshortened, type Gait, poseQuadruped } from "./gait";

interface Hound extends Build {
  /** Thickness of chest, waist and legs. */
  readonly breast: number;
  readonly waist: number;
  /**
   * Base thickness that `drawLegs` scales: a value of 1.7 gives 2.55 at the hip, 1.7 at the joint
   * and about 1.45 at the paw.
   */
  readonly leg: number;
  readonly skull: number;
  /**
   * Length added in front of the skull. Nose, throat and jaw are measured from the resulting tip,
   * so they follow when it changes.
   */
  readonly muzzle: number;
  readonly ears: keyof typeof EARS;
  readonly tail: keyof typeof TAILS;
  /** Height of the long hair along the neck and back. */
  readonly mane?: number;
  readonly hasCollar?: boolean;
  /** Whether muzzle, chest and paws have the second color. */
  readonly isMarked?: boolean;
}

/** Root, tip and width of an ear, relative to the skull. */
const EARS = {
  pricked: [[0.5, 0.6, -0.1], [0.72, 1.62, -0.25], 0.42],
  large: [[0.62, 0.5, -0.2], [1.25, 1.7, -0.4], 0.5],
  floppy: [[0.72, 0.62, -0.1], [1.2, -0.35, 0.1], 0.44],
  cropped: [[0.6, 0.6, -0.2], [0.85, 1.12, -0.3], 0.36],
  none: undefined,
} as const satisfies Record<string, readonly [Vector, Vector, number] | undefined>;

/** Points along the tail, relative to the end of the body, with the thickness at each point. */
const TAILS = {
  brush: [
    [0, 1, -1, 1.6],
    [0, 0.4, -5, 2.7],
    [0, -2.6, -8.6, 1],
  ],
  curled: [
    [0, 1.6, -1, 1.5],
    [0, 6, -3.4, 1.8],
    [0.6, 8.4, 0.2, 1.3],
  ],
  whip: [
    [0, 1, -1, 1.2],
    [0, 0, -5.4, 0.9],
    [0, 3.4, -9, 0.6],
  ],
  hanging: [
    [0, 1, -0.6, 1.3],
    [0, -3, -3, 1.4],
    [0, -7, -2.6, 0.8],
  ],
  stub: [
    [0, 2, -0.6, 1.5],
    [0, 4, -2.4, 1.2],
  ],
} as const satisfies Record<string, readonly (readonly [number, number, number, number])[]>;

/**
 * `as const` keeps the literal names for the type of `HOUND_PAINTERS`, and `satisfies` still
 * checks the rows. A mane above 2 also lowers the hindquarters in `drawTrunk`, which applies to
 * warg and hyena but not to the wolf with 1.6.
 */
const HOUNDS = {
  /** A lean animal with long legs and a ruff. */
  wolf: {
    height: 11.4,
    length: 6.6,
    width: 3.4,
    neck: [5, 9.2],
    breast: 5,
    waist: 3.9,
    leg: 1.7,
    skull: 4.3,
    muzzle: 4.4,
    ears: "pricked",
    tail: "brush",
    mane: 1.6,
  },
  /** An animal with large shoulders and a bristling back. */
  warg: {
    height: 11.6,
    length: 6,
    width: 4.4,
    neck: [2.6, 8.2],
    breast: 6.2,
    waist: 4,
    leg: 2.2,
    skull: 4.7,
    muzzle: 4.2,
    ears: "cropped",
    tail: "hanging",
    mane: 3.4,
  },
  mongrel: {
    height: 9,
    length: 5.2,
    width: 3.2,
    neck: [5.6, 7.4],
    breast: 4.3,
    waist: 3.8,
    leg: 1.5,
    skull: 4.4,
    muzzle: 3.2,
    ears: "floppy",
    tail: "curled",
  },
  /** A broad animal with a heavy head. */
  mastiff: {
    height: 10.4,
    length: 5.6,
    width: 4.8,
    neck: [5.8, 7.8],
    breast: 6.2,
    waist: 4.9,
    leg: 2.3,
    skull: 5,
    muzzle: 4,
    ears: "floppy",
    tail: "stub",
    hasCollar: true,
    isMarked: true,
  },
  /** An animal with a sloping back and large ears. */
  hyena: {
    height: 12.4,
    length: 6.2,
    width: 3.2,
    neck: [6, 9.4],
    breast: 4.4,
    waist: 3,
    leg: 1.5,
    skull: 4.2,
    muzzle: 3.4,
    ears: "large",
    tail: "whip",
    mane: 3.6,
  },
  /** A hairless animal without ears, with a long tail. */
  specimen: {
    height: 10,
    length: 5.8,
    width: 3.4,
    neck: [5.4, 8],
    breast: 4.6,
    waist: 2.9,
    leg: 1.4,
    skull: 4.8,
    muzzle: 2.6,
    ears: "none",
    tail: "whip",
  },
} as const satisfies Record<string, Hound>;

function drawTrunk(
  { mass }: Stage,
  { body }: Gait,
  { breast, waist, length, mane = 0, isMarked }: Hound,
): void {
  // Chest and waist must overlap to form one trunk. With a length of 6.6, the chest reaches from
  // about -2.3 to 9.6 and the waist from -9.2 to 1.
  const trunk = [
    ball(0, 0.4, length * 0.55, breast, breast * 1.05, length * 0.75 + 1),
    ball(0, mane > 2 ? -1 : 0, -length * 0.62, waist, waist * 1.04, length * 0.62 + 1),
  ];
  mass("body", body, trunk, {
    blend: 4,
    group: "body",
    isCalm: true,
    isPale: (_x, y, z) => y < -breast * 0.3 && z > -length * 0.9,
    paint: (x, y, z) => (isMarked && z > length && y < 1 && Math.abs(x) > 1.6 ? ACCENT : undefined),
  });
  if (!mane) return;
  // Five tufts from the chest to the hindquarters, lower and thinner toward the tail. They start 1
  // below the given height so that their roots are sunk into the trunk, and lean back by 2.4.
  const hair = [1, 0.55, 0.1, -0.35, -0.8].map((share, index): ReturnType<typeof rod> => {
    const height = breast * (1 - index * 0.06);
    const z = share * length + 1;
    return rod([0, height - 1, z], [0, height + mane * (1 - index * 0.16), z - 2.4], 2.1 - index * 0.2, 0.5);
  });
  mass("mane", body, hair, { group: "mane", light: -0.2 });
}

function drawHead(
  { mass, put, pose }: Stage,
  { head }: Gait,
  { skull: r, muzzle, ears, isMarked }: Hound,
): void {
  // The mouth opens earlier than the leap in `poseQuadruped`, which needs a reach above 6. At a
  // reach of 4, the animal snaps while standing.
  const isSnapping = pose.reach > 2;
  const tip: Vector = [0, -r * 0.34, r * 0.55 + muzzle];
  mass(
    "head",
    head,
    [ball(0, 0, 0, r, r * 0.92, r * 0.95), rod([0, -r * 0.28, r * 0.5], tip, r * 0.5, r * 0.4)],
    {
      blend: 1.4,
      group: "head",
      isCalm: true,
      isPale: (x, y, z) => y < -r * 0.3 && z > -r * 0.2 && Math.abs(x) < r * 0.8,
      paint: (_x, y, z) => (isMarked && y < -r * 0.12 && z > r * 0.4 ? ACCENT : undefined),
    },
  );
  put("nose", head, "ink", [ball(0, tip[1] + r * 0.24, tip[2] + r * 0.26, r * 0.26)], { group: "head" });
  if (isSnapping) {
    // Fills the gap between muzzle and jaw. Near the front, the muzzle ends at -0.74 r and the jaw
    // begins at about -1.04 r, with the throat centered between them.
    put("throat", head, "scarlet", [rod([0, -r * 0.7, r * 0.4], [0, -r * 0.9, tip[2] - 0.6], r * 0.34)], {
      group: "jaw",
    });
    mass("jaw", head, [rod([0, -r * 0.85, r * 0.2], [0, -r * 1.3, tip[2] - 0.8], r * 0.36, r * 0.26)], {
      group: "jaw",
    });
  }
  const shape = EARS[ears];
  // Ears come last because this return skips everything below it for breeds whose entry is
  // undefined.
  if (!shape) return;
  const [root, end, width] = shape;
  for (const side of SIDES) {
    // Scales a point of the table by the skull and mirrors it for the second ear. With a skull of
    // 4.3, the tip of a pricked ear lies 3.1 to the side and 7 up.
    const at = ([x, y, z]: Vector): Vector => [side * x * r, y * r, z * r];
    mass(`ear${side}`, head, [rod(at(root), at(end), width * r, 0.4)], { group: `ear${side}`, light: -0.1 });
  }
}

function drawLegs({ limb }: Stage, { legs }: Gait, { leg, isMarked }: Hound, root: Stage["root"]): void {
  for (const { id, hip, joint, paw } of legs) {
    // Both rods have the same thickness at the joint, so the leg has no step there.
    limb(id, [rod(hip, joint, leg * 1.5, leg), rod(joint, paw, leg, leg * 0.85)], { group: id, blend: 1 });
    // The direction comes from the ground frame instead of the body, so the paws don't tilt when
    // the body pitches in a leap or crouch.
    const toes = add(paw, directionIn(root, [0, -0.2, 1]));
    limb(`${id}-paw`, [ball(...toes, leg * 1.05, leg * 0.8, leg * 1.4)], {
      group: id,
      light: 0.15,
      paint: () => (isMarked ? ACCENT : undefined),
    });
  }
}

const hound =
  (kind: Hound): DrawBody =>
  (stage) => {
    const facing = stage.root.z[2];
    // The even power treats front and back views alike: 1.14 when seen head-on or from behind,
    // about 1.035 at 45 degrees, and 1 from the side.
    const broad = 1 + facing ** 4 * 0.14;
    // `foreshortened` leaves chest and skull unchanged, so they are widened here. The pose and all
    // parts below must use this breed rather than `kind`, or the legs would not fit the shortened
    // trunk.
    const breed = { ...foreshortened(kind, stage), breast: kind.breast * broad, skull: kind.skull * broad };
    const { limb, put, pose, root } = stage;
    const gait = poseQuadruped(stage, breed);
    const { body, head } = gait;
    const { length, breast, waist, skull } = breed;
    drawLegs(stage, gait, breed, root);
    drawTrunk(stage, gait, breed);
    const wag = pose.stride * 1.6;
    // Multiplying the wag by the index keeps the root still and swings the tip furthest: a wag of
    // 0.8 moves three points by 0, 0.8 and 1.6. When the animal collapses, the heights in the
    // table shrink to 30 percent.
    const tail = TAILS[breed.tail].map(([x, y, z, width], index) => ({
      place: placeIn(body, [
        x + wag * index,
        y * (1 - pose.collapse * 0.7) + waist * 0.4,
        z - length - waist * 0.4,
      ]),
      width,
    }));
    // Connects neighboring points, so three points give two rods. Since `slice(1)` shifts the
    // list, `tail[index]` is the point before `to`. The tail gets lighter as the animal turns away
    // from the viewer.
    limb(
      "tail",
      tail.slice(1).map((to, index) => rod(tail[index]!.place, to.place, tail[index]!.width, to.width)),
      { group: "tail", blend: 1, light: Math.max(0, -facing) * 0.5 },
    );
    // The ends belong to different frames. Placing both in the world keeps the neck attached when
    // the head tilts independently of the body.
    const neck = rod(
      placeIn(body, [0, 1.4, length * 0.7]),
      placeIn(head, [0, -skull * 0.3, -skull * 0.4]),
      breast * 0.76,
      skull * 0.72,
    );
    stage.mass("neck", WORLD, [neck], { group: "body", light: -0.05 });
    if (breed.hasCollar) {
      const place = placeIn(head, [0, -skull * 0.72, -skull * 0.5]);
      put("collar", { ...head, origin: place }, "scarlet", [ball(0, 0, 0, skull * 0.98, 1.2, skull * 0.98)], {
        group: "collar",
      });
    }
    drawHead(stage, gait, breed);
    // The points of the back must run from neck to tail. The front one uses the height of the
    // chest, the others that of the waist.
    return {
      head,
      headRadius: skull,
      eyes: { apart: 0.55, up: 0.22 },
      back: [0.8, 0, -0.9].map((share) => placeIn(body, [0, share > 0 ? breast : waist, share * length])),
    };
  };

export const HOUND_PAINTERS = Object.fromEntries(
  Object.entries(HOUNDS).map(([name, breed]) => [name, hound(breed)]),
) as Record<keyof typeof HOUNDS, DrawBody>;
