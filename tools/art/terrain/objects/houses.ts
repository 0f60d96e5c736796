/*
 * Paints houses in pixels from a plan of measures and a look of paints and options. Every part
 * goes onto one shared surface where later parts cover earlier ones, so the order of calls is the
 * order of depth: wall, windows, roof, gable, door, chimney, ivy, trade sign. The parts take their
 * rows and columns from the plan, so moving the eave or the foot moves what hangs on it. The
 * outline follows the solid parts, and the cast shadow follows the outline. The ready houses at
 * the end only choose a look, and two of them hang up a sign through the callback.
 */
import type { Paint } from "../../drawing/paints";
import { scatter } from "../scatter";
import { Surface } from "../surface";
import { beam, door, flowerbox, shingle, stones, window } from "./facade";
import { type Blob, foliage } from "./foliage";

/** Houses with the door in the middle column. The broad shadow of the eaves on the wall creates most of the depth. */
interface HousePlan {
  /** Width of the whole picture. Must be even. */
  readonly width: number;
  /**
   * Rows left below the foot make room for a step. If the height equals the foot, the door gets
   * none.
   */
  readonly height: number;
  /** Heights of the upper and lower edge of the roof, and of the base of the wall. */
  readonly ridge: number;
  /**
   * Rows count downwards, so ridge < eave < foot. Flower boxes start 41 rows below the eave, so
   * the foot must leave more room than that.
   */
  readonly eave: number;
  readonly foot: number;
  /** Left edges of the windows. */
  readonly windows: readonly number[];
}

/**
 * The lowest row of the roof starts two pixels left of this column, at 5, and the wall eight to
 * the right of it, at 15.
 */
const LEFT = 7;
/**
 * Equals the eight columns that the cast shadow reaches beyond the right side, so the shadow ends
 * at the edge of the picture.
 */
const RIGHT_MARGIN = 8;

/** A house of five by five map cells, with a step in front of the door. */
export const SMALL: HousePlan = {
  width: 160,
  height: 160,
  ridge: 20,
  eave: 88,
  foot: 149,
  windows: [28, 118],
};
/** A house of seven by six map cells. Its door is at the bottom edge, where the sprite of a door event covers it. */
export const LARGE: HousePlan = {
  width: 224,
  height: 192,
  ridge: 26,
  eave: 124,
  foot: 192,
  windows: [24, 54, 156, 186],
};

/**
 * Missing values get their defaults in the functions that read them. The default seed of 1 is
 * repeated in several places and must stay the same in all of them.
 */
interface HouseLook {
  roof: Paint;
  wall: Paint;
  seed?: number;
  /** Distance of the chimney from the left edge of the roof; undefined for none. */
  chimney?: number;
  flowers?: boolean;
  ivy?: boolean;
  lit?: boolean;
  shutter?: Paint;
  plan?: HousePlan;
  /** Returns the level of the roof at a point. By default, the roof has tiles. */
  cover?: (x: number, y: number) => number;
}

/**
 * The gable's slope takes 40 steps of 1.35 rows, which makes the 54 here. In the small plan it
 * starts at row 88 - 54 = 34 and comes down to the eave at row 88. Change these three numbers
 * together.
 */
const planOf = ({ plan = SMALL }: HouseLook) => {
  const right = plan.width - RIGHT_MARGIN;
  return { ...plan, right, middle: plan.width / 2, gableTop: plan.eave - 54 };
};

function walls(house: Surface, look: HouseLook): void {
  const { wall, seed = 1 } = look;
  const { eave, foot, right } = planOf(look);
  const left = LEFT + 8;
  const width = right - LEFT - 16;
  // The wall starts six rows above the eave, behind the roof that is painted later, so no gap
  // opens between them.
  house.rect(left, eave - 6, width, foot - eave + 6, wall, 4);
  for (const { x, y, r } of scatter(width - 14, 46, 16, seed, { wrap: false })) {
    house.stamp(left + 4 + x, eave + 6 + y, r < 0.5 ? ["3333.", ".333"] : ["555", ".5555"], wall);
  }
  stones(house, left, foot - 12, width, 12, "stone", seed);
  // The ledge replaces the top row of the stones and stands out by one pixel on each side. The
  // beams end at row foot - 13, where it begins.
  house.rect(left - 1, foot - 13, width + 2, 2, "stone", (_, j) => (j ? 2 : 5));
  beam(house, left, eave, 6, foot - eave - 13);
  beam(house, right - 14, eave, 6, foot - eave - 13);
  beam(house, left, foot - 18, width, 5);
  // The two passes overlap: the first five rows below the eave are darkened twice and the next
  // five once, so the shadow fades downwards. They come after the beams to darken those too.
  house.shade(left, eave, width, 10, -1).shade(left, eave, width, 5, -1);
  house.shade(right - 21, eave + 10, 13, foot - eave - 10, -1);
}

