import type { Paint } from "../../drawing/paints";
import { Surface } from "../../terrain/surface";
import type { Genre } from "../genre";

/** The state of an object in one frame. */
export interface ObjectLook {
  readonly width: number;
  readonly height: number;
  readonly body: Paint;
  readonly accent: Paint;
  /** 0 is closed, 1 is open. */
  readonly open: number;
  /** 1 if the object shines, otherwise 0. */
  readonly glow: number;
  /** Phase of a repeating movement, from 0 to 1. */
  readonly phase: number;
}

export type DrawObject = (look: ObjectLook) => Surface;
/** Draw functions for one shape in all genres. */
export type ObjectShape = Readonly<Record<Genre, DrawObject>>;

/** The base of objects is 4 pixels above the bottom edge, in the middle of their frame. */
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

/** The frame of a repeating movement, from 0 to 5. */
export const frameOf = ({ phase }: ObjectLook) => Math.round(phase * 6) % 6;

/** A sine wave with one period per movement, from -1 to 1. */
export const sway = (phase: number, shift = 0): number => Math.sin((phase + shift) * Math.PI * 2);
