/*
 * Holds the hairstyles and draws the one that a figure's look selects. A style is a list of draw
 * functions that run in order and put solids in the head frame. Most combine a cap of hair, open
 * at the face, with separate locks. Fixed solids are built once when the module loads and are
 * shared by all figures, while tails and braids are built on each call because they depend on the
 * pose. For a figure with a cap, `drawHair` swaps in a `put` that cuts off the upper hair.
 */
import type { RampName } from "../../drawing/palette";
import type { Figure } from "../figure";
import type { PartOptions } from "../render/part";
import { ball, cut, cutWhere, rod, type Solid } from "../solid/solids";

/** Shades all hair as one ball, so that the locks have even light. */
const MASS: PartOptions = {
  group: "head",
  round: { center: [0, -1, 0], share: 0.6 },
  steps: [-0.3, 0.2, 0.78, 0.94],
  blend: 0.8,
  isCalm: true,
};
/**
 * Same as `MASS`, but with a smaller share of the common ball.
 */
const LOCK: PartOptions = { ...MASS, round: { center: [0, -1, 0], share: 0.5 } };

/** The opening for the face reaches the temples, so that the face is also visible from the side. */
const cap = (width = 9.9, depth = 9.7): readonly Solid[] => [
  ball(0, 1.1, -0.9, width, 9.9, depth),
  cut(ball(0, -4.2, 8.2, 20, 9.8, 10.5)),
];

/**
 * A draw function takes what it needs from the figure it receives, including `put`. `drawHair`
 * relies on this to replace `put`.
 */
type Draw = (figure: Figure) => void;

/**
 * Solids that belong to one piece go into a single call. `each` below makes a separate call per
 * solid instead.
 */
const locks =
  (solids: readonly Solid[], options = LOCK): Draw =>
  ({ put, head, look }) =>
    put("hair", head, look.hair, solids, options);

/** Locks need a width of at least three pixels at their root, or they look like noise. */
const each = (...solids: readonly Solid[]): readonly Draw[] => solids.map((solid) => locks([solid]));

/**
 * Both rods meet at the same point with radius 4, so the tail bends without a gap. At lift 1 the
 * tip rises from y = -8 to -3 and moves back from z = -14 to -18.
 */
const PONYTAIL: Draw = ({ put, head, look, pose }) => {
  const { lift, sway } = pose;
  put(
    "hair",
    head,
    look.hair,
    [
      rod([0, 6, -8], [sway, 4 - lift, -13.5], 2.6, 4),
      rod([sway, 4 - lift, -13.5], [sway * 2, -8 + lift * 5, -14 - lift * 4], 4, 0.8),
    ],
    { ...LOCK, blend: 1.5, group: "tail" },
  );
  put("hair-tie", head, "gold", [ball(0, 5.6, -9.6, 2.6, 2.6, 1.6)], { group: "head" });
};

const LONG_BACK: Draw = ({ put, head, look, pose }) => {
  // Darkens two strands at the back, each 1.1 wide. They slant slightly with height: at y = -10
  // their centers are at x = 3.3 and -2.1. The limit on y drops toward the sides, so the strands
  // start lower there.
  const strands = (x: number, y: number, z: number) =>
    z < -3 && y < 1 - Math.abs(x) * 0.3 && Math.abs(Math.abs(x + y * 0.06) - 2.7) < 0.55 ? -0.75 : 0;
  // Lift pushes the tips back, while the roots of the locks stay in place on the head.
  const tip = -7.4 - pose.lift * 2;
  put(
    "hair",
    head,
    look.hair,
    [
      rod([0, 0, -5], [0, -11.5, -7.8 - pose.lift * 1.5], 7, 5),
      rod([4, -6, -6], [5.4 + pose.sway, -14, tip], 4, 1),
      rod([-4, -6, -6], [-5.4 + pose.sway, -14, tip], 4, 1),
    ],
    { ...MASS, round: undefined, blend: 2.5, isCalm: false, grain: strands },
  );
};

