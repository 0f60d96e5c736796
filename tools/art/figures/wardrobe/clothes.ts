/*
 * Draws everyday clothing, from tunics and dresses to cloaks, bags and bandages. Most garments
 * place solids in the torso or pelvis frame, so they follow the body, and many widths scale with
 * `look.wide`. Loose cloth keeps its upper edge in place while lift and sway from the pose move
 * the lower edge. Pieces that connect separate frames, such as the scarf tail and the sling, first
 * convert their points to world space and are then put in `WORLD`.
 */
import type { RampName } from "../../drawing/palette";
import type { Garment } from "../figure";
import { ball, cutWhere, rod, tube } from "../solid/solids";
import { add, childFrame, directionIn, placeIn, WORLD } from "../solid/vectors";

interface TunicOptions {
  /**
   * Height of the lower edge in the pelvis frame, so a lower number makes a longer tunic.
   */
  readonly hem?: number;
  /**
   * Half the width at the hem, before `look.wide` is applied. The depth is 0.86 of it.
   */
  readonly flare?: number;
  readonly trim?: RampName;
  readonly belt?: RampName;
  readonly buckle?: RampName;
  /** A vertical strip at the front, as wide as the opening of a vest. */
  readonly front?: RampName;
  /** A work apron with a bib. */
  readonly apron?: RampName;
}

/**
 * A belted tunic with a trimmed hem. Its underside is dark, because it is visible when the body lies on the ground.
 */
export const tunic =
  ({
    hem = -3.4,
    flare = 7.6,
    trim,
    belt = "leather",
    buckle = "gold",
    front,
    apron,
  }: TunicOptions = {}): Garment =>
  ({ look, put, torso, pelvis, pose }) => {
    const { wide } = look;
    const strip = apron ?? front;
    // An apron replaces the front strip and is also wider: 4.4 times `wide` to each side instead
    // of a fixed 1.7.
    const isStrip = (x: number, z: number) => z > 0 && Math.abs(x) < (apron ? 4.4 * wide : 1.7);
    put(
      "torso",
      torso,
      look.top,
      [tube([-0.5, 12.4], [6.1 * wide, 4.6 * wide], [5.2 * wide, 3.9], { rounding: 2 })],
      {
        group: "torso",
        // The bib stops at y = 8.6. Above it the strip is left out, even if `front` is set too.
        paint: (x, y, z) => (isStrip(x, z) && !(apron && y > 8.6) ? strip : undefined),
      },
    );
    const cloth = tube([hem, 2.4], [flare * wide, flare * 0.86 * wide], [5.6 * wide, 4.6 * wide], {
      folds: 6,
      foldDepth: 0.5,
      z: -pose.lift * 0.8,
      topZ: 0,
    });
    put("skirt", pelvis, look.skirt ?? look.top, [cloth], {
      group: "torso",
      paint: (x, y, z) => {
        // This must come before the trim, which would otherwise cover the underside as well. With
        // the defaults it takes points below y = -2.9 and within 6.08 of the axis, so the outer
        // rim stays free for the trim.
        if (y < hem + 0.5 && Math.hypot(x, z) < flare * 0.8) return pose.roll ? look.legs : "ink";
        if (trim && y < hem + 1.9) return trim;
        return isStrip(x, z) ? strip : undefined;
      },
    });
    put("belt", pelvis, belt, [tube([0.6, 3.2], [6.5 * wide, 5.1 * wide], [6.4 * wide, 5 * wide])], {
      group: "torso",
      paint: (x, _y, z) => (Math.abs(x) < 1.6 && z > 0 ? buckle : undefined),
    });
  };

interface DressOptions {
  readonly hem?: number;
  readonly flare?: number;
  readonly trim?: RampName;
  readonly apron?: RampName;
  readonly collar?: RampName;
  /** Two long bands that hang from the neck. */
  readonly stole?: RampName;
}

