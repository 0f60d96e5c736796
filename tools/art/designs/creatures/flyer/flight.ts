import { snapToPixels } from "../../../figures/solid/camera";
import { rod, type Solid } from "../../../figures/solid/solids";
import { childFrame, type Frame, mix, type Vector } from "../../../figures/solid/vectors";
import type { Stage } from "../stage";

export interface Flight {
  /** The frame of the body, rotated in flight. */
  readonly body: Frame;
  /** How far the wings are raised, from -1 to 1. A defeated creature's wings are on the ground. */
  readonly beat: number;
  /** 0 is in the air, 1 is on the ground. */
  readonly down: number;
}

/** Moves a flying body: it hovers, rises with raised wings, dives at its target, and drops when defeated. */
export function flightOf({ pose, root, pixel, windUp }: Stage, altitude: number, ground: number): Flight {
  const down = pose.collapse;
  const dive = Math.max(0, pose.reach) * 0.5;
  const rise = altitude * (1 - down) + ground * down + (pose.bob - dive) * (1 - down) + windUp * 5;
  return {
    body: snapToPixels(
      childFrame(root, [0, rise, 0], { x: pose.reach * 3 * (1 - down) - windUp * 24 }),
      pixel,
    ),
    beat: pose.spread * (1 - down) - down * 0.5 + windUp,
    down,
  };
}

/** A thin wing surface between a shoulder and an edge. `edge` goes from the tip to the body. */
export const membrane = (shoulder: Vector, edge: readonly Vector[], thickness = 1.1): readonly Solid[] =>
  edge
    .slice(1)
    .flatMap((to, index) =>
      [0, 0.34, 0.67, 1].map((share) => rod(shoulder, mix(edge[index]!, to, share), thickness, 0.8)),
    );
