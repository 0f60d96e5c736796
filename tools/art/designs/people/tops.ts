/*
 * Defines how each kind of top is built on a figure. Most tops configure `jacket`, which makes a
 * tube for the chest, one for the hips and an optional belt, and add collars or shoulder pads as
 * further garments. Patterns such as shirt fronts, zips and plates are no parts of their own but
 * paint functions, which return a ramp for a position or undefined to keep the ramp of the part.
 * Sleeves are separate, since they follow the limbs instead of the torso.
 */
import type { RampName } from "../../drawing/palette";
import type { DressLimb, Garment } from "../../figures/figure";
import type { PartOptions } from "../../figures/render/part";
import { ball, cutWhere, rod, tube } from "../../figures/solid/solids";
import { childFrame, mix, WORLD } from "../../figures/solid/vectors";
import { dress } from "../../figures/wardrobe/clothes";

type Paint = NonNullable<PartOptions["paint"]>;

interface Jacket {
  /** How far the cloth reaches below the belt, and its width there. */
  readonly hem?: number;
  /**
   * The half width at the hem before it is scaled with the body.
   */
  readonly flare?: number;
  /** Colors by position, on the chest and below the belt. */
  readonly chest?: Paint;
  /**
   * Gets y measured from the hem, not from the belt.
   */
  readonly skirt?: Paint;
  /**
   * Without it, no belt is drawn and `buckle` has no effect.
   */
  readonly belt?: RampName;
  readonly buckle?: RampName;
  readonly ramp?: RampName;
  /**
   * Applies to chest and hem, but not to the belt.
   */
  readonly steps?: PartOptions["steps"];
  /** Whether the coat is open below the belt. */
  readonly isOpen?: boolean;
}

const METAL: PartOptions["steps"] = [-0.3, 0.2, 0.7, 0.93];

/** Creates clothing that covers chest and hips. */
const jacket =
  ({
    hem = -1.6,
    flare = 6.7,
    chest,
    skirt,
    belt,
    buckle = "gold",
    ramp = "own-top",
    steps,
    isOpen,
  }: Jacket): Garment =>
  ({ look, put, torso, pelvis, pose }) => {
    const { wide } = look;
    // Dividing x by `wide` lets the pattern stretch with the body: at a width of 1.2, a strip with
    // a half width of 1.9 reaches to 2.28.
    put(
      "torso",
      torso,
      ramp,
      [tube([-0.5, 12.4], [6.1 * wide, 4.6 * wide], [5.2 * wide, 3.9], { rounding: 2 })],
      { group: "torso", paint: chest && ((x, y, z) => chest(x / wide, y, z)), steps },
    );
    // Only cloth that hangs lower than -4 has folds, so a coat has them and a tunic, at exactly
    // -4, doesn't. Lift moves the hem along z, while the top stays at the belt.
    const cloth = tube([hem, 2.4], [flare * wide, flare * 0.86 * wide], [5.8 * wide, 4.7 * wide], {
      folds: hem < -4 ? 6 : 0,
      foldDepth: 0.5,
      z: -pose.lift * 0.8,
      topZ: 0,
    });
    // Cuts a wedge out of the front that widens downwards. Its half width is 0.6 at y = 2 and 3.42
    // at the coat's hem of -7.4.
    const opening = cutWhere((x, y, z) => Math.max(-z, Math.abs(x) - 0.6 - (2 - y) * 0.3));
    put("hem", pelvis, ramp, isOpen ? [cloth, opening] : [cloth], {
      group: "torso",
      steps,
      paint: (x, y, z) => {
        // The dark inside has to be tested first, or the pattern of the skirt would color it as
        // well: the front of an apron covers the same positions.
        if (y < hem + 0.5 && Math.hypot(x, z) < flare * 0.8) return "ink";
        // Relative to the hem, a border has the same height on any length: y < 1.6 ends at -0.4
        // for the jacket and at -1.4 for the armor.
        return skirt?.(x / wide, y - hem, z);
      },
    });
    if (!belt) return;
    // Slightly wider than the top of the cloth, 6.5 against 5.8, so that the belt lies outside it.
    put("belt", pelvis, belt, [tube([0.6, 3], [6.5 * wide, 5.1 * wide], [6.4 * wide, 5 * wide])], {
      group: "torso",
      // x isn't divided by `wide` here, so the buckle has the same size on all bodies.
      paint: (x, _y, z) => (Math.abs(x) < 1.6 && z > 0 ? buckle : undefined),
    });
  };

/**
 * A vertical strip in the middle of the front; z is positive there.
 */
const front =
  (halfWidth: number, ramp: RampName): Paint =>
  (x, _y, z) =>
    z > 0 && Math.abs(x) < halfWidth ? ramp : undefined;