/** Dark partings at the back that run from the nape up to a knot. */
const combedUp = (x: number, y: number, z: number): number => {
  // Lines with a constant value converge toward y = 11, the height of the knot. The partings at
  // 0.32 are about 5.1 from the middle at y = -5 and 1.6 at y = 6. The minimum of 2 avoids a
  // division by zero or a change of sign near and above y = 11.
  const along = x / Math.max(2, 11 - y);
  return z < -2 && y < 7 && Math.abs(Math.abs(along) - 0.32) < 0.05 ? -0.9 : 0;
};

/**
 * The order in a list is the drawing order. Options after `...MASS` or `...LOCK` override the
 * shared ones, and `round: undefined` takes a bun or braid out of the shading as one ball.
 */
const STYLES = {
  none: [],
  /** Hair below a hat: only the sides and nape, so that nothing pokes through the crown. */
  underHat: [locks([...cap(9.6, 9.2), cutWhere((_x, y) => 4.5 - y)], MASS)],
  short: [
    locks(
      [
        ...cap(9.5, 9.2),
        rod([8.4, 2, -1.4], [8.6, -3, -0.6], 1.6, 0.9),
        rod([-8.4, 2, -1.4], [-8.6, -3, -0.6], 1.6, 0.9),
      ],
      MASS,
    ),
    ...each(
      rod([5, 8, 3], [-4.4, 6, 7.4], 3, 1.4),
      rod([4, 8, 3], [8, 4, 4.4], 2.8, 0.9),
      rod([3, 8, 1], [-3, 12, 2], 3, 0.7),
    ),
  ],
  tousled: [
    locks(
      [
        ...cap(),
        rod([8.4, 2, -1.6], [9, -4.4, -0.2], 2.2, 0.8),
        rod([-8.4, 2, -1.6], [-9, -4.4, -0.2], 2.2, 0.8),
      ],
      MASS,
    ),
    ...each(
      rod([5, 2, -6], [8.4, -7, -6.6], 4.2, 0.8),
      rod([-5, 2, -6], [-8.4, -7, -6.6], 4.2, 0.8),
      rod([0, 1, -7], [0.6, -8.6, -9.4], 4.8, 0.8),
      rod([7.2, 4, -3], [13, -2, -5.4], 3.8, 0.4),
      rod([-7.2, 4, -3], [-13, -2, -5.4], 3.8, 0.4),
      rod([3, 5, -6], [4, 1, -13.6], 4.4, 0.5),
      rod([-3, 7, -6], [-4.6, 5.4, -13], 4.2, 0.5),
      rod([3.4, 8, 3], [8.2, 2.6, 4.4], 3.3, 0.7),
      rod([-3.4, 8, 3], [-8.2, 2.4, 4.4], 3.3, 0.7),
      rod([3.6, 8.6, 3.4], [-2.4, 3.4, 9.2], 3.4, 0.7),
      rod([1, 6, -1], [6.4, 13.4, -3], 4, 0.4),
      rod([-1, 7, -2], [-4.8, 13, -5], 3.8, 0.4),
    ),
  ],
  /** Hair swept back from the forehead, with spikes behind. */
  swept: [
    locks(cap(9.7, 9.4), MASS),
    ...each(
      rod([0, -1, -7.4], [0.6, -8, -10], 4.6, 0.6),
      rod([6, 1, -6], [11.4, -3, -8], 4, 0.5),
      rod([-6, 1, -6], [-11, -3, -7], 4, 0.5),
      rod([0, 5, -6], [2.4, 5.4, -14], 4.8, 0.5),
      rod([6, 6, 0], [13, 8, -4], 4, 0.5),
      rod([-6, 7, 1], [-7.4, 12.4, -5.6], 3.8, 0.5),
      rod([0, 8, 2], [7.4, 14, -3], 4.2, 0.5),
      rod([-3, 8, 3], [0.6, 15, -2], 3.8, 0.5),
      rod([5, 8.4, 4], [-1.6, 4.6, 9], 3, 0.7),
      rod([1, 8.4, 4], [-7.8, 3.6, 6.6], 3, 0.7),
      rod([4, 8.4, 3.6], [8.4, 3.4, 5], 2.8, 0.7),
    ),
  ],
  long: [
    locks(cap(9.8), MASS),
    LONG_BACK,
    ...[1, -1].map((side) =>
      locks([
        rod([side * 1.2, 8.8, 3.6], [side * 8.4, 3.4, 1.4], 3.2, 1.8),
        rod([side * 8.2, 3, 1], [side * 8.8, -9, 0.4], 2.2, 1),
      ]),
    ),
  ],
  /** Hair combed back from a high forehead. */
  mane: [
    locks([ball(0, 1.1, -1.4, 9.9, 9.9, 9.4), cut(ball(0, -3, 9.4, 20, 12.4, 10.5))], MASS),
    LONG_BACK,
    ...[1, -1].map((side) => locks([rod([side * 8.4, 4, -1.4], [side * 8.8, -8, -1], 2, 1.2)])),
  ],
  bun: [
    locks(cap(9.7, 9.2), { ...MASS, grain: combedUp }),
    locks([ball(1, 11.6, -5.4, 5, 4.6, 4.8)], { ...LOCK, round: undefined, group: "bun" }),
    ...each(rod([-3, 8.4, 4], [5, 4, 8.2], 3, 1), rod([-3, 8.2, 4], [-7.8, 2.4, 6], 3, 0.8)),
  ],
  ponytail: [
    locks(cap(9.7, 9.3), MASS),
    PONYTAIL,
    ...each(
      rod([3, 8.6, 4], [-5.6, 4.6, 8], 3.2, 0.8),
      rod([3, 8.4, 4], [8, 2.4, 5.6], 3.2, 0.8),
      rod([8.2, 3, -1.6], [9, -5, -0.6], 1.9, 0.7),
      rod([-8.2, 3, -1.6], [-9, -5, -0.6], 1.9, 0.7),
    ),
  ],
  napeBun: [
    locks([...cap(9.6, 9.2), cutWhere((_x, y) => 4.5 - y)], MASS),
    ...each(ball(0, -4, -9.4, 4.2, 3.8, 3.8)),
  ],
  braids: [
    locks(cap(9.8), MASS),
    ({ put, head, look, pose }: Figure) => {
      for (const side of [1, -1]) {
        // Each bead is smaller than the one above, from 2.5 down to 1.75. The steps of 3.1 stay
        // below the sum of neighboring radii, so the beads overlap into a braid. Lift is
        // multiplied by the bead number: the first bead stays at the head and the last moves back
        // most.
        const beads = [0, 1, 2, 3].map((bead) =>
          ball(side * (8.6 + bead * 0.3), -5 - bead * 3.1, -4.4 - pose.lift * bead * 0.8, 2.5 - bead * 0.25),
        );
        put("hair", head, look.hair, beads, { ...LOCK, round: undefined, group: `braid${side}` });
      }
    },
    ...[1, -1].map((side) => locks([rod([side * 1, 8.8, 3.6], [side * 8.4, 3, 0.4], 3.4, 1.6)])),
  ],
  curls: [
    locks(cap(9.4, 9.1), MASS),
    locks(
      [-1, 0, 1].flatMap((column) => [
        ball(column * 5.4, 8.2 - Math.abs(column) * 1.8, 4.4, 3.4),
        ball(column * 5.8, 8.6 - Math.abs(column) * 1.4, -2.4, 3.8),
      ]),
    ),
    locks([ball(8.4, 2, -2.4, 2.8, 3.4, 4), ball(-8.4, 2, -2.4, 2.8, 3.4, 4), ball(0, 1, -8, 7, 6, 3)]),
  ],
  cropped: [locks(cap(9.1, 8.8), { ...MASS, light: -0.1 })],
  /** Straight hair, cut off at the chin. */
  bob: [
    locks(cap(9.9, 9.4), MASS),
    locks([ball(0, -2.4, -4.4, 9.9, 7.4, 6.4), cutWhere((_x, y) => y + 7.4)], { ...MASS, group: "bob" }),
    ...[1, -1].map((side) => locks([rod([side * 8.6, 2, 0.4], [side * 8.8, -5.6, 1.4], 2.6, 2.2)], MASS)),
    ...each(rod([4.6, 8, 4.6], [-5.4, 4.6, 7.6], 3, 1.6)),
  ],
  /** One long braid down the back. */
  braid: [
    locks(cap(9.7, 9.3), MASS),
    ({ put, head, look, pose }: Figure) => {
      // Sway and lift also grow with the bead number, so the braid swings from a fixed root. The
      // last bead is at y = -13.6 with radius 2.1.
      const beads = [0, 1, 2, 3].map((bead) =>
        ball(pose.sway * bead * 0.4, -3.4 - bead * 3.4, -9.4 - pose.lift * bead * 1.2, 3 - bead * 0.3),
      );
      put("hair", head, look.hair, beads, { ...LOCK, round: undefined, group: "braid" });
    },
    ...each(rod([2, 8.8, 4], [8, 3, 4.4], 3, 1.2), rod([1, 8.8, 4], [-7.6, 3.4, 5], 3, 1.2)),
  ],
  topknot: [
    locks(cap(9.3, 9), { ...MASS, grain: combedUp }),
    locks([ball(0, 11, -3, 3.4, 3, 3.4)], { ...LOCK, round: undefined, group: "bun" }),
  ],
  /** A crest on a shaved head. It gets wider toward its tips, so that it is also visible from the front. */
  mohawk: [
    locks(
      [
        ball(0, 0.6, -1.4, 2.4, 12, 11.4),
        cut(ball(0, -5, 9, 20, 10, 9)),
        cutWhere((_x, y) => y + 3),
        rod([0, 6, 2.4], [0, 12.6, 3.4], 3, 1.2),
        ...[1, -1].flatMap((side) => [
          rod([side, 6, 2], [side * 4.4, 12.4, 1], 2.8, 1.1),
          rod([side, 6, 1], [side * 8, 10.8, -0.6], 2.6, 0.8),
        ]),
        rod([0, 4, -8], [0, 6.6, -14.4], 3, 0.8),
      ],
      { ...LOCK, group: "crest", light: 0.1 },
    ),
  ],
  /** A wreath of hair round a bare crown. */
  balding: [
    locks(
      [ball(0, -0.4, -1, 9.7, 7, 9.4), cut(ball(0, -4.2, 8.2, 20, 12, 10.5)), cutWhere((_x, y) => 3.4 - y)],
      MASS,
    ),
  ],
} as const satisfies Record<string, readonly Draw[]>;

