/*
 * Sets the pelvis above the ground, leans the torso from it, and attaches legs to the first and
 * arms and head to the second. Feet and fists are placed in the root's frame, so they keep to the
 * ground while the torso tips over. A step drives the gait, and without one the stride of the pose
 * does. The pelvis has to come first, since the torso, fists and head all build on its height.
 */
import { snapToPixels, tipBack } from "../../../figures/solid/camera";
import { ball, rod, tube } from "../../../figures/solid/solids";
import { childFrame, mix, placeIn, type Vector } from "../../../figures/solid/vectors";
import { type DrawBody, footStep } from "../stage";

/** Mostly shoulders: short legs, fists near the ground. It sinks to its knees and falls on its face. */
export const paintHulk: DrawBody = ({ metrics, pose, root, step, mass, limb }) => {
  const { halfWidth, height, limb: thickness } = metrics;
  const down = pose.collapse;
  const hipHeight = height * 0.46 * (1 - down * 0.55) + pose.bob * 0.6;
  // The lean goes from 10 degrees at rest to 76 at full collapse, if reach and the pose's own lean
  // are 0.
  const lean = 10 + pose.reach * 2.4 + pose.lean * 2 + down * 66;
  const pelvis = snapToPixels(childFrame(root, [0, hipHeight, -down * height * 0.2]));
  // The torso shares the pelvis's origin but has its own tilt, so leaning doesn't turn the hips.
  const torso = childFrame(pelvis, [0, 0, 0], { x: lean });
  for (const side of [1, -1]) {
    const [forward, up] =
      step === undefined ? [pose.stride * 2.4 * side, 0] : footStep(step + (side > 0 ? 0 : 0.5), 3.4, 2.6);
    const hip = placeIn(pelvis, [side * halfWidth * 0.4, 0, 0]);
    // In a fall the feet slide back by half the height while the pelvis goes back by just a fifth.
    // The legs then trail behind the hips, as if kneeling.
    const foot = placeIn(root, [
      side * halfWidth * 0.46,
      up + thickness * 0.5,
      forward - down * height * 0.5,
    ]);
    limb(`leg${side}`, [rod(hip, foot, thickness * 0.95, thickness * 0.85)], {
      group: `leg${side}`,
      light: 0,
    });
    limb(
      `foot${side}`,
      [ball(foot[0], foot[1] - thickness * 0.1, foot[2], thickness, thickness * 0.6, thickness)],
      {
        group: `leg${side}`,
      },
    );
  }
  const chestHeight = height * 0.5;
  const wide = halfWidth * (0.74 + pose.squash * 0.05);
  mass(
    "body",
    torso,
    [
      tube([-thickness * 0.4, chestHeight], [wide * 0.66, wide * 0.52], [wide, wide * 0.66], { rounding: 3 }),
      ball(0, chestHeight * 0.9, -wide * 0.1, wide * 1.06, chestHeight * 0.42, wide * 0.74),
    ],
    {
      group: "body",
      blend: 3,
      isCalm: true,
      // The sine makes the lower edge of the patch ragged: it wanders between 1.0 and 1.16 times
      // the chest height.
      paint: (x, y, z) =>
        y > chestHeight * (1.08 + 0.08 * Math.sin(x * 1.3 + z)) ? "own-accessory" : undefined,
    },
  );
  for (const side of [1, -1]) {
    const id = `arm${side}`;
    const shoulder = placeIn(torso, [side * wide * 1.02, chestHeight * 0.92, 0]);
    // Without a step, each arm swings against the leg on its side. The arm on side -1 takes most
    // of the reach, so it is the one that strikes.
    const swing =
      (step === undefined ? -pose.stride * side * 2 : -Math.cos(step * Math.PI * 2) * side * 3.4) +
      pose.reach * (side < 0 ? 1.8 : 0.2);
    // A strong stretch, with squash below -0.45, also lifts the fists, but not once the collapse
    // has begun.
    const raise = Math.max(0, pose.spread) * height * 0.5 + (pose.squash < -0.45 && !down ? height * 0.2 : 0);
    // The minimum height keeps the fist from sinking into the ground when the hips drop.
    const fist: Vector = placeIn(root, [
      side * wide * (1.24 - Math.max(0, pose.spread) * 0.2),
      Math.max(thickness * 0.8, hipHeight * 0.62 + raise + Math.max(0, pose.reach) * (side < 0 ? 1.2 : 0)),
      wide * 0.3 + swing + down * height * 0.6,
    ]);
    // From the middle of the arm the elbow moves outward and back by half a thickness. Without
    // that the arm would be a straight rod.
    const elbow = placeIn({ ...root, origin: mix(shoulder, fist, 0.5) }, [
      side * thickness * 0.5,
      0,
      -thickness * 0.5,
    ]);
    limb(
      id,
      [
        rod(shoulder, elbow, thickness * 0.95, thickness * 0.78),
        rod(elbow, fist, thickness * 0.8, thickness * 0.9),
      ],
      {
        group: id,
        blend: 1.5,
        light: 0,
      },
    );
    mass(
      `${id}-fist`,
      { ...root, origin: fist },
      [ball(0, 0, 0, thickness * 1.1, thickness, thickness * 1.1)],
      { group: `${id}-fist` },
    );
  }
  const r = halfWidth * 0.46;
  // The head takes its position from the torso but its axes from the root. It therefore keeps
  // facing ahead at any lean, where the torso's axes would turn the face to the ground.
  const head = snapToPixels(
    tipBack(
      childFrame({ ...root, origin: placeIn(torso, [0, chestHeight * 1.12, wide * 0.5]) }, [0, r * 0.3, 0]),
      10,
    ),
  );
  mass(
    "head",
    head,
    [ball(0, 0, 0, r, r * 0.95, r * 0.95), ball(0, -r * 0.42, r * 0.3, r * 0.86, r * 0.5, r * 0.76)],
    {
      group: "head",
      blend: 1.5,
      isCalm: true,
    },
  );
  return {
    head,
    headRadius: r,
    eyes: { apart: 0.44, up: 0.12 },
    back: [1.2, 0.7, 0.2].map((y) => placeIn(torso, [0, chestHeight * y, -wide * 0.62])),
  };
};