/** A visible shirt between lapels, narrow at the belt and wide at the neck. */
const neckline =
  (ramp: RampName, tie?: RampName): Paint =>
  (x, y, z) => {
    // The half width grows by 0.5 per unit of height from a point at y = 4.4: 1 at 6.4 and 4 at
    // 12.4. Below that point it is negative, so nothing is painted.
    if (z <= 0 || Math.abs(x) > (y - 4.4) * 0.5) return undefined;
    return tie && Math.abs(x) < 0.9 ? tie : ramp;
  };

/**
 * `radius` changes only the width; height and depth are fixed.
 */
const collar =
  (ramp: RampName = "own-top", radius = 5.4): Garment =>
  ({ put, torso }) =>
    put("collar", childFrame(torso, [0, 12, 0], { x: 8 }), ramp, [ball(0, 0, 0, radius, 1.7, 5)], {
      group: "collar",
    });

const shoulders =
  (ramp: RampName, sides: readonly (1 | -1)[], size = 3.6): Garment =>
  ({ look, put, torso }) => {
    // The side is part of the name and the group, which keeps the two pads apart.
    for (const side of sides) {
      const place = ball(side * 6.5 * look.wide, 10.5, 0, size, size * 0.86, size * 1.04);
      put(`pad${side}`, torso, ramp, [place], { group: `pad${side}`, steps: METAL });
    }
  };

/** A sleeve, optionally with another material below the elbow. */
const sleeve =
  (upper: RampName, lower: RampName = upper, width?: number): DressLimb =>
  ({ id, start, joint, end }, put, look) => {
    // The sleeve ends at 72% of the forearm, which leaves the wrist free.
    const wrist = mix(joint, end, 0.72);
    const cuff = width ?? look.sleeveWidth;
    // One material can be blended into a single part across the elbow. `width` matters only in
    // this case.
    if (lower === upper) {
      put(id, WORLD, upper, [rod(start, joint, 2.7, 2.5), rod(joint, wrist, 2.4, cuff)], {
        blend: 1,
        group: id,
      });
      return;
    }
    // The upper part ends with 2.8 and the forearm starts with 2.2, so the edge of the short
    // sleeve stands out at the elbow.
    put(id, WORLD, upper, [rod(start, joint, 2.8, 2.8)], { group: id });
    put(`${id}-fore`, WORLD, lower, [rod(joint, wrist, 2.2, 2.1)], { group: id });
  };

/** All parts of one kind of top. */
export interface Top {
  readonly clothes: readonly Garment[];
  readonly arm: DressLimb;
  /** Whether the top reaches the ankles. */
  readonly isLong?: boolean;
  /** The material around the neck. */
  readonly neck?: RampName;
  /** Whether the top and the trousers are one piece. */
  readonly isSuit?: boolean;
}

const OWN_SLEEVE = sleeve("own-top");

/**
 * Cuts the lower edge into five points. The cut reaches up to y = -0.6 where the cosine is 1, as
 * in the middle of the front, and to -3.4 where it is -1.
 */
const ragged = cutWhere((x, y, z) => y + 3.4 - (Math.cos(Math.atan2(x, z) * 5) + 1) * 1.4);

