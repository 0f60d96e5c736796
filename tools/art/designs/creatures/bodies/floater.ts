/*
 * Hangs tendrils from a tilting bell and closes the bell's open edge with a rim. The bell's height
 * is set first, because the tendrils derive their bends and ends from it. As the collapse grows,
 * hover and bob fade out, the bell widens and flattens, and the tendrils spread over the ground.
 */
import { snapToPixels } from "../../../figures/solid/camera";
import { ball, cutWhere, rod } from "../../../figures/solid/solids";
import { childFrame, placeIn, WORLD } from "../../../figures/solid/vectors";
import type { DrawBody } from "../stage";

/** A bell that drifts above its tendrils, and goes limp on the ground. */
export const paintFloater: DrawBody = ({ metrics, pose, root, mass, limb, put }) => {
  const { halfWidth, height, hover, limbsPerSide } = metrics;
  const down = pose.collapse;
  const wide = halfWidth * (1 - 0.2 * pose.squash + 0.25 * down);
  const tall = height * 0.72 * (1 + 0.25 * pose.squash) * (1 - down * 0.45);
  // Hover and bob both fade with the collapse, so the bell ends at a height of exactly 1.
  const rise = (hover + height * 0.9) * (1 - down) + pose.bob * (1 - down) + 1;
  const bell = snapToPixels(childFrame(root, [0, rise, 0], { x: pose.reach * 2 }));
  // The count is odd, so no tendril stands directly opposite another. Three limbs per side give
  // seven tendrils.
  const count = 2 * limbsPerSide + 1;
  for (let index = 0; index < count; index++) {
    const angle = (index / count) * Math.PI * 2 + 0.4;
    const sway = Math.sin(pose.stride * Math.PI * 2 + index) * 1.4;
    const open = 0.7 + pose.spread * 0.2 + down * 0.35;
    const start = placeIn(bell, [Math.sin(angle) * wide * 0.6, tall * 0.1, Math.cos(angle) * wide * 0.6]);
    // The start follows the tilt of the bell, but the middle and end use the root's frame. Their
    // minimum heights keep them above the ground: at a rise of 1 they stay at 0.9 and 0.8 instead
    // of 0.6 and 0.2.
    const middle = placeIn(root, [
      Math.sin(angle) * wide * open,
      Math.max(0.9, rise * 0.6),
      Math.cos(angle) * wide * open,
    ]);
    const end = placeIn(root, [
      Math.sin(angle) * wide * (open + down * 0.3) + sway,
      Math.max(0.8, rise * 0.2),
      Math.cos(angle) * wide * (open + down * 0.3),
    ]);
    const id = `tendril${index}`;
    limb(id, [rod(start, middle, 1.3, 1.1), rod(middle, end, 1.1, 0.6)], { group: id, weight: 1.3 });
  }
  mass("head", bell, [ball(0, 0, 0, wide, tall * 1.25, wide), cutWhere((_x, y) => y + tall * 0.12)], {
    group: "bell",
    isCalm: true,
  });
  // Just the center of the rim is taken from the bell. The ball itself has the axes of the world,
  // so the rim stays level when the bell tilts.
  put(
    "rim",
    WORLD,
    "own-accessory",
    [ball(...placeIn(bell, [0, -tall * 0.06, 0]), wide * 1.06, 1.5, wide * 1.06)],
    {
      group: "rim",
    },
  );
  return {
    head: childFrame(bell, [0, tall * 0.5, 0]),
    headRadius: wide * 0.86,
    eyes: { apart: 0.42, up: 0 },
    back: [0.4, -0.1, -0.6].map((z) => placeIn(bell, [0, tall * (1.15 - Math.abs(z) * 0.4), z * wide])),
  };
};
