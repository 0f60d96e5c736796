import type { Paint } from "../../drawing/paints";
import { Surface } from "../../terrain/surface";
import type { Genre } from "../genre";

/** What one frame of an object shows. */
export interface ObjectLook {
  readonly width: number;
  readonly height: number;
  readonly body: Paint;
  readonly accent: Paint;
  /** From 0, shut, to 1. */
  readonly open: number;
  /** Whether it shines: 0 or 1. */
  readonly glow: number;
  /** How far a movement that repeats has come, from 0 up to 1. */
  readonly phase: number;
}

export type DrawObject = (look: ObjectLook) => Surface;
/** One shape in the accent of every genre. */
export type ObjectShape = Readonly<Record<Genre, DrawObject>>;

/** Objects stand on the line 4 pixels above the lower edge, in the middle of their frame. */
const GROUND_MARGIN = 4;

export interface Stage {
  readonly thing: Surface;
  readonly middle: number;
  readonly ground: number;
}

export const stageOf = ({ width, height }: ObjectLook): Stage => ({
  thing: new Surface(width, height),
  middle: width / 2,
  ground: height - GROUND_MARGIN,
});

/** The frame of a movement that repeats, 0 to 5. */
export const frameOf = ({ phase }: ObjectLook) => Math.round(phase * 6) % 6;

/** A swing to and fro over one whole movement, from -1 to 1. */
export const sway = (phase: number, shift = 0): number => Math.sin((phase + shift) * Math.PI * 2);
