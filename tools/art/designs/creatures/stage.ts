import type { CreatureDesign } from "@halvane/shared/content/designs/creatures/creature-design";
import type { CreaturePose } from "@halvane/shared/content/designs/creatures/creature-poses";
import type { RampName } from "../../drawing/palette";
import type { PutPart } from "../../figures/figure";
import type { PartOptions } from "../../figures/render/part";
import { snapToPixels, tipBack } from "../../figures/solid/camera";
import type { Solid } from "../../figures/solid/solids";
import type { Frame, Vector } from "../../figures/solid/vectors";

/** The second colour of a design. */
export const ACCENT: RampName = "own-accessory";

export interface MassOptions extends PartOptions {
  /** Where the body is paler: belly, muzzle, throat. A design without a feature has its second colour there. */
  readonly isPale?: (x: number, y: number, z: number) => boolean;
}

/**
 * What a body needs to know of one frame, and the ways to add to it. Everything is drawn in medium size: within 18
 * pixels of the middle and 33 above the ground, so that the large ones fit into their frame too.
 */
export interface Stage {
  readonly design: CreatureDesign;
  readonly pose: CreaturePose;
  /** The ground below the body, turned to where it looks. */
  readonly root: Frame;
  /** The place in a walk or run, 0 to 1; absent in all other actions. */
  readonly step?: number;
  /** 1 while it draws back to strike, else 0. */
  readonly coil: number;
  /** How much a pixel of the picture measures here. */
  readonly pixel: number;
  readonly put: PutPart;
  /** A piece of the body, with its surface and markings. */
  readonly mass: (id: string, frame: Frame, solids: readonly Solid[], options?: MassOptions) => void;
  /** Legs, arms and tails, which lie a little in the dark. */
  readonly limb: (id: string, solids: readonly Solid[], options?: PartOptions) => void;
}

/** Where a body carries its eyes, horns and spines. */
export interface Anatomy {
  readonly head: Frame;
  readonly headRadius: number;
  /** How far the eyes lie apart and above the middle of the head, as shares of its radius. Machines have lenses. */
  readonly eyes?: { readonly apart: number; readonly up: number; readonly isShining?: boolean };
  /** The line of the back, from the neck to the tail. */
  readonly back: readonly Vector[];
}

export type DrawBody = (stage: Stage) => Anatomy | readonly Anatomy[];

export const SIDES = [1, -1] as const;

/** A head on whole pixels, tipped toward the player so that its face can be seen. */
export const headFrame = ({ pixel }: Stage, frame: Frame, tip = 8): Frame =>
  snapToPixels(tipBack(frame, tip), pixel);

const TURN = Math.PI * 2;

/** One foot: half of the cycle on the ground, sliding back under the body, half in the air. */
export function footStep(phase: number, stride: number, height: number): readonly [number, number] {
  const part = ((phase % 1) + 1) % 1;
  if (part < 0.5) return [stride * (1 - 4 * part), 0];
  const air = (part - 0.5) * TURN;
  return [-stride * Math.cos(air), height * Math.sin(air)];
}
