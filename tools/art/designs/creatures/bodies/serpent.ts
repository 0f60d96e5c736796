/*
 * Computes a winding line of places from head to tail, joins them with tapering rods, and lays a
 * belly strip and a head on the front end. All the places are in world coordinates, which is why
 * the rods are drawn in WORLD. The collapse acts through the neck height alone, which lowers the
 * raised places onto the ground.
 */
import { snapToPixels, tipBack } from "../../../figures/solid/camera";
import { ball, rod } from "../../../figures/solid/solids";
import { childFrame, mix, placeIn, type Vector, WORLD } from "../../../figures/solid/vectors";
import type { DrawBody } from "../stage";

const SEGMENTS = 12;

/** A raised neck before a winding body, which sinks to the ground in the end. */
export const paintSerpent: DrawBody = ({ metrics, pose, root, put, mass }) => {
  const { halfWidth, height } = metrics;
  const down = pose.collapse;
  const neckHeight = height * 1.5 * (1 - down * 0.95) + pose.bob;
  const places = Array.from({ length: SEGMENTS }, (_, index): Vector => {
    const along = index / (SEGMENTS - 1);
    const wave = Math.sin(Math.PI * 2 * pose.stride + along * Math.PI * 2.6);
    // This is 1 at the head and reaches 0 where along passes 1 / 2.6, so places 0 to 4 are raised
    // and those from 5 on lie flat.
    const lifted = Math.max(0, 1 - along * 2.6) ** 1.3;
    const z =
      halfWidth * (0.9 - lifted * 0.5) - along * halfWidth * 3.1 + Math.max(0, pose.reach) * lifted * 0.5;
    return placeIn(root, [
      wave * halfWidth * (0.25 + along * 0.75),
      halfWidth * 0.55 * (1 - along * 0.5) + neckHeight * lifted,
      z,
    ]);
  });
  const radiusAt = (index: number) => halfWidth * (0.74 - (index / SEGMENTS) * 0.5);
  // Link n joins places n and n + 1. Neighboring links use the same radius where they meet, so the
  // outline has no steps.
  const links = places
    .slice(1)
    .map((place, index) => rod(places[index]!, place, radiusAt(index), radiusAt(index + 1)));
  // Link 3 belongs to both the body and the neck, so no gap opens between the two.
  mass("body", WORLD, links.slice(3), { group: "body", blend: 1.5 });
  mass("neck", WORLD, links.slice(0, 4), { group: "neck", blend: 1.5 });
  const belly = places
    .slice(0, 4)
    .map((place) => placeIn({ ...root, origin: place }, [0, 0, halfWidth * 0.3]));
  const scales = belly
    .slice(1)
    .map((place, index) => rod(belly[index]!, place, halfWidth * 0.5, halfWidth * 0.46));
  put("belly", WORLD, "own-accessory", scales, { group: "neck", blend: 1 });
  const r = halfWidth * 0.98;
  // The axes come from the root rather than from the first link, so the face keeps its direction
  // while the neck winds.
  const head = snapToPixels(
    tipBack(
      childFrame(
        { ...root, origin: mix(places[0]!, placeIn({ ...root, origin: places[0]! }, [0, 1, 2]), 1) },
        [0, 0, 0],
      ),
      10,
    ),
  );
  mass(
    "head",
    head,
    [ball(0, 0.2, 0, r, r * 0.78, r), ball(0, -r * 0.2, r * 0.7, r * 0.74, r * 0.5, r * 0.62)],
    { group: "head", blend: 1.5, isCalm: true },
  );
  return {
    head,
    headRadius: r,
    eyes: { apart: 0.62, up: 0.24 },
    back: [1, 5, 9].map((index) => {
      // These points are raised by 0.9 of the local radius, from the middle of the body to just
      // under its upper surface.
      const [x, y, z] = places[index]!;
      return [x, y + radiusAt(index) * 0.9, z] as const;
    }),
  };
};
