import type { Paint } from "../drawing/paints";
import { SIDE } from "./materials";
import { beam, stones } from "./objects/facade";
import { hashUnit, scatter } from "./scatter";
import { Surface } from "./surface";
import { TILE } from "./tile-size";
import type { WallFronts } from "./wall-tiles";

/** Draws the front of a wall, two cells wide. The second variant is for every other row of the map. */
type DrawFront = (front: Surface, isFoot: boolean, variant: number) => void;

function wallFronts(draw: DrawFront): WallFronts {
  const both = (isFoot: boolean) => {
    const result = new Surface(SIDE, SIDE);
    for (const variant of [0, 1]) {
      const front = new Surface(SIDE, TILE);
      draw(front, isFoot, variant);
      result.blit(front, 0, variant * TILE);
    }
    return result;
  };
  return { foot: both(true), upper: both(false) };
}

/** A skirting board or plinth along the base of a wall. */
const skirting = (front: Surface, paint: Paint, height = 4) =>
  front.rect(0, TILE - height, SIDE, height, paint, (_, j) => (j === 0 ? 5 : j === height - 1 ? 1 : 3));

/** A timber frame with clay on a stone base. */
export const timberFrame = (plaster: Paint, timber: Paint = "wood") =>
  wallFronts((front, isFoot, variant) => {
    front.rect(0, 0, SIDE, TILE, plaster, 4);
    for (const { x, y, r } of scatter(52, 16, 13, variant + 3, { wrap: false })) {
      front.stamp(x + 7, y + 2, r < 0.5 ? ["3333", ".33"] : ["555", ".55"], plaster);
    }
    if (isFoot) stones(front, 0, 25, SIDE, 7, "stone", variant + 2);
    beam(front, 0, isFoot ? 21 : 28, SIDE, 4, timber);
    for (const x of [0, 32]) beam(front, x, 0, 5, isFoot ? 22 : TILE, timber);
  });

/** Upright boards above a skirting board. */
export const boardedWall = (paint: Paint) =>
  wallFronts((front, isFoot, variant) => {
    front.rect(0, 0, SIDE, TILE, paint, (x, y) => {
      const board = Math.floor(x / 8);
      const tone = hashUnit(board, variant, 5) < 0.3 ? 2 : 3;
      return x % 8 === 7 ? 1 : x % 8 === 0 ? tone + 1 : (y * 3 + board * 7) % 23 === 0 ? 2 : tone;
    });
    if (isFoot) skirting(front, paint, 5);
  });

/** A square post on a stone block, with a brace on each side. */
export function roofPost(paint: Paint, lit: Paint): Surface {
  const post = new Surface(TILE, TILE);
  for (const [from, to] of [
    [9, 2],
    [20, 27],
  ] as const)
    post.line(from, 10, to, 2, paint, 3, 3);
  post.rect(2, 0, 28, 4, lit, (_, j) => [5, 4, 3, 1][j]);
  post.rect(10, 3, 12, 24, lit, (i, j) => (j < 2 ? 1 : [5, 5, 4, 3, 3, 3, 3, 3, 3, 2, 2, 1][i]));
  post.rect(8, 25, 16, 5, "stone", (i, j) => (j === 0 ? 5 : j === 4 ? 1 : i > 12 ? 2 : 3));
  return post.outline().contact(18, 28, 11, 3);
}

/** Stone blocks, with every second row offset by half a block. */
export const masonryWall = (paint: Paint, block = { width: 16, height: 10 }, seed = 6) =>
  wallFronts((front, isFoot, variant) => {
    stones(front, 0, 0, SIDE, TILE, paint, seed + variant, block);
    if (isFoot)
      front.rect(0, 27, SIDE, 5, paint, (x, j) => (j === 0 ? 5 : j === 4 ? 1 : x % 32 === 31 ? 1 : 3));
  });

