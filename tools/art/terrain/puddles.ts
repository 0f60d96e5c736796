/*
 * Builds a surface that lays four puddle shapes of a liquid over a ground, with the edge settings
 * from puddle.
 */
import type { Paint } from "../drawing/paints";
import { cellPatches, ovals } from "./cell-patches";
import { puddle } from "./flat-edges";
import type { Surface } from "./surface";

/** Four different puddles. None reaches the edge of its cell. */
const PUDDLES = [
  ovals([
    [14, 16, 10, 7],
    [22, 20, 7, 5],
  ]),
  ovals([
    [11, 12, 7, 5],
    [21, 21, 8, 6],
  ]),
  ovals([[17, 15, 12, 9]]),
  ovals([
    [10, 20, 7, 5],
    [20, 13, 9, 6],
  ]),
] as const;

/**
 * wobble stands after the spread, so 1.5 wins over a value that puddle may set.
 */
export const puddles = (ground: Surface, liquid: Surface, paint: Paint): Surface =>
  cellPatches(PUDDLES, { ...puddle(ground, liquid, paint), wobble: 1.5 });