/** Dresses and robes: a top and a wide skirt with soft folds. */
export const dress =
  ({ hem = -9.2, flare = 8.6, trim, apron, collar, stole }: DressOptions = {}): Garment =>
  ({ look, put, torso, pelvis, pose }) => {
    const { wide } = look;
    // The distance between the feet drives the fold phase, so the folds shift as the legs swap
    // places.
    const kick = (pose.leftFoot[2] - pose.rightFoot[2]) * 0.24;
    // The legs push the cloth forward and back.
    const legs = [pose.leftFoot, pose.rightFoot].map(([x, , z]) =>
      rod([x, 0, 0], [x, hem + 3, z * look.stride * 0.9], 3, 4),
    );
    // Each band covers 1.8 to 4 units from the middle, on the front only.
    const isStole = (x: number, z: number) =>
      stole !== undefined && z > 0 && Math.abs(Math.abs(x) - 2.9) < 1.1;
    const chest = [
      tube([-0.5, 12.4], [5 * wide, 4.2 * wide], [5 * wide, 3.8], { rounding: 2 }),
      ball(0, 7.6, 1.8, 4 * wide, 2.4, 3.2),
    ];
    put("torso", torso, look.top, chest, {
      group: "torso",
      blend: 1,
      paint: (x, y, z) => (isStole(x, z) ? stole : collar && y > 10 ? collar : undefined),
    });
    const cloth = tube([hem, 3], [flare * wide, flare * 0.9 * wide], [4.9 * wide, 4.2 * wide], {
      folds: 7,
      foldDepth: 0.6,
      foldPhase: kick,
      x: pose.sway * 0.5,
      topX: 0,
      z: -pose.lift * 1.2,
      topZ: 0,
      rounding: 1.4,
    });
    // The cut keeps what lies above the hem. With the default hem of -9.2 the leg rods end at y =
    // -6.2 with radius 4, so without it they would bulge about one unit below the cloth.
    put("skirt", pelvis, look.skirt ?? look.top, [cloth, ...legs, cutWhere((_x, y) => y - hem)], {
      group: "torso",
      blend: 2,
      isCalm: true,
      paint: (x, y, z) => {
        if (y < hem + 0.5 && Math.hypot(x, z) < flare * 0.8) return "ink";
        if (isStole(x, z) && y > hem + 3) return stole;
        // The apron gets wider downward: at `wide` 1 it reaches 3.4 to each side at y = 0 and 4.5
        // at y = -5. It ends 2.6 above the hem, which leaves room for the trim.
        if (apron && z > 0 && Math.abs(x) < 3.4 * wide - y * 0.22 && y > hem + 2.6) return apron;
        return trim && y < hem + 1.6 ? trim : undefined;
      },
    });
    if (!apron) return;
    put("sash", pelvis, apron, [tube([1, 3], [5.7 * wide, 4.9 * wide], [5.5 * wide, 4.8 * wide])], {
      group: "torso",
    });
    const bow = [
      rod([0, 2, -5], [3.2, 3.6, -6], 1, 1.6),
      rod([0, 2, -5], [-3.2, 3.6, -6], 1, 1.6),
      rod([0, 2, -5.4], [1.6, -3, -7], 0.9, 1.3),
    ];
    put("bow", pelvis, apron, bow, { group: "bow" });
  };

/** A thick scarf with an end that trails behind. */
export const scarf =
  (ramp: RampName = "scarlet"): Garment =>
  ({ put, torso, root, pose }) => {
    const neck = childFrame(torso, [0, 12.4, 0.2], { x: 6 });
    put("scarf", neck, ramp, [ball(0, 0, 0.4, 7, 2.7, 6.2)], { group: "scarf" });
    const { lift, sway } = pose;
    const knot = placeIn(neck, [3.6, 0, -4.6]);
    // The offsets use the directions of `root`, so the tail does not tilt with the torso. At lift
    // 0 it hangs by [2, -4, -2.6]; at lift 1 it streams back by [2, -1, -5.6].
    const middle = add(knot, directionIn(root, [2 + sway, -4 + 3 * lift, -2.6 - 3 * lift]));
    // The sway has the opposite sign and twice the size here, which bends the tail into an S.
    const end = add(middle, directionIn(root, [1 - sway * 2, -4.4 + 4 * lift, -1 - 3.4 * lift]));
    put("scarf-tail", WORLD, ramp, [rod(knot, middle, 1.9, 2.1), rod(middle, end, 2.1, 1.7)], {
      blend: 1,
      group: "scarf-tail",
    });
  };

