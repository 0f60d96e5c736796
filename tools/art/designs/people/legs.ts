/*
 * Dresses the lower body of a figure. `dressLeg` looks up the names of trousers and shoes in two
 * tables, then returns a function that puts the parts of one limb: thigh and shin in world space,
 * boot and cuff in the frame of the limb's tip. `SKIRTS` holds garments that hang from the pelvis
 * and follow the pose instead. Names missing in the tables lead to plain trousers or bare feet,
 * not to an error.
 */
import type { RampName } from "../../drawing/palette";
import { boot } from "../../figures/boot";
import type { DressLimb, Garment, Limb, PutPart } from "../../figures/figure";
import { ball, rod, tube } from "../../figures/solid/solids";
import { mix, WORLD } from "../../figures/solid/vectors";

/** Clothing for a leg: one piece, or different ones above and below the knee. */
interface Trousers {
  readonly thigh: RampName;
  /**
   * Without it, `dressLeg` draws thigh and shin as one blended part in the thigh's ramp.
   */
  readonly shin?: RampName;
  /** Knee caps, cuffs and other bulges. */
  readonly extra?: (limb: Limb, put: PutPart) => void;
}

const OWN: Trousers = { thigh: "own-bottom" };

const TROUSERS: Readonly<Record<string, Trousers>> = {
  breeches: {
    thigh: "own-bottom",
    shin: "cream",
    extra: ({ id, joint }, put) =>
      put(`${id}-band`, WORLD, "own-bottom", [ball(...joint, 3.2, 1.7, 3.2)], { group: id }),
  },
  shorts: { thigh: "own-bottom", shin: "own-body" },
  skirt: { thigh: "own-body" },
  greaves: {
    thigh: "own-bottom",
    shin: "own-bottom",
    extra: ({ id, joint }, put) =>
      put(`${id}-cap`, WORLD, "own-bottom", [ball(joint[0], joint[1], joint[2] + 0.8, 3, 2.4, 2.8)], {
        group: `${id}-cap`,
        light: 0.2,
      }),
  },
  utility: {
    thigh: "own-bottom",
    extra: ({ id, side, start, joint }, put) => {
      // Near the knee, 70% of the way down the thigh; `side` mirrors the offset for the other leg.
      const [x, y, z] = mix(start, joint, 0.7);
      put(`${id}-pocket`, WORLD, "own-bottom", [ball(x + side * 1.6, y, z, 2.2, 2.4, 2.6)], {
        group: `${id}-pocket`,
        light: 0.25,
      });
    },
  },
  jeans: {
    thigh: "own-bottom",
    extra: ({ id, joint, end }, put) => {
      // At this point the shin has narrowed to about 2.4, so a flat ball with a radius of 3 stands
      // out as a cuff.
      const [x, y, z] = mix(joint, end, 0.55);
      put(`${id}-cuff`, WORLD, "own-bottom", [ball(x, y, z, 3, 1.3, 3)], { group: id, light: 0.6 });
    },
  },
  legwraps: { thigh: "own-bottom", shin: "straw" },
};

interface Shoe {
  readonly shaft: number;
  readonly width?: number;
  /** A folded edge at the top of the shaft. */
  readonly cuff?: RampName;
  /**
   * Positions are in the frame of the boot. Where it returns undefined, the shoe keeps its own
   * ramp.
   */
  readonly paint?: (x: number, y: number, z: number) => RampName | undefined;
}

const onSole =
  (ramp: RampName, height = -1) =>
  (_x: number, y: number): RampName | undefined =>
    y < height ? ramp : undefined;