function windows(house: Surface, look: HouseLook): void {
  const { flowers, lit, shutter = "blue" } = look;
  const { eave, windows: places } = planOf(look);
  for (const x of places) {
    // The shutters are painted separately below, with one free column on each side of the window.
    // For x = 28 the window takes columns 28 to 41 and the shutters 22 to 26 and 43 to 47.
    window(house, x, eave + 16, { lit, width: 14, height: 19, shutter: null });
    for (const side of [x - 6, x + 15]) {
      house.rect(side, eave + 15, 5, 21, shutter, (i, j) =>
        i === 0 ? 5 : i === 4 ? 1 : j % 4 === 1 ? 2 : 4,
      );
    }
    if (flowers) flowerbox(house, x - 4, eave + 41, 22);
  }
}

function mainRoof(house: Surface, look: HouseLook): void {
  const { roof, seed = 1, cover = (x, y) => shingle(x, y, 3, seed) } = look;
  const { eave, ridge, right } = planOf(look);
  // Inset of the roof's sides at a given row. In the small plan it is 11 at the ridge (68 * 0.16 =
  // 10.88) and 0 just above the eave.
  const slant = (y: number) => Math.round((eave - y) * 0.16);
  for (let y = ridge; y < eave; y++) {
    const from = LEFT + slant(y) - 2;
    const to = right - slant(y) + 2;
    for (let x = from; x < to; x++) {
      const atLeft = x - from;
      const atRight = to - 1 - x;
      const groove = y % 8 === 7 ? 1 : 0;
      let level = cover(x, y - ridge + 2);
      // The shaded strip on the right is 24 pixels wide for eight rows and 20 for the next eight,
      // which gives it a stepped edge.
      if (atRight < 24 - ((y >> 3) & 1) * 4) level--;
      // The rims come last because they replace the level of the cover: a dark outer pixel, then
      // three pixels with a groove in every eighth row.
      if (atLeft < 4) level = atLeft === 0 ? 0 : (atLeft === 1 ? 5 : 4) - 2 * groove;
      if (atRight < 4) level = atRight === 0 ? 0 : 2 - groove;
      house.put(x, y, roof, level);
    }
  }
  const from = LEFT + slant(ridge) - 3;
  // The ridge cap is one pixel wider than the top row of the roof on each side. Every tenth column
  // is two levels darker, as a joint.
  house.rect(
    from,
    ridge - 3,
    right - LEFT - 2 * slant(ridge) + 6,
    7,
    roof,
    (i, j) => [1, 5, 5, 4, 3, 2, 0][j]! - (i % 10 === 0 ? 2 : 0),
  );
  house.rect(LEFT - 2, eave, right - LEFT + 4, 3, "wood", (_, j) => [3, 2, 0][j]);
}

/**
 * Paints over the middle of wall and roof, 60 columns wide at the wall, so a plan must keep its
 * windows and shutters out of there.
 */
