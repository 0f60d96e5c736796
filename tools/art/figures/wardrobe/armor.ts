/*
 * Builds armor as garments: each factory takes colors and returns a function that dresses one
 * figure. That function gets the figure's frames and passes solids to `put`, so coordinates are
 * local to the torso, pelvis or head and move along with it. The `paint` callbacks choose another
 * ramp from the local position of a point and return undefined elsewhere; their tests run in
 * order, so the first match wins. The pose moves the loose ends of the tabard and plume and closes
 * the eyes of the antler helmet.
 */
import type { RampName } from "../../drawing/palette";
import type { Garment } from "../figure";
import type { PartOptions } from "../render/part";
import { ball, rod, tube } from "../solid/solids";
import { childFrame } from "../solid/vectors";

const METAL: PartOptions["steps"] = [-0.3, 0.2, 0.7, 0.93];

/** Plate armor with a cloth tabard over it. */
export const plate =
  ({ cloth = "scarlet", trim = "gold" }: { cloth?: RampName; trim?: RampName } = {}): Garment =>
  ({ look, put, torso, pelvis, pose }) => {
    put("torso", torso, look.top, [tube([0, 12.6], [5.8, 4.8], [6.6, 5], { rounding: 2.4 })], {
      group: "torso",
      steps: METAL,
    });
    put("skirt", pelvis, look.top, [tube([-3, 2.6], [7.4, 6.4], [6, 5])], {
      group: "torso",
      paint: (_x, y) => (y < -1.4 ? trim : undefined),
    });
    // The lower end moves back by 0.4 per unit of lift, while `topZ: 0` holds the upper end
    // against the chest.
    const tabard = tube([-6.6, 10.6], [3.9, 7.2], [3.9, 6.3], {
      rounding: 0.6,
      z: -pose.lift * 0.4,
      topZ: 0,
    });
    put("tabard", torso, cloth, [tabard], {
      group: "tabard",
      paint: (_x, y) => (y < -4.9 ? trim : undefined),
    });
    put("belt", pelvis, "leather", [tube([0.8, 3], [6.7, 6], [6.6, 5.9])], { group: "tabard" });
    for (const side of [1, -1]) {
      put(`pad${side}`, torso, look.top, [ball(side * 6.8, 10.6, 0, 3.9, 3.3, 4)], {
        group: `pad${side}`,
        steps: [-0.3, 0.2, 0.65, 0.9],
        // The ball spans y from 7.3 to 13.9, so the trim covers its lowest 1.6 units.
        paint: (_x, y) => (y < 8.9 ? trim : undefined),
      });
    }
  };

/** One rounded shoulder plate, for lighter fighters. */
export const shoulderPlate =
  (ramp: RampName = "steel", side: 1 | -1 = 1): Garment =>
  ({ put, torso, look }) =>
    put("pad", torso, ramp, [ball(side * 6.9 * look.wide, 10.4, 0, 3.7, 3.2, 3.9)], {
      group: "pad",
      steps: [-0.3, 0.2, 0.65, 0.9],
      paint: (_x, y) => (y < 8.8 ? "gold" : undefined),
    });

interface HelmOptions {
  readonly ramp?: RampName;
  readonly plume?: RampName;
  readonly trim?: RampName;
}

/** A closed helmet with a dark slit and an optional plume. */
export const helm =
  ({ ramp = "steel", plume, trim = "gold" }: HelmOptions = {}): Garment =>
  ({ put, head, pose }) => {
    // There is no limit on x, so the slit wraps round both sides of the face until z falls to 2.5.
    const isSlit = (y: number, z: number) => z > 2.5 && y > -3.6 && y < -0.2;
    const isVent = (x: number, y: number, z: number) => z > 4 && y < -5 && Math.abs(Math.abs(x) - 3.4) < 0.55;
    put(
      "helm",
      head,
      ramp,
      [ball(0, 0.8, 0, 9.6, 9.8, 9.6), tube([-8.2, 0], [7.8, 8.2], [9.4, 9.4], { rounding: 1.6 })],
      {
        group: "head",
        blend: 1.5,
        steps: [-0.3, 0.2, 0.72, 0.92],
        // The slit must be tested first, or the vertical trim in the middle would cross it. The
        // trim ring begins at y = -0.2, where the slit ends, and runs round the whole helmet
        // because it has no z test.
        paint: (x, y, z) => {
          if (isSlit(y, z)) return "ink";
          if ((z > 0 && Math.abs(x) < 1 && y < 9) || (y > -0.2 && y < 1.2)) return trim;
          return isVent(x, y, z) ? "ink" : undefined;
        },
      },
    );
    if (!plume) return;
    const { sway } = pose;
    // The rods form one curve: each starts where the previous one ends, with the same radius. A
    // `pose.lift` of 1 gives 2 here, which moves the second joint from z = -9 to -11 and the tip
    // from [sway, 3, -13] to [sway, 5, -15].
    const lift = pose.lift * 2;
    const feathers = [
      rod([0, 9, 3], [0, 13.4, -2], 1.6, 2.6),
      rod([0, 13.4, -2], [0, 11, -9 - lift], 2.6, 2.8),
      rod([0, 11, -9 - lift], [sway, 3 + lift, -13 - lift], 2.8, 1),
    ];
    put("plume", head, plume, feathers, { blend: 2, group: "plume" });
  };

