import type { Paint } from "../../drawing/paints";
import { hashUnit } from "../scatter";
import type { Surface } from "../surface";

/** The parts of house fronts and inner walls. */

/** The level of a tiled roof at a point: round tiles of 8 × 8 pixels, with every second row offset by half a tile. */
export function shingle(x: number, y: number, base = 3, seed = 1): number {
  const row = Math.floor(y / 8);
  const shifted = x + (row & 1 ? 4 : 0);
  const left = ((shifted % 8) + 8) % 8;
  const top = ((y % 8) + 8) % 8;
  const chance = hashUnit(Math.floor(shifted / 8), row, seed);
  // Some tiles are darker or lighter than the others.
  const tone = chance < 0.07 ? -1 : chance > 0.965 ? 1 : 0;
  const isCorner = (top === 7 && (left < 2 || left > 5)) || (top === 6 && (left === 0 || left === 7));
  if (isCorner) return base - 3;
  if (top === 7) return base - 2;
  if (left === 7) return base - 1 + Math.min(0, tone);
  if (top === 0) return base - 1;
  const isRim = (top === 6 && left < 6) || (left === 1 && top > 2);
  return isRim ? base + 1 + Math.min(0, tone) : base + tone;
}

/** The level of a thatched roof at a point: bundles of straw in rows with uneven lower edges. */
export function thatch(x: number, y: number): number {
  const row = Math.floor(y / 16);
  const inRow = y - row * 16;
  const ragged = 15 - Math.floor(hashUnit(Math.floor(x / 2), row, 4) * 3);
  if (inRow >= ragged) return inRow === ragged ? 1 : 2;
  const stalk = hashUnit(x, row, 5);
  if (inRow < 2 || stalk < 0.2) return 2;
  return stalk > (inRow > 10 ? 0.5 : 0.78) ? 4 : 3;
}

/** A vertical or horizontal timber beam, with a light edge and a dark one. */
export function beam(
  house: Surface,
  x: number,
  y: number,
  width: number,
  height: number,
  ramp: Paint = "wood",
): Surface {
  const isUpright = height > width;
  const thickness = isUpright ? width : height;
  return house.rect(x, y, width, height, ramp, (i, j) => {
    const across = isUpright ? i : j;
    if (across === 0) return 4;
    if (across === thickness - 1) return 1;
    return across === thickness - 2 ? 2 : 3;
  });
}

interface StoneSize {
  readonly width: number;
  readonly height: number;
}

/** Rows of stones, with every second row offset by half a stone. */
export function stones(
  house: Surface,
  x: number,
  y: number,
  width: number,
  height: number,
  ramp: Paint = "stone",
  seed = 1,
  stone: StoneSize = { width: 12, height: 6 },
): void {
  for (let j = 0; j < height; j++) {
    const row = Math.floor(j / stone.height);
    const top = j % stone.height;
    for (let i = 0; i < width; i++) {
      const shifted = i + (row & 1 ? stone.width / 2 : 0);
      const left = shifted % stone.width;
      const isJoint = left === stone.width - 1 || top === stone.height - 1;
      const isDark = hashUnit(Math.floor(shifted / stone.width), row, seed) < 0.3;
      house.put(x + i, y + j, ramp, isJoint ? 1 : (top === 0 || left === 0 ? 4 : 3) - (isDark ? 1 : 0));
    }
  }
}

interface WindowOptions {
  readonly width?: number;
  readonly height?: number;
  readonly lit?: boolean;
  readonly shutter?: Paint | null;
}

/** Unlit windows reflect the sky in diagonal stripes, lit ones glow. */
function glassLevel(x: number, y: number, lit: boolean): number {
  if (lit) return y < 5 ? 4 : 5;
  const stripe = (x + y) % 15;
  if (y < 3) return 1;
  return stripe < 4 ? 4 : stripe === 6 ? 3 : 2;
}

