/*
 * Builds things worn on the head: hats, a hood, facial hair, a wreath and a crown. Calling a
 * factory fixes the colors and sizes and returns a garment, which later receives the figure and
 * hands solids to its `put`. The two hats work in a child frame tilted back from the head, while
 * the rest use the head's own frame, where positive z is the side of the face. Cloth and long hair
 * read `pose.sway` and `pose.lift`, so their loose ends trail with the movement.
 */
import type { RampName } from "../../drawing/palette";
import type { Garment } from "../figure";
import { ball, cut, rod, tube } from "../solid/solids";
import { childFrame } from "../solid/vectors";

/** A pointed hat with a wide brim and a bent tip. */
export const wizardHat =
  ({ ramp = "plum", band = "gold" }: { ramp?: RampName; band?: RampName } = {}): Garment =>
  ({ put, head, pose }) => {
    const frame = childFrame(head, [0, 4.2, -1], { x: -8 });
    put("brim", frame, ramp, [ball(0, 0, 0, 14, 1.7, 13.4)], { group: "hat", isCalm: true });
    // The two rods share the point [1, 9.4, -2.4] and the radius 3.4, so the bend has no step.
    // Sway and lift move just the far end: a lift of 1 takes the tip from z -6 to -8 while the
    // base stays on the head.
    const cone = [
      tube([0, 5], [9.4, 9], [7.6, 7.2], { rounding: 1 }),
      rod([0, 4, 0], [1, 9.4, -2.4], 6.6, 3.4),
      rod([1, 9.4, -2.4], [6 + pose.sway, 11.6, -6 - pose.lift * 2], 3.4, 0.7),
    ];
    put("cone", frame, ramp, cone, {
      blend: 2,
      group: "cone",
      isCalm: true,
      paint: (_x, y) => (y > 0.8 && y < 3.2 ? band : undefined),
    });
  };

/** A low hat with a broad brim: straw for farmers, felt for travelers. */
export const broadHat =
  ({
    ramp = "blond",
    band = "scarlet",
    feather,
  }: {
    ramp?: RampName;
    band?: RampName;
    feather?: RampName;
  } = {}): Garment =>
  ({ put, head }) => {
    const frame = childFrame(head, [0, 4.4, -0.8], { x: -8 });
    put("brim", frame, ramp, [ball(0, 0, 0, 14, 1.6, 13)], { group: "hat", isCalm: true });
    put("crown", frame, ramp, [tube([0, 6.6], [8.6, 8.4], [7, 6.8], { rounding: 2.4 })], {
      group: "cone",
      isCalm: true,
      paint: (_x, y) => (y > 0.6 && y < 2.9 ? band : undefined),
    });
    // The two rods meet at their widest, 1.7, so the feather swells in the middle and thins to
    // 0.5. Without a ramp for it, no feather is put.
    if (feather)
      put(
        "feather",
        frame,
        feather,
        [rod([7, 2, -2], [11, 9, -7], 1.2, 1.7), rod([11, 9, -7], [10, 12, -11], 1.7, 0.5)],
        { group: "feather", blend: 1 },
      );
  };

/** A hood. Deep hoods leave the face in the dark. */
export const hood =
  ({ ramp, lining, isDeep = false }: { ramp: RampName; lining?: RampName; isDeep?: boolean }): Garment =>
  ({ put, head, pose }) => {
    // The window is carved out of the cloth by the last solid in the list. The deep one starts
    // further forward, at z 2.6 (13 - 10.4) instead of 1.2 (11 - 9.8), so more cloth stands in
    // front of the face.
    const window = isDeep ? ball(0, -2.4, 13, 18, 7.6, 10.4) : ball(0, -3.2, 11, 17, 8.2, 9.8);
    const cloth = [
      ball(0, 0.8, -0.8, 10.9, 11, 10.9),
      rod([0, 8, -3], [pose.sway, 9.6, -10.6 - pose.lift], 5, 1.2),
      rod([0, -6, -3], [0, -10, -2], 8.4, 8),
      cut(window),
    ];
    put("hood", head, ramp, cloth, {
      group: "hood",
      blend: 2,
      isCalm: true,
      paint: (x, y, z) => {
        // These limits follow the two windows above, so a change to a window needs a matching
        // change here. Without a lining the edge also yields undefined, like the rest of the
        // cloth.
        const isEdge = isDeep
          ? z > 2.8 && Math.abs(y + 2.4) < 8.6
          : z > 2 && Math.hypot(x / 8, (y + 3) / 9) < 1.12;
        return isEdge ? lining : undefined;
      },
    });
    // The darkness is a separate ink ball inside the hood, reaching z 8.6, behind the cloth's
    // front at about z 10.
    if (isDeep) put("helm", head, "ink", [ball(0, -1.6, 1.6, 8, 8, 7)], { group: "face" });
  };