function gable(house: Surface, look: HouseLook): void {
  const { roof, wall, lit, seed = 1 } = look;
  const { eave, foot, middle, gableTop } = planOf(look);
  // Runs twelve rows below the slope of the gable's roof. The roof band painted afterwards reaches
  // just as far down and hides this jagged upper edge.
  const wallTop = (x: number) => gableTop + 12 + Math.abs(x - middle) * 1.35;
  for (let x = middle - 30; x < middle + 30; x++) {
    for (let y = Math.ceil(wallTop(x)); y < foot - 13; y++) {
      house.put(x, y, wall, y - wallTop(x) < 7 || x > middle + 19 ? 3 : 4);
    }
  }
  beam(house, middle - 30, eave - 2, 6, foot - eave - 11);
  beam(house, middle + 24, eave - 2, 6, foot - eave - 11);
  beam(house, middle - 28, eave + 2, 56, 5);
  house.shade(middle - 24, eave + 7, 48, 2, -1);
  roundWindow(house, middle, eave - 13, lit);
  stones(house, middle - 30, foot - 12, 60, 12, "stone", seed + 3);
  house.rect(middle - 31, foot - 13, 62, 2, "stone", (_, j) => (j ? 2 : 5));
  // Paints both slopes outwards from the middle. In the small plan step 0 paints columns 80 and
  // 79, step 1 paints the same two with the sides swapped, and step 40 ends at columns 40 and 119.
  // The - 1 on the right keeps the halves equal in a picture of even width.
  for (let i = 0; i <= 40; i++) {
    const y = Math.round(gableTop + i * 1.35);
    const seam = i % 7 === 6 ? 1 : 0;
    const rim = (x: number, sunny: boolean) => {
      for (let j = -2; j < 9; j++) {
        house.put(x, y + j, roof, j === -2 ? 1 : j < 1 ? (sunny ? 5 : 4) : (sunny ? 4 : 2) - seam);
      }
      for (let j = 0; j < 4; j++) house.put(x, y + 9 + j, "wood", [4, 3, 2, 0][j]! - (sunny ? 0 : 1));
    };
    rim(middle - i, true);
    rim(middle + i - 1, false);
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

function entrance(house: Surface, look: HouseLook): void {
  const { height, foot, middle } = planOf(look);
  const hasStep = foot < height;
  // With a step the door ends at row foot - 2, where the step begins. Without one it is two rows
  // taller and ends at the foot.
  door(house, middle - 12, foot - 38, { height: hasStep ? 36 : 38 });
  if (!hasStep) return;
  house.rect(middle - 18, foot - 2, 36, 3, "stone", (_, j) => [5, 4, 2][j]);
  house.rect(middle - 20, foot + 1, 40, 5, "stone", (_, j) => [5, 4, 3, 2, 0][j]);
  house.rect(middle + 18, foot - 41, 2, 3, "steel", 1);
  // The digits are levels of the gold paint, except 1, which the table sends to steel for the rim.
  house.stamp(middle + 16, foot - 38, [".111.", "14541", "14641", "14541", ".111."], "gold", {
    1: ["steel", 1],
  });
}

/**
 * The rows are fixed and do not follow the plan. The stack covers rows 8 to 39, so the ridge has
 * to lie between them.
 */
function chimneyStack(house: Surface, x: number, roof: Paint): void {
  stones(house, x, 8, 20, 32, "stone", 5);
  house.shade(x + 14, 8, 6, 32, -1);
  house.rect(x - 2, 4, 24, 6, "stone", (_, j) => [5, 5, 4, 3, 2, 0][j]);
  house.rect(x + 3, 4, 14, 2, "night", 1);
  // Each row is one pixel shorter than the one above, so the shadow on the roof is a triangle.
  for (let k = 0; k < 10; k++) house.shade(x + 20, 24 + k, 10 - k, 1, -1);
  house.rect(x - 1, 39, 22, 2, roof, 1);
}

function ivyOnCorner(house: Surface, look: HouseLook): void {
  const { eave, width, height } = planOf(look);
  // The leaves get a surface of their own so that they can be outlined separately. It has the size
  // of the house, so both share coordinates.
  const leaves = new Surface(width, height);
  const blobs: Blob[] = [
    [LEFT + 12, eave + 54, 9],
    [LEFT + 23, eave + 57, 6],
    [LEFT + 9, eave + 42, 6],
    [LEFT + 12, eave + 32, 5],
    [LEFT + 10, eave + 22, 4],
  ];
  foliage(leaves, blobs, "leaf", look.seed ?? 1, { bias: 0.4 });
  house.blit(leaves.outline({ lit: 1, dark: 1 }), 0, 0);
}

/** The wall casts a shadow to the right, with a soft edge. */
function shadow(house: Surface, look: HouseLook): void {
  const { eave, foot, right, width } = planOf(look);
  for (let y = eave + 3; y < foot + 4; y++) {
    // The upper end of the shadow is slanted. In the small plan it stops before column 149 at row
    // 91 and grows by one column per row until it reaches 160 at row 102.
    const end = Math.min(width, right + 8 - Math.max(0, eave + 14 - y));
    for (let x = right - 8; x < end; x++) {
      const level = end - x > 4 ? 0 : end - x > 2 ? 1 : 2;
      // Only empty pixels are filled, so the shadow does not cover the house.
      if (!house.filled(x, y)) house.put(x, y, "shadow", level);
    }
  }
  house.floorShadow(LEFT + 9, foot, right - LEFT - 4, 7);
}

/** Adds details for a trade, such as a sign, before the outline is drawn. */
type Trade = (house: Surface) => void;

/**
 * Anything a trade paints gets the same outline as the house. The shadow must stay behind the
 * outline call, or it would be outlined as well.
 */
export function house(look: HouseLook, trade?: Trade): Surface {
  const { width, height } = planOf(look);
  const result = new Surface(width, height);
  walls(result, look);
  windows(result, look);
  mainRoof(result, look);
  gable(result, look);
  entrance(result, look);
  if (look.chimney) chimneyStack(result, LEFT + look.chimney, look.roof);
  if (look.ivy) ivyOnCorner(result, look);
  trade?.(result);
  result.outline();
  shadow(result, look);
  return result;
}

/** A sign board with a small picture, on an iron arm beside the door. */
export function signboard(
  house: Surface,
  picture: readonly string[],
  ramp: Paint,
  plan: HousePlan = SMALL,
): void {
  // The surface does not carry its plan, so a sign on a house with another plan than the small one
  // needs that plan passed in. The board is 13 wide; a picture nine wide leaves a border and one
  // free pixel on each side.
  const { eave } = plan;
  const middle = plan.width / 2;
  house.rect(middle - 37, eave + 10, 12, 2, "steel", (_, j) => (j ? 1 : 3));
  house.rect(middle - 39, eave + 12, 13, 14, "wood", (i, j) =>
    i === 0 || j === 0 ? 5 : i === 12 || j === 13 ? 1 : 2,
  );
  house.stamp(middle - 37, eave + 14, picture, ramp);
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
    // Takes its row from the small plan because this look names no other plan. Every sixth column
    // is dark and divides the wood into pieces.
    result.rect(112, SMALL.foot - 8, 24, 6, "wood", (i, j) => (i % 6 === 5 ? 1 : [5, 4, 3, 3, 2, 1][j]));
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