/** A cloak that hangs from the shoulders and rises with speed. Its folds get deeper toward a ragged hem. */
export const cloak =
  ({
    ramp = "scarlet",
    length = 15,
    wide = 1,
    clasp,
  }: {
    ramp?: RampName;
    length?: number;
    wide?: number;
    clasp?: RampName;
  } = {}): Garment =>
  ({ put, torso, pose }) => {
    // The sheet hangs below this origin, so a larger turn about x swings the hem back. At length
    // 15 the hem is about 3.4 behind the shoulders at 13 degrees and 7.3 at 29 degrees, which is
    // lift 1.
    const frame = childFrame(torso, [0, 12, -4], { x: 13 + pose.lift * 16 });
    // The folds below shift the sheet by up to 1.5 in z and 1.1 in y, about 1.9 together. The
    // radius therefore grows by 2.
    const sheet = tube([-length, 0], [8.8 * wide, 2], [6 * wide, 2], { rounding: 0.9 });
    const folded = {
      ...sheet,
      radius: sheet.radius + 2,
      distance: (x: number, y: number, z: number) => {
        // 0 at the shoulders and 1 at the hem, so the cloth stays smooth where it is attached.
        const low = Math.min(1, Math.max(0, -y / length));
        const hem = Math.cos(x * 1.25 + 0.6) * 1.1 * low * low;
        // Bending the sheet can make its distance too large. The factor 0.6 reduces that and
        // leaves the surface, where the distance is zero, unchanged.
        return sheet.distance(x, y - hem, z + Math.sin(x * 1.05 + pose.sway) * 1.5 * low) * 0.6;
      },
    };
    put("cloak", frame, ramp, [folded], { group: "cloak", steps: [-0.25, 0.3, 0.8, 2] });
    const shoulders = tube([9.4, 13], [7.6 * wide, 5.4], [5 * wide, 4.4], { rounding: 1.4 });
    put("mantle", torso, ramp, [shoulders], {
      group: "mantle",
      paint: (x, y, z) => (clasp && z > 3 && Math.abs(x) < 1.4 && y > 9.8 ? clasp : undefined),
    });
  };

/** A strap across the chest with a bag at the hip. */
export const satchel =
  (ramp: RampName = "leather"): Garment =>
  ({ put, torso, pelvis, look }) => {
    const strap = rod([5 * look.wide, 0, 4.4], [-4.6 * look.wide, 11.6, 3.4], 0.95);
    put("strap", torso, ramp, [strap], { group: "torso", weight: 1.2 });
    put("bag", pelvis, ramp, [ball(7.6 * look.wide, -1, 0.6, 2.6, 3.2, 3.6)], {
      group: "bag",
      paint: (_x, y) => (y > 0.6 ? "gold" : undefined),
    });
  };

export const quiver: Garment = ({ put, torso }) => {
  const from = [-3, 2, -6] as const;
  const to = [4, 13, -6.4] as const;
  put("quiver", torso, "leather", [rod(from, to, 2.2, 2.6)], {
    group: "quiver",
    paint: (_x, y) => (y > 12 ? "gold" : undefined),
  });
  const feathers = [rod([4, 13, -6.4], [5.4, 16.4, -6.6], 1), rod([5, 12.4, -7], [7.6, 15, -7.4], 1)];
  put("feathers", torso, "cream", feathers, { group: "quiver" });
};

export const sheath: Garment = ({ put, pelvis }) => {
  put("sheath", pelvis, "leather", [rod([6.4, 1.6, 2.4], [8, -2.4, -8], 1.15, 0.9)], {
    group: "sheath",
    weight: 1.1,
    paint: (_x, _y, z) => (z > 0.6 || z < -6.6 ? "gold" : undefined),
  });
};

/** Strips of cloth around head and arm. */
export const bandages: Garment = ({ put, head, hands, torso }) => {
  put("bandage", head, "cream", [ball(0, 3.4, -0.4, 10.2, 2.4, 9.9)], { group: "head" });
  // A fixed point on the torso serves as the elbow. It is converted to world space because
  // `hands.left` is used in `WORLD` too.
  const elbow = placeIn(torso, [8.4, 5.6, 0]);
  put("sling", WORLD, "cream", [rod(elbow, hands.left, 2.9)], { group: "left-arm" });
  put("sling-strap", torso, "cream", [rod([5, 3, 5], [-3.6, 12, 2.4], 0.9)], { group: "torso", weight: 1.2 });
};