/** The level of a brick wall at a point. The joints are pale, and every second row is offset by half a brick. */
export function brickTone(x: number, y: number, seed = 0): number {
  const row = Math.floor(y / 4);
  const shifted = (x + (row % 2) * 4) % SIDE;
  if (y % 4 === 3 || shifted % 8 === 7) return 2;
  const tone = hashUnit(Math.floor(shifted / 8), row + seed * 8, 9);
  return tone < 0.16 ? 2 : tone > 0.86 ? 4 : 3;
}

export const brickWall = (paint: Paint, base: Paint = "pave") =>
  wallFronts((front, isFoot, variant) => {
    front.rect(0, 0, SIDE, TILE, paint, (x, y) => brickTone(x, y, variant));
    if (isFoot) skirting(front, base, 4);
  });

/** Painted plaster above a skirting board. */
export const plainWall = (paint: Paint, skirt: Paint = paint) =>
  wallFronts((front, isFoot) => {
    front.rect(0, 0, SIDE, TILE, paint, 3);
    if (isFoot) skirting(front, skirt, 4);
  });

export const framedPanels = (paint: Paint, frame: Paint = "steel") =>
  wallFronts((front, isFoot) => {
    front.rect(0, 0, SIDE, TILE, paint, (x, y) => ((x + y) % 8 === 0 && y % 4 === 0 ? 2 : 3));
    for (const x of [0, 32]) front.rect(x, 0, 3, TILE, frame, (i) => [4, 3, 1][i]);
    if (isFoot) front.rect(0, 28, SIDE, 4, frame, (_, j) => [4, 3, 2, 0][j]);
  });

/**
 * Concrete slabs with holes from their molds, and water stains. In parking garages, a painted band marks the floor.
 */
export const castConcrete = (paint: Paint, band?: Paint) =>
  wallFronts((front, isFoot, variant) => {
    front.rect(0, 0, SIDE, TILE, paint, (x) => (x % 32 === 31 ? 1 : x % 32 === 0 ? 4 : 3));
    for (const x of [6, 25, 38, 57]) front.put(x, 14, paint, 1);
    for (const { x, y, r } of scatter(60, 12, 12, variant + 4, { wrap: false })) {
      front.rect(x, y + 4, 1, 5 + r * 10, paint, 2);
    }
    if (band) {
      front.rect(0, 17, SIDE, 6, band, (x, j) =>
        x % 32 === 31 ? 1 : (x * 5 + j * 11 + variant) % 47 < 2 ? null : j === 0 ? 4 : j === 5 ? 2 : 3,
      );
    }
    if (isFoot) front.rect(0, 28, SIDE, 4, paint, (_, j) => [2, 2, 1, 0][j]);
  });

/** Overlapping corrugated sheets with screws, and rust along their lower edge. */
export const corrugatedWall = (paint: Paint, rust: Paint = "rust") =>
  wallFronts((front, isFoot, variant) => {
    const sheets = variant ? [0, 20, 44, SIDE] : [0, 26, 46, SIDE];
    sheets.slice(0, -1).forEach((from, sheet) => {
      const to = sheets[sheet + 1]!;
      const tone = [0, -1, 0][(sheet + variant) % 3]!;
      front.rect(from, 0, to - from, TILE, paint, (i) => (i === 0 ? 1 : [4, 3, 2, 3][i % 4]! + tone));
      for (let x = from + 3; x < to - 1; x += 8) front.put(x, 4, "steel", 4);
    });
    for (const { x, r } of scatter(62, 8, 7, variant + 8, { wrap: false })) {
      const height = 4 + Math.floor(r * 8);
      front.rect(x, TILE - height, 2, height, rust, (i) => 3 - i);
    }
    if (isFoot) front.rect(0, TILE - 2, SIDE, 2, rust, (_, j) => 2 - j);
  });