export const TOPS: Readonly<Record<string, Top>> = {
  shirt: {
    clothes: [jacket({ hem: -0.6, flare: 6.3, belt: "leather", chest: neckline("own-body") })],
    arm: OWN_SLEEVE,
  },
  tunic: {
    neck: "cream",
    clothes: [
      jacket({ hem: -4, flare: 7.6, belt: "leather", skirt: (_x, y) => (y < 1.9 ? "gold" : undefined) }),
      collar("gold", 5),
    ],
    arm: sleeve("cream"),
  },
  vest: {
    neck: "cream",
    clothes: [jacket({ hem: -1, belt: "leather", chest: front(1.9, "cream") })],
    arm: sleeve("cream"),
  },
  coat: {
    neck: "cream",
    clothes: [
      jacket({ hem: -7.4, flare: 8.8, isOpen: true, belt: "leather", chest: neckline("cream") }),
      collar(),
    ],
    arm: OWN_SLEEVE,
  },
  robe: {
    neck: "own-top",
    clothes: [dress({ trim: "gold", collar: "gold", flare: 8.4 })],
    arm: sleeve("own-top", "own-top", 3.6),
    isLong: true,
  },
  apron: {
    neck: "cream",
    clothes: [
      jacket({
        ramp: "cream",
        hem: -4.6,
        flare: 7.4,
        belt: "own-top",
        buckle: "own-top",
        // The bib ends at y = 9, so the cream ramp shows above and beside it. The strip on the
        // skirt continues it below the belt.
        chest: (x, y, z) => (z > 0 && Math.abs(x) < 4.2 && y < 9 ? "own-top" : undefined),
        skirt: front(5.4, "own-top"),
      }),
    ],
    arm: sleeve("cream", "own-body"),
  },
  jacket: {
    neck: "cream",
    clothes: [
      jacket({
        hem: -2,
        flare: 6.9,
        chest: front(0.7, "ink"),
        skirt: (_x, y) => (y < 1.6 ? "leather" : undefined),
      }),
      collar("leather"),
    ],
    arm: OWN_SLEEVE,
  },
  armor: {
    neck: "navy",
    clothes: [
      jacket({
        hem: -3,
        flare: 7.2,
        steps: METAL,
        belt: "leather",
        chest: (x, y, z) => (z > 0 && Math.abs(x) < 0.6 && y < 10 ? "steel" : undefined),
        skirt: (_x, y) => (y < 1.6 ? "gold" : undefined),
      }),
      shoulders("own-top", [1, -1]),
    ],
    arm: sleeve("navy", "own-top"),
  },
  jumpsuit: {
    neck: "own-top",
    clothes: [
      jacket({ hem: -0.8, flare: 6.3, belt: "ink", buckle: "steel", chest: front(0.6, "steel") }),
      collar(),
    ],
    arm: OWN_SLEEVE,
    isSuit: true,
  },
  hardsuit: {
    neck: "iron",
    clothes: [
      jacket({
        hem: -2.4,
        flare: 7.2,
        steps: METAL,
        belt: "ink",
        buckle: "cyan",
        chest: (x, y, z) => {
          // A panel on the front. The dark ring below it has no condition on z and therefore runs
          // around the body.
          if (z > 0 && Math.abs(x) < 2.6 && y > 5.4 && y < 8.4) return "cyan";
          return Math.abs(y - 4) < 0.6 ? "ink" : undefined;
        },
      }),
      shoulders("own-top", [1, -1], 3.9),
      collar("iron", 6.4),
    ],
    arm: sleeve("own-top", "own-top", 3.1),
    isSuit: true,
  },
  labcoat: {
    neck: "teal",
    clothes: [jacket({ hem: -6.6, flare: 8.8, isOpen: true, chest: neckline("teal") })],
    arm: OWN_SLEEVE,
  },
  hoodie: {
    neck: "own-top",
    clothes: [
      jacket({
        hem: -1.4,
        flare: 6.8,
        // Taking the absolute value twice gives two cords, from 1.1 to 2.1 on both sides of the
        // middle.
        chest: (x, y, z) => (z > 0 && Math.abs(Math.abs(x) - 1.6) < 0.5 && y > 7.4 ? "cream" : undefined),
      }),
      ({ put, torso }) =>
        put("hood", childFrame(torso, [0, 12, -1.4], { x: 14 }), "own-top", [ball(0, 0, -1.6, 7, 2.8, 6)], {
          group: "hood",
        }),
    ],
    arm: OWN_SLEEVE,
  },
  tee: {
    neck: "own-top",
    clothes: [jacket({ hem: -1, flare: 6.5 })],
    arm: sleeve("own-top", "own-body"),
  },
  blazer: {
    neck: "cream",
    clothes: [jacket({ hem: -2.6, flare: 6.9, chest: neckline("cream", "scarlet") })],
    arm: OWN_SLEEVE,
  },
  wraps: {
    neck: "own-top",
    clothes: [
      jacket({
        hem: -0.6,
        flare: 6.2,
        belt: "bark",
        buckle: "bark",
        // Slanted bands that repeat every 3.6 units. Adding 20 keeps the sum positive, because the
        // remainder of a negative number would be negative. At x = 0 and y = 0 the remainder is 2,
        // which is 0.2 from the middle of a band and thus bark; at y = 2 it is 0.4 and the cloth
        // shows.
        chest: (x, y) => (Math.abs(((x * 0.6 + y + 20) % 3.6) - 1.8) < 0.55 ? "bark" : undefined),
      }),
      ({ put, pelvis, look }) =>
        put("rags", pelvis, "own-top", [tube([-4.4, 1], [7.2 * look.wide, 6], [6, 5]), ragged], {
          group: "torso",
        }),
    ],
    arm: sleeve("own-top", "own-body"),
  },
  plating: {
    neck: "bark",
    clothes: [
      jacket({
        hem: -2.6,
        flare: 6.9,
        steps: METAL,
        belt: "leather",
        buckle: "iron",
        chest: (x, y, z) => {
          // A plate on one half of the chest; the shoulder pad is on the opposite side. It is
          // tested before the seam and covers the part of it beyond x = 0.4.
          if (z > 0 && x > 0.4 && y > 3.4 && y < 9.6) return "rust";
          return Math.abs(x - 0.4) < 0.5 && z > 0 ? "ink" : undefined;
        },
      }),
      shoulders("rust", [-1], 4),
    ],
    arm: sleeve("bark", "leather"),
  },
};
