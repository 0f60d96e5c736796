import type { RampName } from "../drawing/palette";
import type { FaceDrawings } from "./face-drawings";
import type { Pose } from "./poses/pose";
import type { PartOptions } from "./render/part";
import type { Solid } from "./solid/solids";
import type { Frame, Vector } from "./solid/vectors";
import type { HairStyle } from "./wardrobe/hair";
import type { TraceColors } from "./wardrobe/traces";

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

/** An arm or a leg: from the shoulder or hip over the elbow or knee to the hand or ankle. */
export interface Limb {
  /** Such as "left-arm"; parts of one limb share it as their group. */
  readonly id: string;
  readonly side: 1 | -1;
  readonly start: Vector;
  readonly joint: Vector;
  readonly end: Vector;
  /** Where the foot or hand is, and how it is turned. */
  readonly tip: Frame;
}
export type DressLimb = (limb: Limb, put: PutPart, look: Look) => void;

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
  /** Hair shows only below the rim of a cap. */
  readonly wearsCap?: boolean;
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
  /** How far the figure stands behind the middle of its frame. */
  readonly setBack?: number;
  /** Where a drawn weapon is carried, and where it points. */
  readonly ready?: Pick<Pose, "rightHand" | "blade">;
  /** Carries something long upright while walking. */
  readonly holdsPole?: boolean;
  readonly hasFace: boolean;
  /** Another face than everybody's: front, three-quarter and side view. */
  readonly faces?: readonly FaceDrawings[];
  readonly glasses?: RampName;
  readonly hasEars: boolean;
  readonly hasLashes: boolean;
  /** Sinks to the knees instead of falling. */
  readonly kneels: boolean;
  /** How far a swing's arc reaches, and what colours blows leave in the air. */
  readonly reach: number;
  readonly traces?: TraceColors;
  /** The whole face of a helmet: two lit eyes in a dark slit. */
  readonly hasSlitEyes: boolean;
  /** Other sleeves, trousers or shoes than the plain ones. */
  readonly dressArm?: DressLimb;
  readonly dressLeg?: DressLimb;
  readonly clothes: readonly Garment[];
  readonly headwear: readonly Garment[];
  /** What is in the hands during an action. */
  readonly weapon?: (action: string) => Garment | undefined;
}