export function window(
  house: Surface,
  x: number,
  y: number,
  { width = 18, height = 20, lit = false, shutter = "blue" }: WindowOptions = {},
): void {
  house.rect(x - 2, y - 2, width + 4, height + 4, "wood", 1);
  house.rect(x - 1, y - 1, width + 2, height + 2, "wood", (i, j) => (i === 0 || j === 0 ? 4 : 3));
  house.rect(x + 1, y + 1, width - 2, height - 2, lit ? "gold" : "steel", (i, j) => glassLevel(i, j, lit));
  house.rect(x + width / 2 - 1, y, 2, height, "wood", (i) => (i ? 2 : 4));
  house.rect(x, y + height / 2 - 1, width, 2, "wood", (_, j) => (j ? 2 : 4));
  if (shutter) {
    for (const left of [x - 10, x + width + 2]) {
      house.rect(left, y - 2, 8, height + 4, shutter, (i, j) => {
        if (i === 0 || j === 0) return 5;
        if (i === 7 || j === height + 3) return 1;
        return j % 4 === 1 ? 2 : j % 4 === 2 ? 4 : 3;
      });
    }
  }
  house.rect(x - 3, y + height + 2, width + 6, 3, "wood", (_, j) => [5, 3, 1][j]);
  house.shade(x - 2, y + height + 5, width + 6, 1, -1);
}

const BLOSSOM = [".5..", "5x54", "3434", ".23."];
const LEAVES = ["....", ".43.", "4324", "2.32"];

export function flowerbox(house: Surface, x: number, y: number, width: number): void {
  house.rect(x, y, width, 5, "wood", (_, j) => [4, 3, 3, 2, 1][j]);
  for (let i = 0; i < width - 2; i += 4) {
    const isBlossom = i % 8 !== 0;
    house.stamp(x + i, y - 4, isBlossom ? BLOSSOM : LEAVES, isBlossom ? "pink" : "leaf", {
      x: ["gold", 5],
      3: ["leaf", 3],
      2: ["leaf", 2],
    });
  }
}

interface DoorOptions {
  readonly width?: number;
  readonly height?: number;
  readonly ramp?: Paint;
}

/** Whether a point is inside a round arch. Its straight sides start at the row `rise`. */
const isUnderArch = (x: number, y: number, width: number, rise: number, roundness: number) =>
  y >= rise || (x - width / 2 + 0.5) ** 2 + ((y - rise) * roundness) ** 2 <= (width / 2) ** 2;

/** A plank door with two iron bands, in a stone frame with a width of four pixels. */
export function door(
  house: Surface,
  x: number,
  y: number,
  { width = 24, height = 38, ramp = "wood" }: DoorOptions = {},
): void {
  for (let j = -4; j < height; j++) {
    for (let i = -4; i < width + 4; i++) {
      if (!isUnderArch(i + 4, j + 4, width + 8, 12, 1.55)) continue;
      const isJoint = (j + 40) % 8 === 0 || (j < 4 && (i + 40) % 7 === 0);
      house.put(x + i, y + j, "stone", (i >= width ? 2 : 4) - (isJoint ? 2 : 0));
    }
  }
  const isLeaf = (i: number, j: number) => isUnderArch(i, j, width, 8, 1.5);
  for (let j = 0; j < height; j++) {
    for (let i = 0; i < width; i++) {
      if (!isLeaf(i, j)) continue;
      const isShaded = i === 0 || !isLeaf(i, j - 1) || !isLeaf(i, j - 2);
      const plank = i % 6;
      house.put(x + i, y + j, ramp, isShaded ? 0 : plank === 5 ? 1 : plank === 0 ? 4 : 3);
    }
  }
  for (const band of [13, height - 8]) {
    house.rect(x + 1, y + band, width - 6, 3, "steel", (_, j) => [3, 2, 0][j]);
    for (const rivet of [4, 12]) house.put(x + rivet, y + band, "steel", 5);
  }
  house.stamp(x + width - 6, y + 22, [".54.", "5..3", ".32."], "gold");
}
