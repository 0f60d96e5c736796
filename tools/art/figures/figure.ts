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

/** A posed skeleton, to which garments add parts. */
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

/** An arm or leg with its three joints: shoulder, elbow and hand, or hip, knee and ankle. */
export interface Limb {
  /** For example "left-arm". Parts of the same limb use it as their group. */
  readonly id: string;
  readonly side: 1 | -1;
  readonly start: Vector;
  readonly joint: Vector;
  readonly end: Vector;
  /** Position and rotation of the hand or foot. */
  readonly tip: Frame;
}
export type DressLimb = (limb: Limb, put: PutPart, look: Look) => void;

/** A piece of clothing, a hat, a weapon or a beard, as a function that adds its parts to the figure. */
export type Garment = (figure: Figure) => void;

export interface Look {
  readonly skin: RampName;
  readonly top: RampName;
  readonly sleeve: RampName;
  readonly legs: RampName;
  readonly boots: RampName;
  readonly hair: RampName;
  readonly hairStyle: HairStyle;
  /** Whether hair is only visible below the rim of a cap. */
  readonly wearsCap?: boolean;
  readonly eyes: RampName;
  readonly glove?: RampName;
  readonly neck?: RampName;
  readonly skirt?: RampName;
  /** The color of spells. */
  readonly magic: RampName;
  /** Additional height in pixels, and a factor for the body's width. */
  readonly tall: number;
  readonly wide: number;
  readonly zoom: number;
  /** How far a fallen body is moved toward the center of the frame, in pixels. */
  readonly lying: number;
  /** Scales the length of steps, so that knees don't poke through a skirt. */
  readonly stride: number;
  readonly sleeveWidth: number;
  readonly hasLegs: boolean;
  /** How far the figure is behind the center of its frame. */
  readonly setBack?: number;
  /** Position of the right hand and direction of the weapon while standing and walking. */
  readonly ready?: Pick<Pose, "rightHand" | "blade">;
  /** Whether the person carries a long object upright while walking. */
  readonly holdsPole?: boolean;
  readonly hasFace: boolean;
  /** Replaces the default face: front, three-quarter and side view. */
  readonly faces?: readonly FaceDrawings[];
  readonly glasses?: RampName;
  readonly hasEars: boolean;
  readonly hasLashes: boolean;
  /** The radius of a swing's arc, and the colors of attack traces. */
  readonly reach: number;
  readonly traces?: TraceColors;
  /** Whether the face is a helmet with two glowing eyes in a dark slit. */
  readonly hasSlitEyes: boolean;
  /** Replaces the default sleeves, trousers or shoes. */
  readonly dressArm?: DressLimb;
  readonly dressLeg?: DressLimb;
  readonly clothes: readonly Garment[];
  readonly headwear: readonly Garment[];
  /** Returns the weapon held during an action. */
  readonly weapon?: (action: string) => Garment | undefined;
}
