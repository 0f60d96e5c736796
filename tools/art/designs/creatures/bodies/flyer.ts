/*
 * Hangs a small body in the air, with wings of thin ribs, an arm along the upper edge of each
 * wing, feet, and a head with ears and a beak. Nearly all sizes are multiples of one capped
 * radius, so the parts keep their proportions. Parts drawn in a frame of their own take local
 * points, while limbs and parts in WORLD need points already converted by placeIn.
 */
import { snapToPixels, tipBack } from "../../../figures/solid/camera";
import { ball, rod, type Solid } from "../../../figures/solid/solids";
import { childFrame, type Frame, placeIn, type Vector, WORLD } from "../../../figures/solid/vectors";
import type { DrawBody } from "../stage";

/** Skin between three places, as thin as a sheet. */
function membrane(a: Vector, b: Vector, c: Vector): readonly Solid[] {
  const ribs = 5;
  // Rods fan out from the first corner to points spread evenly between the other two, at shares 0,
  // 0.25, 0.5, 0.75 and 1. The division needs at least two ribs.
  return Array.from({ length: ribs }, (_, index) => {
    const share = index / (ribs - 1);
    const end: Vector = [
      b[0] + (c[0] - b[0]) * share,
      b[1] + (c[1] - b[1]) * share,
      b[2] + (c[2] - b[2]) * share,
    ];
    return rod(a, end, 1.5, share === 0 ? 0.9 : 1.3);
  });
}

/** A small body between two beating wings. It drops when it is beaten, wings spread. */
export const paintFlyer: DrawBody = ({ metrics, pose, root, mass, limb, put }) => {
  const { height, hover } = metrics;
  // The cap also limits the flight height below: at 7.2 the creature flies no higher than 42 -
  // 24.48 = 17.52, before the bob.
  const r = Math.min(metrics.halfWidth, 7.2);
  // Ears and wings need room above, even when the creature is large.
  const flight = Math.min(hover + height, 42 - r * 3.4);
  const down = pose.collapse;
  // Flight and bob fade out together, which leaves the center 0.6 of the radius above the ground.
  const rise = flight * (1 - down) + r * 0.6 * down + pose.bob * (1 - down);
  const body: Frame = snapToPixels(childFrame(root, [0, rise, 0], { x: down * 70 - 6 + pose.reach * 2.5 }));
  // The beat of the pose gives way to a fixed -0.35, so a beaten creature's wings stop moving and
  // hang slightly low.
  const beat = pose.spread * (1 - down) - down * 0.35;
  for (const side of [1, -1]) {
    const shoulder: Vector = [side * r * 0.4, r * 0.45, -r * 0.2];
    // The tip comes closer to the body at both ends of a beat: it reaches 2.6 radii out when
    // level, but 2.25 at a beat of 1 or -1. The backward offset vanishes with the collapse, which
    // lays the wings out sideways.
    const tip: Vector = [
      side * r * (2.6 - Math.abs(beat) * 0.35),
      r * (0.9 + beat * 1.5) * (1 - down * 0.4),
      -r * 1.3 * (1 - down),
    ];
    const low: Vector = [side * r * 1.3, r * (-0.6 + beat * 0.5), -r * 1.4 * (1 - down)];
    put(`wing${side}`, body, "own-body", membrane(shoulder, tip, low), {
      group: `wing${side}`,
      blend: 1.6,
      light: -0.2,
    });
    // The arm runs along the same shoulder and tip as the skin and shares its group, so both must
    // change together.
    limb(`arm${side}`, [rod(placeIn(body, shoulder), placeIn(body, tip), 1.2, 0.7)], {
      group: `wing${side}`,
      light: 0.5,
      weight: 1.3,
    });
  }
  mass("body", body, [ball(0, -r * 0.2, 0, r * 0.9, r * 1.05, r * 0.86)], {
    group: "body",
    isCalm: true,
    paint: (_x, y, z) => (z > r * 0.3 && y < r * 0.4 ? "own-accessory" : undefined),
  });
  limb(
    "feet",
    [-1, 1].map((side) =>
      rod(
        placeIn(body, [side * r * 0.3, -r, 0]),
        placeIn(body, [side * r * 0.4, -r * 1.5, r * 0.2]),
        0.9,
        0.7,
      ),
    ),
    {
      group: "feet",
    },
  );
  const head = snapToPixels(tipBack(childFrame(body, [0, r * 1.05, r * 0.5]), 10 * (1 - down)));
  const skull = r * 0.92;
  mass("head", head, [ball(0, 0, 0, skull, skull * 0.92, skull)], { group: "head", isCalm: true });
  const ears = [1, -1].map((side) =>
    rod(
      [side * skull * 0.5, skull * 0.5, 0],
      [side * skull * 0.95, skull * 1.5, -skull * 0.2],
      skull * 0.4,
      0.3,
    ),
  );
  mass("ears", head, ears, { group: "ears" });
  put(
    "beak",
    WORLD,
    "own-accessory",
    [
      rod(
        placeIn(head, [0, -skull * 0.25, skull * 0.8]),
        placeIn(head, [0, -skull * 0.45, skull * 1.35]),
        skull * 0.28,
        0.4,
      ),
    ],
    {
      group: "beak",
    },
  );
  // The body is upright, so the points on the back run down along y instead of along z.
  return {
    head,
    headRadius: skull,
    eyes: { apart: 0.5, up: 0.22 },
    back: [0.3, -0.3, -0.9].map((y) => placeIn(body, [0, y * r, -r * 0.6])),
  };
};
