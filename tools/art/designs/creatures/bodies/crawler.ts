/*
 * Places a body frame from the pose, joins it to the ground with jointed legs, then lines up
 * abdomen, thorax and head along its z axis. With a step the feet follow footStep, and without one
 * they follow the stride and lift of the pose. Past a collapse of 0.6 the body turns over, and the
 * legs move from the root's frame into the body's.
 */
import { snapToPixels } from "../../../figures/solid/camera";
import { ball, rod } from "../../../figures/solid/solids";
import { childFrame, placeIn, type Vector } from "../../../figures/solid/vectors";
import { type DrawBody, footStep } from "../stage";

/** Three parts on jointed legs. Beaten, it lies on its back with its legs drawn in. */
export const paintCrawler: DrawBody = ({ metrics, pose, root, step, mass, limb }) => {
  const { halfWidth, height, limb: thickness, limbsPerSide } = metrics;
  const down = pose.collapse;
  const isOver = down > 0.6;
  const girth = height * 0.56;
  // Later positions depend on this height: the standing knees use it directly, so they sink with
  // the body.
  const rise = height * 0.72 + pose.bob - down * height * 0.16;
  const body = snapToPixels(
    childFrame(root, [0, rise, 0], { z: isOver ? 180 : down * 50, x: pose.reach > 2 ? -12 : 0 }),
  );
  for (const side of [1, -1]) {
    for (let pair = 0; pair < limbsPerSide; pair++) {
      // Pair 1 sits at the middle, pair 0 ahead and pair 2 behind, so the legs are centered when
      // there are three pairs.
      const along = (1 - pair) * halfWidth * 0.42;
      const hip = placeIn(body, [side * girth * 0.7, 0, along]);
      // Neighbors on a side differ by half a step, and so do the two legs of a pair. Pair 0 on
      // side 1 therefore matches pair 1 on side -1, one whole step later.
      const phase = (step ?? 0) + (pair + (side < 0 ? 1 : 0)) * 0.5;
      const [forward, up] =
        step === undefined ? [pose.stride * 2 * (1 - pair), pose.lift * 2] : footStep(phase, 2.6, 2.4);
      const reach = halfWidth * (1 + (pair === 1 ? 0.12 : 0));
      const spread = along * 2.5 + forward;
      // Standing knees and feet use the root's frame, so a tilting body doesn't drag them off the
      // ground. Once it is over, negative y in the body's frame points up, which folds the legs
      // above the belly.
      const knee: Vector = isOver
        ? placeIn(body, [side * halfWidth * 0.72, -girth * 1.5, along])
        : placeIn(root, [side * reach * 0.82, rise + height * 0.5 * (1 - down), along * 2.1 + forward * 0.5]);
      const foot: Vector = isOver
        ? placeIn(body, [side * halfWidth * 0.3, -girth * 1.9, along])
        : placeIn(root, [side * reach * 1.28, up + 0.8, spread]);
      // Side and pair together keep the name unique: the third pair on side -1 is leg-12.
      const id = `leg${side}${pair}`;
      limb(
        id,
        [rod(hip, knee, thickness, thickness * 0.95), rod(knee, foot, thickness * 0.95, thickness * 0.6)],
        {
          group: id,
          weight: 1.25,
        },
      );
    }
  }
  mass(
    "abdomen",
    body,
    [ball(0, girth * 0.3, -halfWidth * 0.6, girth * 1.2, girth * 1.1, halfWidth * 0.62)],
    {
      group: "abdomen",
      isCalm: true,
      paint: (x, y, z) =>
        y > girth * 0.7 && Math.hypot(x, z + halfWidth * 0.7) < girth * 0.55 ? "own-accessory" : undefined,
    },
  );
  mass("thorax", body, [ball(0, 0, halfWidth * 0.2, girth * 0.92, girth * 0.8, halfWidth * 0.42)], {
    group: "thorax",
    isCalm: true,
  });
  const r = halfWidth * 0.42;
  const head = snapToPixels(childFrame(body, [0, girth * 0.1, halfWidth * 0.82]));
  mass("head", head, [ball(0, 0, 0, r * 1.05, r * 0.9, r)], { group: "head", isCalm: true });
  return {
    head,
    headRadius: r,
    eyes: { apart: 0.5, up: 0.3 },
    back: [0.4, -0.4, -1].map((z) => placeIn(body, [0, girth * (z < 0 ? 1.25 : 0.75), z * halfWidth])),
  };
};