const SHOES: Readonly<Record<string, Shoe>> = {
  boots: { shaft: 3.2, width: 1.06, paint: onSole("night") },
  /** Low, slim shoes with a bright sock above them. */
  shoes: { shaft: 0.4, width: 0.9, cuff: "cream" },
  sandals: {
    shaft: 0.6,
    width: 0.94,
    // Above the sole, skin shows except for a strap across the foot, where z is between 0.5 and
    // 2.3.
    paint: (_x, y, z) => (y > -0.9 && Math.abs(z - 1.4) > 0.9 ? "own-body" : undefined),
  },
  /** Boots up to the knee, with a broad turned-over edge. */
  tallboots: { shaft: 6, width: 1.04, cuff: "own-shoes" },
  magboots: { shaft: 4, width: 1.18, paint: (_x, y) => (y < -0.9 ? "cyan" : y > 2 ? "iron" : undefined) },
  sneakers: { shaft: 1, paint: onSole("cream", -0.8) },
};

/** A suit also covers the legs. Only pieces worn over the trousers remain visible. */
function inSuit({ thigh, shin, extra }: Trousers): Trousers {
  // The suit takes the place of the trousers and the trousers that of the shin piece: breeches
  // become own-top above the knee and own-bottom below it, without cream.
  return { thigh: "own-top", shin: shin && thigh, extra };
}

export function dressLeg(bottom: string, shoes: string, isSuit = false): DressLimb {
  const trousers = TROUSERS[bottom] ?? OWN;
  const { thigh, shin, extra } = isSuit ? inSuit(trousers) : trousers;
  const shoe = SHOES[shoes];
  return (limb, put, look) => {
    const { id, start, joint, end, tip } = limb;
    if (look.hasLegs) {
      const upper = rod(start, joint, 2.9, 2.6);
      const lower = rod(joint, end, 2.6, 2.2);
      if (shin) {
        // A part has one ramp, so two materials need two parts. They share the group of the limb.
        put(id, WORLD, thigh, [upper], { group: id });
        put(`${id}-shin`, WORLD, shin, [lower], { group: id });
      } else put(id, WORLD, thigh, [upper, lower], { group: id, blend: 1 });
      extra?.(limb, put);
    }
    // Unknown shoes mean a bare foot: a short shaft in the color of the skin.
    const { shaft, width = 1, cuff, paint } = shoe ?? { shaft: 0.9 };
    put(`${id}-boot`, tip, shoe ? "own-shoes" : "own-body", boot(shaft, width), {
      group: id,
      blend: 1.2,
      paint,
    });
    if (!cuff || !look.hasLegs) return;
    // The cuff sits just above the shaft and scales with the shoe. For "shoes" its center is at
    // 0.4 + 0.6 = 1 and its radius is 3.3 * 0.9 = 2.97.
    put(`${id}-cuff`, tip, cuff, [ball(0, shaft + 0.6, -0.3, 3.3 * width, 1.2, 3.3 * width)], {
      group: `${id}-cuff`,
      light: 0.35,
    });
  };
}

const skirt =
  (hem: number, flare: number): Garment =>
  ({ look, put, pelvis, pose }) => {
    const { wide } = look;
    // The folds shift with the distance between the feet, so that the cloth moves with the stride.
    // Sway and lift displace the hem, while `topX` and `topZ` hold the waist in place.
    const cloth = tube([hem, 2.6], [flare * wide, flare * 0.9 * wide], [5.4 * wide, 4.5 * wide], {
      folds: 7,
      foldDepth: 0.6,
      foldPhase: (pose.leftFoot[2] - pose.rightFoot[2]) * 0.24,
      x: pose.sway * 0.5,
      topX: 0,
      z: -pose.lift * 1.2,
      topZ: 0,
      rounding: 1.2,
    });
    put("skirt", pelvis, "own-bottom", [cloth], {
      group: "skirt",
      isCalm: true,
      // Darkens the inside at the hem: for the short skirt, points below -4.9 that are closer than
      // 5.76 to the axis.
      paint: (x, y, z) => (y < hem + 0.5 && Math.hypot(x, z) < flare * 0.8 ? "ink" : undefined),
    });
  };

/** Clothing that hangs from the waist instead of covering each leg. */
export const SKIRTS: Readonly<Record<string, Garment>> = {
  skirt: skirt(-5.4, 7.2),
  longskirt: skirt(-9, 7.8),
};
