import type { Paint } from "../../drawing/paints";
import { scatter } from "../scatter";
import { Surface } from "../surface";
import { beam, door, flowerbox, shingle, stones, window } from "./facade";
import { type Blob, foliage } from "./foliage";

/**
 * Houses of five by five map cells in three-quarter view, the door in the middle column. The eaves throw a
 * broad shadow on the wall, which gives most of the depth.
 */
const SIZE = 160;
const LEFT = 7;
const RIGHT = SIZE - 8;
const RIDGE = 20;
const EAVE = 88;
const FOOT = 149;
const MIDDLE = 80;
const GABLE_TOP = EAVE - 54;

interface HouseLook {
  roof: Paint;
  wall: Paint;
  seed?: number;
  /** Distance of the chimney from the left edge of the roof; none when absent. */
  chimney?: number;
  flowers?: boolean;
  ivy?: boolean;
  lit?: boolean;
  shutter?: Paint;
}

function walls(house: Surface, { wall, seed = 1 }: HouseLook): void {
  const left = LEFT + 8;
  const width = RIGHT - LEFT - 16;
  house.rect(left, EAVE - 6, width, FOOT - EAVE + 6, wall, 4);
  for (const { x, y, r } of scatter(width - 14, 46, 16, seed, { wrap: false })) {
    house.stamp(left + 4 + x, EAVE + 6 + y, r < 0.5 ? ["3333.", ".333"] : ["555", ".5555"], wall);
  }
  stones(house, left, FOOT - 12, width, 12, "stone", seed);
  house.rect(left - 1, FOOT - 13, width + 2, 2, "stone", (_, j) => (j ? 2 : 5));
  beam(house, left, EAVE, 6, FOOT - EAVE - 13);
  beam(house, RIGHT - 14, EAVE, 6, FOOT - EAVE - 13);
  beam(house, left, FOOT - 18, width, 5);
  house.shade(left, EAVE, width, 10, -1).shade(left, EAVE, width, 5, -1);
  house.shade(RIGHT - 21, EAVE + 10, 13, FOOT - EAVE - 10, -1);
}

function windows(house: Surface, { flowers, lit, shutter = "blue" }: HouseLook): void {
  for (const x of [28, 118]) {
    window(house, x, EAVE + 16, { lit, width: 14, height: 19, shutter: null });
    for (const side of [x - 6, x + 15]) {
      house.rect(side, EAVE + 15, 5, 21, shutter, (i, j) =>
        i === 0 ? 5 : i === 4 ? 1 : j % 4 === 1 ? 2 : 4,
      );
    }
    if (flowers) flowerbox(house, x - 4, EAVE + 41, 22);
  }
}

function mainRoof(house: Surface, { roof, seed = 1 }: HouseLook): void {
  const slant = (y: number) => Math.round((EAVE - y) * 0.16);
  for (let y = RIDGE; y < EAVE; y++) {
    const from = LEFT + slant(y) - 2;
    const to = RIGHT - slant(y) + 2;
    for (let x = from; x < to; x++) {
      const atLeft = x - from;
      const atRight = to - 1 - x;
      const groove = y % 8 === 7 ? 1 : 0;
      let level = shingle(x, y - RIDGE + 2, 3, seed);
      if (atRight < 24 - ((y >> 3) & 1) * 4) level--;
      if (atLeft < 4) level = atLeft === 0 ? 0 : (atLeft === 1 ? 5 : 4) - 2 * groove;
      if (atRight < 4) level = atRight === 0 ? 0 : 2 - groove;
      house.put(x, y, roof, level);
    }
  }
  const from = LEFT + slant(RIDGE) - 3;
  house.rect(
    from,
    RIDGE - 3,
    RIGHT - LEFT - 2 * slant(RIDGE) + 6,
    7,
    roof,
    (i, j) => [1, 5, 5, 4, 3, 2, 0][j]! - (i % 10 === 0 ? 2 : 0),
  );
  house.rect(LEFT - 2, EAVE, RIGHT - LEFT + 4, 3, "wood", (_, j) => [3, 2, 0][j]);
}

function gable(house: Surface, { roof, wall, lit, seed = 1 }: HouseLook): void {
  const wallTop = (x: number) => GABLE_TOP + 12 + Math.abs(x - MIDDLE) * 1.35;
  for (let x = MIDDLE - 30; x < MIDDLE + 30; x++) {
    for (let y = Math.ceil(wallTop(x)); y < FOOT - 13; y++) {
      house.put(x, y, wall, y - wallTop(x) < 7 || x > MIDDLE + 19 ? 3 : 4);
    }
  }
  beam(house, MIDDLE - 30, EAVE - 2, 6, FOOT - EAVE - 11);
  beam(house, MIDDLE + 24, EAVE - 2, 6, FOOT - EAVE - 11);
  beam(house, MIDDLE - 28, EAVE + 2, 56, 5);
  house.shade(MIDDLE - 24, EAVE + 7, 48, 2, -1);
  roundWindow(house, MIDDLE, EAVE - 13, lit);
  stones(house, MIDDLE - 30, FOOT - 12, 60, 12, "stone", seed + 3);
  house.rect(MIDDLE - 31, FOOT - 13, 62, 2, "stone", (_, j) => (j ? 2 : 5));
  for (let i = 0; i <= 40; i++) {
    const y = Math.round(GABLE_TOP + i * 1.35);
    const seam = i % 7 === 6 ? 1 : 0;
    const rim = (x: number, sunny: boolean) => {
      for (let j = -2; j < 9; j++) {
        house.put(x, y + j, roof, j === -2 ? 1 : j < 1 ? (sunny ? 5 : 4) : (sunny ? 4 : 2) - seam);
      }
      for (let j = 0; j < 4; j++) house.put(x, y + 9 + j, "wood", [4, 3, 2, 0][j]! - (sunny ? 0 : 1));
    };
    rim(MIDDLE - i, true);
    rim(MIDDLE + i - 1, false);
  }
}

