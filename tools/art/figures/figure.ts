import type { RampName } from "../drawing/palette";
import type { Pose } from "./poses/pose";
import type { PartOptions } from "./render/part";
import type { Solid } from "./solid/solids";
import type { Frame, Vector } from "./solid/vectors";
import type { HairStyle } from "./wardrobe/hair";

export type PutPart = (
  id: string,
  frame: Frame,
  ramp: RampName,
  solids: readonly Solid[],
  options?: PartOptions,
) => void;

/** A posed skeleton, as the pieces of the wardrobe see it. */
export interface Figure {
  readonly look: Look;
  readonly pose: Pose;
  readonly put: PutPart;
  readonly root: Frame;
  readonly torso: Frame;
  readonly pelvis: Frame;
  readonly head: Frame;
  readonly hands: { readonly left: Vector; readonly right: Vector };
}

/** A piece of clothing, a hat, a weapon or a beard: it adds parts to the figure. */
export type Garment = (figure: Figure) => void;

/** All that a new person needs. */
export interface Look {
  readonly skin: RampName;
  readonly top: RampName;
  readonly sleeve: RampName;
  readonly legs: RampName;
  readonly boots: RampName;
  readonly hair: RampName;
  readonly hairStyle: HairStyle;
  readonly eyes: RampName;
  readonly glove?: RampName;
  readonly neck?: RampName;
  readonly skirt?: RampName;
  /** The colour of this person's spells. */
  readonly magic: RampName;
  /** Added height, in pixels; and how broad the body is. */
  readonly tall: number;
  readonly wide: number;
  readonly zoom: number;
  /** Moves the lying body toward the middle of the frame. */
  readonly lying: number;
  /** Shortens the steps, so that knees don't come through a skirt. */
  readonly stride: number;
  readonly sleeveWidth: number;
  readonly hasLegs: boolean;
  /** Carries something long upright while walking. */
  readonly holdsPole?: boolean;
  readonly hasFace: boolean;
  readonly hasEars: boolean;
  readonly hasLashes: boolean;
  /** Sinks to the knees instead of falling. */
  readonly kneels: boolean;
  /** How far a swing's arc reaches. */
  readonly reach: number;
  /** The whole face of a helmet: two lit eyes in a dark slit. */
  readonly hasSlitEyes: boolean;
  readonly clothes: readonly Garment[];
  readonly headwear: readonly Garment[];
  /** What is in the hands during an action. */
  readonly weapon?: (action: string) => Garment | undefined;
}
