import type { CreatureDesign } from "@halvane/shared/content/designs/creatures/creature-design";
import type { CreaturePose } from "@halvane/shared/content/designs/creatures/creature-poses";
import type { RampName } from "../../drawing/palette";
import type { PutPart } from "../../figures/figure";
import type { PartOptions } from "../../figures/render/part";
import { snapToPixels, tipBack } from "../../figures/solid/camera";
import type { Solid } from "../../figures/solid/solids";
import type { Frame, Vector } from "../../figures/solid/vectors";

/** The second color of a design. */
export const ACCENT: RampName = "own-accessory";

export interface MassOptions extends PartOptions {
  /**
   * Lighter areas such as belly, muzzle and throat. If a design has no feature, these areas have its second color.
   */
  readonly isPale?: (x: number, y: number, z: number) => boolean;
}

/**
 * The state of one frame, and functions for adding parts to it. Everything is drawn at medium size, within 18 pixels
 * of the center and 33 above the ground, so that large creatures also fit into their frame.
 */
export interface Stage {
  readonly design: CreatureDesign;
  readonly pose: CreaturePose;
  /** The frame on the ground below the body, rotated to its heading. */
  readonly root: Frame;
  /** Phase of a walk or run, from 0 to 1; undefined in all other actions. */
  readonly step?: number;
  /** 1 during the wind-up of an attack, otherwise 0. */
  readonly windUp: number;
  /** The size of a pixel, in units of the model. */
  readonly pixel: number;
  readonly put: PutPart;
  /** Adds a part of the body with its surface and markings. */
  readonly mass: (id: string, frame: Frame, solids: readonly Solid[], options?: MassOptions) => void;
  /** Adds legs, arms or tails, which are slightly darker. */
  readonly limb: (id: string, solids: readonly Solid[], options?: PartOptions) => void;
}

/** Positions of eyes, horns and spines. */
export interface Anatomy {
  readonly head: Frame;
  readonly headRadius: number;
  /**
   * Distance between the eyes and their height above the head's center, relative to its radius. Not set for machines,
   * which have lenses.
   */
  readonly eyes?: { readonly apart: number; readonly up: number; readonly isShining?: boolean };
  /** The line of the back, from the neck to the tail. */
  readonly back: readonly Vector[];
}

export type DrawBody = (stage: Stage) => Anatomy | readonly Anatomy[];

export const SIDES = [1, -1] as const;

/** Aligns a head with whole pixels, and tilts it toward the player so that its face is visible. */
export const headFrame = ({ pixel }: Stage, frame: Frame, tip = 8): Frame =>
  snapToPixels(tipBack(frame, tip), pixel);

const TURN = Math.PI * 2;

/**
 * Position of a foot. It slides back on the ground for half of the cycle, and moves forward in the air for the other
 * half.
 */
export function footStep(phase: number, stride: number, height: number): readonly [number, number] {
  const part = ((phase % 1) + 1) % 1;
  if (part < 0.5) return [stride * (1 - 4 * part), 0];
  const air = (part - 0.5) * TURN;
  return [-stride * Math.cos(air), height * Math.sin(air)];
}
