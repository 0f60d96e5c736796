/*
 * Builds a body from hindquarters and chest, sets four legs under it, and adds a tail and a head
 * with muzzle, ears and nose. The hips follow the body's frame while the paws are placed from the
 * root, so the legs bridge any tilt or bob. A step drives the paws, or else the stride and lift of
 * the pose, until a collapse of any size takes over. Head and tail hang on the body and sink with
 * it.
 */
import { snapToPixels, tipBack } from "../../../figures/solid/camera";
import { ball, rod } from "../../../figures/solid/solids";
import { add, childFrame, directionIn, placeIn, WORLD } from "../../../figures/solid/vectors";
import { type DrawBody, footStep } from "../stage";

const ACCENT = "own-accessory";

/** A beast on four legs, whose legs slide away in the end. */
export const paintQuadruped: DrawBody = ({ metrics, pose, root, step, put, mass, limb }) => {
  const { halfWidth, height, limb: thickness } = metrics;
  const down = pose.collapse;
  // A large beast is stouter, not longer: its frame has no more room.
  const length = Math.min(halfWidth * 0.74, 8.4);
  const girth = height * 0.58;
  const rise = (height + 1) * (1 - down * 0.6) + pose.bob;
  // A reach above 2 pitches the whole body by 10 degrees at once, with no blend. The neck below
  // turns 14 degrees the other way, so the head stays nearly level.
  const body = snapToPixels(
    childFrame(root, [0, rise, 0], { x: (pose.reach > 2 ? -10 : 0) - pose.squash * 6 }),
  );
  // Each entry holds the side and the end, where 1 is the front. The index becomes part of the
  // leg's name, so legs 0 and 1 are the front pair.
  const legs = [
    [1, 1],
    [-1, 1],
    [1, -1],
    [-1, -1],
  ] as const;
  legs.forEach(([side, end], index) => {
    const id = `leg${index}`;
    const hip = placeIn(body, [side * girth * 0.62, -girth * 0.3, end * length * 0.62]);
    // Diagonal legs step together, and the others half a step apart. The hind legs are shifted by
    // another 0.05, so a diagonal pair doesn't move in exact unison. Without a step, end + 1 is 2
    // in front and 0 behind, so just the front paws lift.
    const [forward, up] =
      step === undefined
        ? [pose.stride * 3 * end, pose.lift * 3 * (end + 1)]
        : footStep(step + (side * end > 0 ? 0 : 0.5) + (end < 0 ? 0.05 : 0), 3.6, 2.8);
    // Any collapse above 0 drops the gait. From there to 1 the paws slide from 0.7 to 1.6 lengths
    // away from the middle, and from 0.9 to 1.2 girths sideways.
    const paw = down
      ? placeIn(root, [side * girth * (0.9 + down * 0.3), thickness * 0.6, end * length * (0.7 + down * 0.9)])
      : placeIn(root, [side * girth * 0.72, up + thickness * 0.5, end * length * 0.72 + forward]);
    limb(id, [rod(hip, paw, thickness * 1.15, thickness * 0.78)], { group: id });
    // The offset is a direction in the root's axes, added to a paw already placed in the world. It
    // points the toes where the creature faces.
    const toes = add(paw, directionIn(root, [0, -0.1, thickness * 0.4]));
    put(`${id}-paw`, WORLD, ACCENT, [ball(...toes, thickness * 0.95, thickness * 0.7, thickness * 1.15)], {
      group: id,
    });
  });
  mass(
    "body",
    body,
    [
      ball(0, 0, -length * 0.45, girth, girth * 0.96, length * 0.62),
      ball(0, girth * 0.16, length * 0.42, girth * 1.06, girth * 1.14, length * 0.62),
    ],
    {
      blend: 4,
      group: "body",
      isCalm: true,
      paint: (_x, y, z) => (y < -girth * 0.35 || (z > length * 0.7 && y < girth * 0.4) ? ACCENT : undefined),
    },
  );
  const tail = placeIn(body, [0, girth * 0.4, -length * 0.95]);
  // The tip swings with the stride and drops from 0.9 girth above the tail's root to 0.3 below it
  // at full collapse.
  const tip = add(tail, directionIn(body, [pose.stride * 2, girth * (0.9 - down * 1.2), -length * 0.55]));
  limb("tail", [rod(tail, tip, thickness * 0.9, thickness * 0.8)], { group: "tail" });
  put("tail-tip", WORLD, ACCENT, [ball(...tip, thickness * 0.95)], { group: "tail" });
  const r = halfWidth * 0.5;
  const neck = childFrame(
    body,
    [0, girth * (1.1 - down * 0.5), length * 1.02 + Math.max(0, pose.reach) * 0.1],
    {
      x: pose.reach > 2 ? 14 : 0,
    },
  );
  const head = snapToPixels(tipBack(neck, 8 * (1 - down)));
  mass(
    "head",
    head,
    [ball(0, 0, 0, r, r * 0.92, r), ball(0, -r * 0.34, r * 0.78, r * 0.62, r * 0.5, r * 0.62)],
    {
      blend: 1.6,
      group: "head",
      isCalm: true,
      paint: (_x, y, z) => (z > r * 0.5 && y < -r * 0.2 ? ACCENT : undefined),
    },
  );
  for (const side of [1, -1]) {
    limb(
      `ear${side}`,
      [
        rod(
          placeIn(head, [side * r * 0.6, r * 0.5, -r * 0.2]),
          placeIn(head, [side * r * 0.9, r * 1.35, -r * 0.3]),
          r * 0.36,
          0.4,
        ),
      ],
      {
        group: `ear${side}`,
      },
    );
  }
  // The center lies just inside the muzzle, which ends at 1.4 radii, so part of the nose sticks
  // out. Its size has a minimum of 0.9, which keeps it visible on a small head.
  put("nose", head, "ink", [ball(0, -r * 0.1, r * 1.34, Math.max(0.9, r * 0.24))], { group: "head" });
  return {
    head,
    headRadius: r,
    eyes: { apart: 0.56, up: 0.2 },
    back: [0.7, 0, -0.8].map((z) => placeIn(body, [0, girth * (z > 0 ? 1.2 : 0.9), z * length])),
  };
};
