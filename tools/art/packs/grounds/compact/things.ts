import type { Paint } from "../../../drawing/paints";
import { corners } from "../../../terrain/corners";
import { stones } from "../../../terrain/objects/facade";
import { foliage } from "../../../terrain/objects/foliage";
import { drum } from "../../../terrain/objects/shapes";
import { cell, post } from "../../../terrain/small/small-thing";
import type { Surface } from "../../../terrain/surface";
import { TILE } from "../../../terrain/tile-size";
import { type DrawCompact, keepRanges } from "./excerpt";

/** Objects of one cell that aren't part of a larger picture. */

/** A table top or a sign board on two legs. Adjacent tables look like one long table. */
export const onLegs =
  (columns: string, rows: string, legs = 7, paint?: Paint): DrawCompact =>
  (whole, own) => {
    const top = keepRanges(whole, columns, rows);
    const result = cell();
    const foot = TILE - 2;
    for (const x of [4, 25]) post(result, x, foot - legs, legs, 4, paint ?? own);
    result.outline();
    result.blit(top, Math.round((TILE - top.w) / 2), foot - legs - top.h);
    return result.floorShadow(2, foot - 2, TILE - 3, 4, 1);
  };

/** A low stone well with a winch. */
export const smallWell: DrawCompact = (_whole, paint) => {
  const result = cell();
  for (const x of [3, 26]) result.rect(x, 1, 3, 17, "wood", (i) => 5 - i * 2);
  result.rect(2, 2, 28, 3, "wood", (_, j) => [5, 4, 2][j]);
  result.rect(13, 1, 6, 5, "bone", (i) => (i % 2 ? 2 : 5));
  drum(result, 16, 18, 14, 8, 4, paint, 0, 4);
  for (const [x, y] of corners("4,22 11,24 19,24 26,22 7,26 15,28 23,26")) result.rect(x, y, 1, 3, paint, 1);
  result.line(3, 24, 15, 27, paint, 2).line(16, 27, 28, 24, paint, 1);
  result.ball(16, 18, 14, 5, paint, (a, b) => (a + b < -0.2 ? 6 : 4));
  result.ball(16, 18, 10.5, 3.2, "water", (_, b) => (b < -0.1 ? 0 : 2));
  result.outline();
  result.rect(16, 6, 1, 5, "bone", 4);
  result.rect(12, 10, 8, 8, "wood", (i, j) => (j === 2 || j === 6 ? null : i < 2 ? 5 : i > 5 ? 2 : 4));
  result.rect(12, 12, 8, 1, "steel", 4).rect(12, 16, 8, 1, "steel", 2);
  return result.contact(17, 28, 15, 2);
};

/** A fire in a stone wall, under a shelf. Two adjacent ones look like one wide fireplace. */
export const smallHearth: DrawCompact = (whole) => {
  const result = cell();
  stones(result, 0, 0, TILE, 30, "stone", 2, { width: 16, height: 8 });
  result.rect(0, 1, TILE, 5, "wood", (_, j) => [5, 4, 3, 2, 0][j]);
  result.rect(5, 10, 22, 18, "night", (i, j) => (j < 2 && (i < 3 || i > 18) ? null : j > 15 ? 2 : 0));
  result.rect(0, 28, TILE, 2, "stone", (_, j) => (j ? 1 : 5));
  const fire = keepRanges(whole, "38-56", "57-66 76-83");
  return result.blit(fire, 7, 12);
};

export const youngTree: DrawCompact = (_whole, paint) => {
  const result = cell();
  result.rect(13, 19, 6, 11, "wood", (i) => [5, 4, 4, 3, 2, 1][i]);
  result.rect(11, 28, 10, 2, "wood", (i) => (i < 4 ? 4 : 2));
  const crown = cell();
  const blobs = corners("9,14 23,14 16,9 16,15").map(([x, y]) => [x, y, 8] as const);
  foliage(crown, blobs, paint, 5);
  return result.outline().blit(crown.outline(), 0, 0).contact(17, 29, 10, 2);
};

/** The trunk of a bare tree with a few low branches. */
export const youngDeadTree: DrawCompact = (_whole, paint) => {
  const result = cell();
  result.poly(corners("13,12 18,12 18,24 21,30 10,30 13,24"), paint, (x) => (x < 14 ? 5 : x < 17 ? 4 : 2));
  for (const [fromX, fromY, toX, toY] of [
    [14, 16, 6, 8],
    [8, 10, 2, 9],
    [9, 11, 9, 3],
    [16, 14, 17, 4],
    [17, 7, 21, 1],
    [17, 9, 13, 2],
    [17, 17, 25, 9],
    [23, 11, 24, 4],
    [24, 10, 30, 8],
  ] as const)
    result.line(fromX, fromY, toX, toY, paint, toX < 15 ? 4 : 3, fromY > 13 ? 2 : 1);
  return result.outline({ lit: 2 }).contact(17, 29, 9, 2);
};

/** The front of a car: as wide as the cell, and as high as a person's chest. */
const carFront =
  (isBurnt: boolean): DrawCompact =>
  (_whole, paint) => {
    const result = cell();
    for (const x of [2, 24]) result.rect(x, 23, 6, 7, "night", (i, j) => (j > 5 ? 0 : i < 2 ? 3 : 1));
    result.poly(corners("8,1 24,1 29,13 3,13"), paint, (x, y) => (y < 3 ? 6 : x > 24 ? 2 : 4));
    result.poly(corners("9,4 23,4 26,12 6,12"), "night", (x, y) =>
      (isBurnt ? y < 6 : (x + y) % 13 < 3) ? 4 : 1,
    );
    result.rect(1, 13, 30, 7, paint, (i, j) => (j === 0 ? 6 : i === 15 && j > 1 ? 2 : i > 24 ? 3 : 5));
    result.rect(0, 19, 32, 8, paint, (i, j) => (j === 0 ? 5 : j > 6 ? 1 : i > 27 ? 2 : 3));
    result.rect(9, 20, 14, 4, "night", (i) => (i % 3 === 2 ? 3 : 0));
    for (const x of [3, 25]) {
      result.rect(x, 20, 4, 4, isBurnt ? "night" : "bone", (i, j) => (isBurnt ? 1 : i + j < 3 ? 6 : 3));
    }
    result.rect(0, 25, 32, 2, "steel", (i, j) => (i > 20 && i < 24 ? null : 4 - j * 2));
    result.outline();
    const [bare, rust] = isBurnt ? (["ash", "night"] as const) : (["rust", "rust"] as const);
    for (const [x, y] of corners("4,15 18,16 7,17 21,14")) result.stamp(x, y, [".43.", "3423", ".2.."], bare);
    result.stamp(10, 1, ["23.2", ".2.."], rust);
    return result.floorShadow(1, 28, 31, 3, 1);
  };
export const carWreckAhead = carFront(false);
export const burntCarAhead = carFront(true);

/** Steps that continue in the adjacent cells. */
export const steps: DrawCompact = (_whole, paint) =>
  cell().rect(0, 0, TILE, TILE, paint, (_, j) => [5, 5, 4, 4, 3, 2, 1, 0][j % 8]);

/** Draws a different object, because the one on the maps is too large to be recognizable in one cell. */
export const instead =
  (draw: (paint: Paint) => Surface, compact: DrawCompact): DrawCompact =>
  (_whole, paint) =>
    compact(draw(paint), paint);
