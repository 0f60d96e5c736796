/*
 * Returns one anatomy per member instead of one for the whole creature. Index 0 is the leader at
 * the center, and the others circle it as the stride advances.
 */
import { ball, rod } from "../../../figures/solid/solids";
import { childFrame } from "../../../figures/solid/vectors";
import type { Anatomy, DrawBody } from "../stage";

const TURN = Math.PI * 2;

/** Small bodies with tails that circle their leader, and drop one by one. */
export const paintSwarm: DrawBody = ({ metrics, pose, root, mass }) => {
  const { halfWidth, height, members } = metrics;
  const spread = Math.min(halfWidth, 3.8) * (1.9 + 1.9 * pose.scatter);
  return Array.from({ length: members }, (_, index): Anatomy => {
    // The followers divide the turn evenly: with five members, indexes 1 to 4 are a quarter turn
    // apart. A stride of 1 brings them back to their start.
    const angle = ((index - 1) / (members - 1)) * TURN + TURN * pose.stride;
    const isLeader = index === 0;
    const r = halfWidth * (isLeader ? 1.2 : 0.86 + 0.06 * (index % 3));
    // Each member starts to fall a little after the one before. The leader is down at a collapse
    // of 0.625, member 5 at 1.
    const fallen = Math.min(1, Math.max(0, pose.collapse * 1.6 - index * 0.12));
    // Odd members fly above the leader and even ones below it.
    const flight =
      height * (isLeader ? 2.2 : 2.1 + (index % 2 ? 1.5 : -1.3) + Math.sin(angle * 2) * 0.4) + pose.bob;
    const radius = isLeader ? 0 : spread * (0.85 + 0.25 * (index % 2));
    const place = [
      Math.cos(angle) * radius,
      flight * (1 - fallen) + r * 0.7,
      Math.sin(angle) * radius,
    ] as const;
    const body = childFrame(root, place, { z: fallen * 150 });
    const id = `member${index}`;
    const wag = Math.sin(TURN * (pose.stride * 3 + index * 0.3)) * r * 0.6;
    mass(
      id,
      body,
      [ball(0, 0, 0, r, r * 0.92, r), rod([0, -r * 0.1, -r * 0.5], [wag, r * 0.2, -r * 2.1], r * 0.62, 0.5)],
      {
        group: id,
        blend: 1,
        isCalm: true,
        paint: (_x, y, z) => (z < -r * 1.25 || (y < -r * 0.45 && z > 0) ? "own-accessory" : undefined),
      },
    );
    return { head: body, headRadius: r, eyes: { apart: 0.46, up: 0.15 }, back: [] };
  });
};
