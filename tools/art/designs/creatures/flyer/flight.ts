import { snapToPixels } from "../../../figures/solid/camera";
import { rod, type Solid } from "../../../figures/solid/solids";
import { childFrame, type Frame, mix, type Vector } from "../../../figures/solid/vectors";
import type { Stage } from "../stage";

export interface Flight {
  /** The middle of the body, turned as it flies. */
  readonly body: Frame;
  /** How far the wings are raised, -1 to 1. Beaten wings lie on the ground. */
  readonly beat: number;
  /** 0 in the air to 1 on the ground. */
  readonly down: number;
}

/** Hovers, rises with its wings thrown up, dives at its prey, and drops when it is beaten. */
export function flightOf({ pose, root, pixel, coil }: Stage, altitude: number, ground: number): Flight {
  const down = pose.collapse;
  const dive = Math.max(0, pose.reach) * 0.5;
  const rise = altitude * (1 - down) + ground * down + (pose.bob - dive) * (1 - down) + coil * 5;
  return {
    body: snapToPixels(childFrame(root, [0, rise, 0], { x: pose.reach * 3 * (1 - down) - coil * 24 }), pixel),
    beat: pose.spread * (1 - down) - down * 0.5 + coil,
    down,
  };
}

/** Skin or feathers between a shoulder and an edge, as thin as a sheet. `edge` runs from the tip to the body. */
export const membrane = (shoulder: Vector, edge: readonly Vector[], thickness = 1.1): readonly Solid[] =>
  edge
    .slice(1)
    .flatMap((to, index) =>
      [0, 0.34, 0.67, 1].map((share) => rod(shoulder, mix(edge[index]!, to, share), thickness, 0.8)),
    );