export const scrapWall = (paint: Paint, metal: Paint = "steel") =>
  wallFronts((front, isFoot, variant) => {
    front.rect(0, 0, SIDE, TILE, paint, (x) => (x % 9 === 8 ? 1 : x % 9 === 0 ? 4 : 3));
    const sheet = variant ? 8 : 34;
    front.rect(sheet, 3, 21, 17, metal, (i, j) => (j === 0 ? 4 : j === 16 ? 0 : [3, 2, 1, 2][i % 4]!));
    for (const [i, j] of [
      [1, 1],
      [18, 1],
      [1, 14],
      [18, 14],
    ] as const)
      front.put(sheet + i, 3 + j, metal, 5);
    const board = variant ? 36 : 4;
    front.rect(board, 12, 24, 6, "straw", (i, j) => (j === 0 ? 5 : j === 5 ? 1 : i % 11 === 4 ? 2 : 3));
    if (isFoot) front.rect(0, TILE - 3, SIDE, 3, paint, (_, j) => [2, 1, 0][j]);
  });

export const canvasWall = (paint: Paint, thread: Paint = "straw") =>
  wallFronts((front, isFoot, variant) => {
    front.rect(0, 0, SIDE, TILE, paint, (x, y) => {
      const fold = Math.sin((x + variant * 9) * 0.39) + Math.sin((x + 7) * 0.196) * 0.7 + (y > 20 ? 0.2 : 0);
      return fold > 0.95 ? 4 : fold < -0.95 ? 1 : fold < -0.3 ? 2 : 3;
    });
    const patch = variant ? 40 : 14;
    front.rect(patch, 13, 9, 8, thread, (i, j) =>
      i === 0 || j === 0 || i === 8 || j === 7 ? ((i + j) % 2 ? 1 : 3) : 3,
    );
    if (isFoot) front.rect(0, TILE - 2, SIDE, 2, paint, (_, j) => 1 - j);
  });

interface HullOptions {
  /** The color of a light in every second panel. */
  readonly light?: Paint;
  /** Whether every second row has dark windows instead of the recess. */
  readonly glazed?: boolean;
  /** Whether the wall is dented, with cracks and rust. */
  readonly torn?: boolean;
}

/** Metal plates. Every second panel has a recess, and the others can have a light. */
export const hullWall = (paint: Paint, { light, glazed = false, torn = false }: HullOptions = {}) =>
  wallFronts((front, isFoot, variant) => {
    front.rect(0, 0, SIDE, TILE, paint, (x, y) => {
      const i = x % 32;
      return i === 31 ? 1 : i === 0 ? 5 : y === 13 ? 5 : y === 12 ? 1 : i === 30 ? 2 : y < 12 ? 4 : 3;
    });
    for (const x of [3, 28, 35, 60]) front.put(x, 16, paint, 1);
    const field = variant ? 32 : 0;
    front.rect(field + 9, 17, 14, 5, paint, (i, j) => (j === 0 || i === 0 ? 1 : j === 4 || i === 13 ? 4 : 2));
    if (glazed && !variant) {
      front.rect(2, 14, 28, 13, paint, (i, j) => (i === 0 || j === 0 ? 1 : i === 27 || j === 12 ? 5 : 2));
      front.rect(4, 16, 24, 9, "night", (i, j) => ((i + j) % 17 < 3 ? 3 : j < 2 ? 0 : 1));
      for (const [x, y] of [
        [8, 19],
        [15, 22],
        [23, 18],
      ] as const)
        front.put(x, y, "steel", 5);
    }
    if (light)
      front.rect(32 - field + 8, 17, 16, 3, light, (i, j) => (i === 0 || i === 15 ? 2 : j === 1 ? 5 : 4));
    if (torn) {
      const dent = variant ? 5 : 38;
      front.rect(dent, 15, 19, 9, paint, (i, j) => (hashUnit(i >> 1, j >> 1, variant) < 0.45 ? 2 : null));
      front.line(dent + 2, 15, dent + 9, 23, paint, 1).line(dent + 9, 23, dent + 17, 18, paint, 1);
      front.rect(dent + 8, 22, 2, 7, "rust", (i) => 3 - i);
    }
    if (isFoot) front.rect(0, TILE - 4, SIDE, 4, paint, (_, j) => [1, 2, 1, 0][j]);
  });