/**
 * `satisfies` checks the styles but keeps their exact keys, so this union grows by itself when a
 * style is added.
 */
export type HairStyle = keyof typeof STYLES;

/**
 * Keeps only hair below y = 4.5 in the head frame, the same height as in `underHat`.
 */
const BELOW_CAP = cutWhere((_x, y) => 4.5 - y);

/**
 * Draws the hair for `figure.look.hairStyle`. With `none` the list is empty and nothing is put.
 */
export function drawHair(figure: Figure): void {
  // Adds the cut to the solids of every call, so styles need no version for caps. Parts that lie
  // wholly above the limit disappear: the ball of `bun` starts at y = 7 and that of `topknot` at
  // 8.
  const put: Figure["put"] = (id, frame, ramp, solids, options) =>
    figure.put(id, frame, ramp, [...solids, BELOW_CAP], options);
  // The figure is copied with the new `put`, so garments that use the original figure are not cut.
  for (const draw of STYLES[figure.look.hairStyle]) draw(figure.look.wearsCap ? { ...figure, put } : figure);
}

/** A band over the crown of the head. */
export const hairBand =
  (ramp: RampName) =>
  ({ put, head }: Figure): void =>
    put("band", head, ramp, [ball(0, 2.4, -0.6, 10.6, 10, 3)], { group: "head" });