/**
 * `length` counts down from y -8, so the default 7.5 puts the tip at y -15.5.
 */
export const beard =
  (ramp: RampName = "silver", length = 7.5): Garment =>
  ({ put, head, pose }) => {
    const hair = [
      ball(0, -7.8, 4.2, 6.8, 3, 4.4),
      rod([0, -8, 5], [pose.sway * 0.5, -8 - length, 5.4], 4.6, 1),
      rod([7.6, -2, 1.6], [5, -7.6, 4], 1.6, 2.4),
      rod([-7.6, -2, 1.6], [-5, -7.6, 4], 1.6, 2.4),
    ];
    put("beard", head, ramp, hair, { blend: 1, group: "beard", isCalm: true });
    put(
      "moustache",
      head,
      ramp,
      [rod([0.6, -4.9, 7.6], [5, -6.2, 6.4], 1.3, 0.6), rod([-0.6, -4.9, 7.6], [-5, -6.2, 6.4], 1.3, 0.6)],
      { group: "beard", light: 0.2 },
    );
  };

/** A waxed mustache with its ends turned up, and a pointed beard on the chin. */
export const goatee =
  (ramp: RampName): Garment =>
  ({ put, head }) => {
    // Both rods on a side meet at x 4 with radius 1. The first falls to y -5.8 and the second
    // climbs to -3.6, which makes the upturned end.
    const tips = [1, -1].flatMap((side) => [
      rod([side * 0.5, -5, 7.8], [side * 4, -5.8, 7], 1.3, 1),
      rod([side * 4, -5.8, 7], [side * 6.4, -3.6, 6], 1, 0.6),
    ]);
    put("moustache", head, ramp, tips, { group: "beard", weight: 1.2 });
    put("goatee", head, ramp, [rod([0, -8.4, 7], [0, -11, 7], 2, 0.8)], { group: "goatee" });
  };

export const wreath =
  (leaves: RampName, blossoms: RampName): Garment =>
  ({ put, head }) => {
    // Nine balls sit 40 degrees apart, and the tilt of 0.6 lifts the ring to y 5 in front and
    // lowers it to 3.8 behind.
    const places = Array.from({ length: 9 }, (_, index) => {
      const angle = (index / 9) * Math.PI * 2 + 0.35;
      return ball(Math.sin(angle) * 9.6, 4.4 + Math.cos(angle) * 0.6, Math.cos(angle) * 9.4 - 0.8, 2.3);
    });
    // Leaves and blossoms share one list, so the two filters must stay opposites. Places 0, 3 and
    // 6 become blossoms and the other six leaves, with no place filled twice.
    put(
      "wreath",
      head,
      leaves,
      places.filter((_, index) => index % 3 !== 0),
      { group: "wreath" },
    );
    put(
      "blossoms",
      head,
      blossoms,
      places.filter((_, index) => index % 3 === 0),
      { group: "wreath" },
    );
  };

export const crown =
  (ramp: RampName): Garment =>
  ({ put, head }) => {
    // The points start at y 5, inside the band that spans 3.4 to 6.4, so no gap shows at their
    // feet. They lean outward as they rise, and their z offset of -0.6 matches the band's.
    const points = Array.from({ length: 7 }, (_, index) => {
      const angle = (index / 7) * Math.PI * 2;
      const [x, z] = [Math.sin(angle), Math.cos(angle)];
      return rod([x * 9.2, 5, z * 8.8 - 0.6], [x * 10, 9.6, z * 9.6 - 0.6], 1.9, 0.5);
    });
    put("crown", head, ramp, [tube([3.4, 6.4], [9.8, 9.6], [9.6, 9.4], { z: -0.6, topZ: -0.6 }), ...points], {
      group: "crown",
      light: 0.1,
    });
  };