export const openHelm =
  ({ ramp = "steel", trim = "gold" }: HelmOptions = {}): Garment =>
  ({ put, head }) => {
    // The second ball is only 1.4 high but 12 wide, so it forms a flat brim round the bowl, which
    // is 9.9 wide.
    put("kettle", head, ramp, [ball(0, 5.4, -1, 9.9, 6.6, 9.8), ball(0, 4.8, -1.4, 12, 1.4, 11)], {
      group: "hat",
      steps: [-0.3, 0.2, 0.72, 0.92],
      paint: (x, y) => (y > 4 && Math.abs(x) < 1 ? trim : undefined),
    });
  };

/** The boss's armor. It has more detail than other armor, because the boss is so large. */
export const wardenArmor =
  ({ metal, trim, fire }: { metal: RampName; trim: RampName; fire: RampName }): Garment =>
  ({ put, torso, pelvis }) => {
    const steps: PartOptions["steps"] = [-0.3, 0.2, 0.68, 0.92];
    put("torso", torso, metal, [tube([0, 13], [6, 5], [8, 5.8], { rounding: 2.6 })], {
      group: "torso",
      steps,
      paint: (x, y, z) => {
        // The back has a spine and crossbars. The remainder repeats every 3.4 units, which puts
        // bars at y = 1.6, 5, 8.4 and 11.8.
        if (z <= 0)
          return Math.abs(x) < 0.7 || (Math.abs(x) < 5 && Math.abs((y % 3.4) - 1.6) < 0.3) ? trim : undefined;
        if (Math.hypot(x, y - 7.5) < 1.7) return "flame";
        // Lines of equal `rib` are chevrons that widen downward. The first has its peak at y = 9
        // and is 3 from the middle at y = 4; the second runs 3 units farther out.
        const rib = Math.abs(x) + (y - 9) * 0.6;
        return Math.abs(rib) < 0.55 || Math.abs(rib - 3) < 0.4 ? fire : undefined;
      },
    });
    put("skirt", pelvis, metal, [tube([-5.5, 3], [9, 7.6], [6.6, 5.4], { folds: 8, foldDepth: 0.7 })], {
      group: "torso",
      steps,
      paint: (_x, y) => (y < -4.1 ? trim : undefined),
    });
    put("belt", pelvis, trim, [tube([1, 3], [7.2, 6.2], [7.1, 6.1]), ball(0, 1.6, 6, 2.2, 2.2, 1)], {
      group: "belt",
    });
    for (const side of [1, -1]) {
      // The turn has opposite signs per side, so both pads slope down outward: 14 degrees lower
      // the outer end by about 0.24 per unit. Pad and spikes share this frame and stay joined.
      const shoulder = childFrame(torso, [side * 8.4, 11.6, 0], { z: side * -14 });
      put(`pad${side}`, shoulder, metal, [ball(0, 0, 0, 5, 3.8, 5)], {
        group: `pad${side}`,
        steps,
        paint: (_x, y) => (y < -1.6 ? trim : undefined),
      });
      const spikes = [
        rod([side * 1.5, 2.4, 0], [side * 5, 8.4, 0], 1.6, 0.2),
        rod([side * 3.6, 1, 2], [side * 8.4, 4.2, 3], 1.3, 0.2),
      ];
      put(`spikes${side}`, shoulder, "bone", spikes, { group: `spikes${side}` });
    }
  };

/** A skull-like helmet with glowing eyes, antlers and a low crown. */
export const antlerHelm =
  ({ metal, trim, antlers }: { metal: RampName; trim: RampName; antlers: RampName }): Garment =>
  ({ put, head, pose }) => {
    put("helm", head, metal, [ball(0, 0.4, 0, 8.2, 8.8, 8.4), rod([0, -3, 3], [0, -8.6, 5], 5, 2.2)], {
      blend: 3,
      group: "head",
      steps: [-0.3, 0.2, 0.68, 0.92],
      paint: (x, y, z) => {
        const side = Math.abs(x);
        // Zero lies on a line that rises outward, from about y = -1 at 1.2 from the middle to 0.5
        // at 5.4. This gives the eyes their slant.
        const brow = y + 1.4 - side * 0.35;
        if (z > 1 && brow > -1 && brow < 0.9 && side > 1.2 && side < 5.4) {
          return pose.eyes === "shut" ? "ink" : "flame";
        }
        // The dark socket contains the whole eye area, so it has to come after the eye test. Shut
        // eyes are also ink and vanish into it.
        if (z > 1 && brow > -2.2 && brow < 1.9 && side < 6.6) return "ink";
        if (z < -5 && (side < 0.8 || Math.abs(y - 2) < 0.5)) return trim;
        return (z > 0 && side < 0.8) || (z > 2 && y < -4 && Math.abs(side - 2.2) < 0.4) ? trim : undefined;
      },
    });
    for (const side of [1, -1]) {
      const branches = [
        rod([side * 5.6, 5, 0], [side * 11, 8, 0], 2.2, 1.7),
        rod([side * 11, 8, 0], [side * 12.6, 15.6, 1], 1.7, 0.3),
        rod([side * 9, 7.4, 0], [side * 8.2, 13, 1.6], 1.3, 0.25),
        rod([side * 11.8, 11, 0.6], [side * 16, 14, 1], 1.2, 0.2),
      ];
      put(`antler${side}`, head, antlers, branches, { blend: 0.8, group: `antler${side}` });
    }
    for (let point = -2; point <= 2; point++) {
      // Distance from the middle spike, not a height. It lowers the outer spikes: the tips are at
      // y = 12, 10.9 and 9.8.
      const height = Math.abs(point);
      const spike = rod(
        [point * 3, 7.6 - height * 0.9, 3.4],
        [point * 3.6, 12 - height * 1.1, 3.6],
        1.4,
        0.2,
      );
      put("crown", head, trim, [spike], { group: "crown" });
    }
  };
