import type { CreatureDesign } from "@halvane/shared/content/designs/creatures/creature-design";
import type { CreatureMetrics } from "@halvane/shared/content/designs/creatures/creature-metrics";
import type { CreaturePose } from "@halvane/shared/content/designs/creatures/creature-poses";
import type { PutPart } from "../../figures/figure";
import type { PartOptions } from "../../figures/render/part";
import type { Solid } from "../../figures/solid/solids";
import type { Frame, Vector } from "../../figures/solid/vectors";

/** What a body needs to know of one frame, and the ways to add to it. */
export interface Stage {
  readonly design: CreatureDesign;
  readonly metrics: CreatureMetrics;
  readonly pose: CreaturePose;
  /** The ground below the body, turned to where it looks. */
  readonly root: Frame;
  /** The place in a walk or run, 0 to 1; absent in all other actions. */
  readonly step?: number;
  readonly put: PutPart;
  /** A piece of the body, with its surface and markings. */
  readonly mass: (id: string, frame: Frame, solids: readonly Solid[], options?: PartOptions) => void;
  /** Legs, arms and tails, which lie a little in the dark. */
  readonly limb: (id: string, solids: readonly Solid[], options?: PartOptions) => void;
}

/** Where a body carries its eyes, horns and spines. */
export interface Anatomy {
  readonly head: Frame;
  readonly headRadius: number;
  /** How far the eyes lie apart and above the middle of the head, as shares of its radius. */
  readonly eyes?: { readonly apart: number; readonly up: number };
  /** The line of the back, from the neck to the tail. */
  readonly back: readonly Vector[];
}

export type DrawBody = (stage: Stage) => Anatomy | readonly Anatomy[];

const TURN = Math.PI * 2;

/** One foot: half of the cycle on the ground, sliding back under the body, half in the air. */
export function footStep(phase: number, stride: number, height: number): readonly [number, number] {
  const part = ((phase % 1) + 1) % 1;
  if (part < 0.5) return [stride * (1 - 4 * part), 0];
  const air = (part - 0.5) * TURN;
  return [-stride * Math.cos(air), height * Math.sin(air)];
}