function roundWindow(house: Surface, x: number, y: number, lit = false): void {
  house.ball(x, y, 8, 8, "wood", (a, b) => (a + b < 0 ? 4 : 2));
  house.ball(x, y, 6, 6, lit ? "gold" : "steel", (a, b) =>
    lit ? 5 : a + b < -0.5 ? 1 : Math.abs(a + b) < 0.3 ? 4 : 2,
  );
  house.rect(x - 1, y - 6, 2, 12, "wood", (i) => (i ? 2 : 4));
  house.rect(x - 6, y - 1, 12, 2, "wood", (_, j) => (j ? 2 : 4));
}

function entrance(house: Surface): void {
  door(house, MIDDLE - 12, FOOT - 38, { height: 36 });
  house.rect(MIDDLE - 18, FOOT - 2, 36, 3, "stone", (_, j) => [5, 4, 2][j]);
  house.rect(MIDDLE - 20, FOOT + 1, 40, 5, "stone", (_, j) => [5, 4, 3, 2, 0][j]);
  house.rect(MIDDLE + 18, FOOT - 41, 2, 3, "steel", 1);
  house.stamp(MIDDLE + 16, FOOT - 38, [".111.", "14541", "14641", "14541", ".111."], "gold", {
    1: ["steel", 1],
  });
}

function chimneyStack(house: Surface, x: number, roof: Paint): void {
  stones(house, x, 8, 20, 32, "stone", 5);
  house.shade(x + 14, 8, 6, 32, -1);
  house.rect(x - 2, 4, 24, 6, "stone", (_, j) => [5, 5, 4, 3, 2, 0][j]);
  house.rect(x + 3, 4, 14, 2, "night", 1);
  for (let k = 0; k < 10; k++) house.shade(x + 20, 24 + k, 10 - k, 1, -1);
  house.rect(x - 1, 39, 22, 2, roof, 1);
}

function ivyOnCorner(house: Surface, seed: number): void {
  const leaves = new Surface(SIZE, SIZE);
  const blobs: Blob[] = [
    [LEFT + 12, EAVE + 54, 9],
    [LEFT + 23, EAVE + 57, 6],
    [LEFT + 9, EAVE + 42, 6],
    [LEFT + 12, EAVE + 32, 5],
    [LEFT + 10, EAVE + 22, 4],
  ];
  foliage(leaves, blobs, "leaf", seed, { bias: 0.4 });
  house.blit(leaves.outline({ lit: 1, dark: 1 }), 0, 0);
}

/** The wall's shadow falls to the right; its border is soft. */
function shadow(house: Surface): void {
  for (let y = EAVE + 3; y < FOOT + 4; y++) {
    const end = Math.min(SIZE, RIGHT + 8 - Math.max(0, EAVE + 14 - y));
    for (let x = RIGHT - 8; x < end; x++) {
      const level = end - x > 4 ? 0 : end - x > 2 ? 1 : 2;
      if (!house.filled(x, y)) house.put(x, y, "shadow", level);
    }
  }
  house.floorShadow(LEFT + 9, FOOT, RIGHT - LEFT - 4, 7);
}

/** Adds what tells one trade from another, before the outline is drawn. */
type Trade = (house: Surface) => void;

function house(look: HouseLook, trade?: Trade): Surface {
  const result = new Surface(SIZE, SIZE);
  walls(result, look);
  windows(result, look);
  mainRoof(result, look);
  gable(result, look);
  entrance(result);
  if (look.chimney) chimneyStack(result, LEFT + look.chimney, look.roof);
  if (look.ivy) ivyOnCorner(result, look.seed ?? 1);
  trade?.(result);
  result.outline();
  shadow(result);
  return result;
}

/** A board on an iron arm beside the door, with a small drawing on it. */
function signboard(house: Surface, picture: readonly string[], ramp: Paint): void {
  house.rect(MIDDLE - 37, EAVE + 10, 12, 2, "steel", (_, j) => (j ? 1 : 3));
  house.rect(MIDDLE - 39, EAVE + 12, 13, 14, "wood", (i, j) =>
    i === 0 || j === 0 ? 5 : i === 12 || j === 13 ? 1 : 2,
  );
  house.stamp(MIDDLE - 37, EAVE + 14, picture, ramp);
}

export const cottage = () => house({ roof: "red", wall: "plaster", chimney: 18, flowers: true, ivy: true });

export const forge = () =>
  house({ roof: "slab", wall: "stone", seed: 4, chimney: 108, lit: true, shutter: "rust" }, (result) => {
    signboard(
      result,
      [
        ".........",
        ".5555555.",
        "445555544",
        "..44444..",
        "...444...",
        "...444...",
        ".4444444.",
        ".........",
      ],
      "steel",
    );
    result.rect(112, FOOT - 8, 24, 6, "wood", (i, j) => (i % 6 === 5 ? 1 : [5, 4, 3, 3, 2, 1][j]));
  });

export const apothecary = () =>
  house({ roof: "blue", wall: "plaster", seed: 7, chimney: 18, flowers: true, shutter: "leaf" }, (result) => {
    signboard(
      result,
      [
        "...444...",
        "...454...",
        "...444...",
        "..44444..",
        ".4455444.",
        ".4544444.",
        ".4444443.",
        "..33333..",
      ],
      "leaf",
    );
  });
