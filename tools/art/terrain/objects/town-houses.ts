import type { Paint } from "../../drawing/paints";
import { corners } from "../corners";
import { Surface } from "../surface";
import { brickTone } from "../wall-fronts";
import { glass } from "../wall-openings";
import { flowerbox } from "./facade";

/** Narrow houses with a door to the street, two map cells wide and three high. Several of them make a terrace. */

const WIDTH = 64;
const HEIGHT = 96;
/** Where the ground floor begins, under its fascia. */
const GROUND_FLOOR = 56;
const DOOR = { x: 5, width: 22, height: 36 };
const DISPLAY = { x: 32, y: 60, width: 28, height: 25 };

type Draw = (house: Surface) => void;

const bricks =
  (paint: Paint): Draw =>
  (house) =>
    house.rect(0, 0, WIDTH, HEIGHT, paint, (x, y) => brickTone(x, y, 3));

/** Smooth, with quoins at both ends and the streaks that the rain leaves. */
const render =
  (paint: Paint): Draw =>
  (house) => {
    house.rect(0, 0, WIDTH, HEIGHT, paint, (x, y) => ((x * 7 + Math.floor(y / 9) * 23) % 61 === 0 ? 3 : 4));
    for (const x of [0, WIDTH - 5])
      house.rect(x, 0, 5, HEIGHT, paint, (i, j) => (j % 8 === 7 || (x > 0 && i === 0) ? 2 : i === 4 ? 3 : 5));
  };

const concrete =
  (paint: Paint): Draw =>
  (house) =>
    house.rect(0, 0, WIDTH, HEIGHT, paint, (x, y) =>
      x % 32 === 31 || y % 24 === 23 ? 2 : x % 32 === 0 ? 5 : 4,
    );

/** A ledge with a shadow below it, as wide as the house. */
function ledge(house: Surface, y: number, height: number, paint: Paint): void {
  house.rect(0, y, WIDTH, height, paint, (_, j) =>
    j === 0 ? 6 : j === height - 1 ? 1 : j < height / 2 ? 4 : 3,
  );
  house.shade(0, y + height, WIDTH, 2, -1);
}

interface SashOptions {
  readonly width?: number;
  readonly height?: number;
  readonly isLit?: boolean;
  readonly curtain?: Paint;
}

/** A window of two panes above each other, under a lintel. */
function sash(
  house: Surface,
  x: number,
  y: number,
  { width = 16, height = 22, isLit = false, curtain }: SashOptions = {},
): void {
  house.rect(x - 3, y - 5, width + 6, 4, "pave", (_, j) => [6, 5, 4, 2][j]);
  house.rect(x - 1, y - 1, width + 2, height + 2, "bone", (i, j) => (i === 0 || j === 0 ? 6 : 4));
  if (isLit) house.rect(x + 1, y + 1, width - 2, height - 2, "gold", (_, j) => (j < 2 ? 3 : 5));
  else glass(house, x + 1, y + 1, width - 2, height - 2, "panel");
  if (curtain) {
    for (const left of [x + 1, x + width - 5])
      house.rect(left, y + 1, 4, height - 2, curtain, (i, j) => (j < 2 ? 2 : i % 2 ? 3 : 4));
  }
  house.rect(x, y + height / 2 - 1, width, 2, "bone", (_, j) => (j ? 3 : 6));
  house.rect(x - 3, y + height + 1, width + 6, 3, "pave", (_, j) => [6, 4, 1][j]);
}

/** The board above a shop, with the picture of its trade and some writing. */
function fascia(house: Surface, paint: Paint, trade: readonly string[], writing: readonly number[]): void {
  const y = GROUND_FLOOR - 12;
  house.rect(0, y, WIDTH, 13, paint, (i, j) =>
    j === 0 ? 6 : j === 12 ? 0 : j === 11 ? 1 : i === 0 ? 5 : i === WIDTH - 1 ? 1 : j === 1 ? 4 : 3,
  );
  house.stamp(7, y + 3, trade, "bone");
  let left = 22;
  for (const width of writing) {
    house.rect(left, y + 4, width, 5, "bone", (i, j) =>
      i === 0 || j === 0 || (i === width - 1 && j !== 2) || (j === 4 && width > 3) ? 6 : null,
    );
    left += width + 2;
  }
}

interface ShopDoorOptions {
  readonly paint: Paint;
  readonly isGlazed?: boolean;
}

function streetDoor(house: Surface, { paint, isGlazed = true }: ShopDoorOptions): void {
  const { x, width, height } = DOOR;
  const y = HEIGHT - 3 - height;
  house.rect(x - 3, y - 2, width + 6, height + 2, paint, (i, j) =>
    i === 0 || j === 0 ? 6 : i > width + 3 ? 1 : 4,
  );
  house.rect(x, y, width, height, paint, (i, j) => (i === 0 || j === 0 ? 1 : i === width - 1 ? 5 : 3));
  if (isGlazed) {
    glass(house, x + 4, y + 4, width - 8, height - 13, "panel");
    house
      .rect(x + 7, y + 9, 9, 6, "bone", (i, j) => (j === 0 || i === 0 ? 6 : 5))
      .rect(x + 9, y + 11, 5, 1, "ruby", 3);
  } else {
    house.rect(x + 4, y + 4, width - 8, 7, "gold", (i, j) => (j === 0 ? 3 : (i + 1) % 5 === 0 ? 2 : 5));
    for (const [left, top] of corners("4,14 12,14 4,24 12,24"))
      house.rect(x + left, y + top, 6, 8, paint, (i, j) =>
        i === 0 || j === 0 ? 1 : i === 5 || j === 7 ? 5 : 2,
      );
  }
  house.rect(x + width - 4, y + 18, 2, 4, "gold", (_, j) => 6 - j);
  house.rect(x - 4, HEIGHT - 3, width + 8, 3, "pave", (_, j) => [6, 4, 1][j]);
}

/** Glass in a frame, on a panelled foot; `goods` are drawn from its upper left corner. */
function display(house: Surface, frame: Paint, goods: (goods: Surface) => void): void {
  const { x, y, width, height } = DISPLAY;
  house.rect(x - 2, y - 3, width + 4, HEIGHT - y + 3, frame, (i, j) =>
    i === 0 || j === 0 ? 5 : i === width + 3 ? 1 : 3,
  );
  const window = new Surface(width, height);
  window.rect(0, 0, width, height, "gold", (_, j) => (j < 3 ? 1 : j < 6 ? 3 : 4));
  goods(window);
  for (let step = 0; step < 9; step++) window.shade(width - 9 - step, step * 2, 4, 2, 1);
  house.blit(window, x, y);
  house.rect(x, y + height, width, 2, frame, (_, j) => 6 - j * 2);
  house.rect(x + 2, HEIGHT - 7, width - 4, 4, frame, (i, j) => (i === 0 || j === 0 ? 1 : 2));
  house.rect(0, HEIGHT - 2, WIDTH, 2, "pave", (_, j) => (j ? 1 : 3));
}

function house(...parts: readonly Draw[]): Surface {
  const result = new Surface(WIDTH, HEIGHT);
  for (const draw of parts) draw(result);
  return result;
}

/** Loaves and cakes behind the glass. */
export const bakery = (paint: Paint, wall: Paint) =>
  house(bricks(wall), (front) => {
    ledge(front, 0, 7, "pave");
    sash(front, 9, 16, { curtain: "bone" });
    sash(front, 39, 16, { isLit: true });
    fascia(front, paint, [".5555.", "5.55.5", "555555", "555555", ".5555."], [5, 4, 5, 3, 5]);
    display(front, paint, (goods) => {
      for (const y of [11, 21]) goods.rect(0, y, 28, 2, "wood", (_, j) => 5 - j * 3);
      for (const [x, y] of corners("5,9 14,9 23,9"))
        goods.ball(x, y, 4.2, 2.8, "rust", (a, b) => (a + b < -0.4 ? 6 : b > 0.4 ? 2 : 4));
      for (const [x, paint] of [
        [2, "pink"],
        [11, "bone"],
        [20, "ruby"],
      ] as const)
        goods
          .rect(x, 15, 7, 6, paint, (i, j) => (j === 0 ? 6 : i > 4 ? 3 : 4))
          .rect(x + 3, 14, 1, 1, "ruby", 4);
    });
    streetDoor(front, { paint });
  });

/** Medicine, under a green cross. */
export const chemist = (_paint: Paint) =>
  house(render("cream"), (front) => {
    ledge(front, 4, 6, "cream");
    front.rect(0, 0, WIDTH, 4, "slab", (x, j) => (j === 0 ? 5 : x % 8 === 7 ? 1 : 3));
    sash(front, 9, 17, { height: 20, isLit: true, curtain: "teal" });
    sash(front, 39, 17, { height: 20 });
    fascia(front, "leaf", ["..66..", "..66..", "666666", "666666", "..66..", "..66.."], [4, 5, 5, 3, 4, 4]);
    display(front, "leaf", (goods) => {
      for (const y of [12, 22]) goods.rect(0, y, 28, 2, "bone", (_, j) => 6 - j * 3);
      for (const [x, y, paint] of [
        [2, 5, "teal"],
        [8, 7, "ruby"],
        [13, 4, "bone"],
        [20, 6, "blue"],
        [3, 16, "violet"],
        [9, 14, "leaf"],
        [15, 16, "gold"],
        [21, 14, "pink"],
      ] as const) {
        const foot = y < 13 ? 12 : 22;
        goods.rect(x, y, 5, foot - y, paint, (i, j) => (j === 0 ? 1 : i === 0 ? 5 : i === 4 ? 2 : 4));
      }
    });
    streetDoor(front, { paint: "leaf" });
  });

/** Somebody lives here: curtains, flowers and a number. */
export const terracedHouse = (paint: Paint) =>
  house(render("ground #b9c4c8"), (front) => {
    front.rect(0, 0, WIDTH, 13, "slab", (x, y) => {
      const row = Math.floor(y / 5);
      return y % 5 === 4 ? 1 : (x + row * 4) % 8 === 7 ? 1 : y % 5 === 0 ? 4 : 3;
    });
    ledge(front, 12, 3, "bone");
    for (const [x, curtain] of [
      [9, "ruby"],
      [39, "blue"],
    ] as const) {
      sash(front, x, 23, { height: 20, curtain, isLit: x > 20 });
      flowerbox(front, x - 3, 44, 22);
    }
    streetDoor(front, { paint, isGlazed: false });
    front.rect(1, 53, 30, 4, "bone", (_, j) => [6, 5, 3, 1][j]);
    sash(front, 38, 60, { width: 18, height: 24, isLit: true, curtain: "bone" });
    front.rect(0, HEIGHT - 2, WIDTH, 2, "pave", (_, j) => (j ? 1 : 3));
  });

/** Glass and concrete, with a plate of names beside the door. */
export const officeBlock = (_paint: Paint) =>
  house(concrete("ground #9da6ac"), (front) => {
    ledge(front, 0, 5, "steel");
    for (const y of [10, 30]) {
      glass(front, 3, y, 58, 13, "panel");
      for (const x of [3, 22, 41, 60]) front.rect(x, y, 2, 13, "steel", (i) => 5 - i * 2);
      front.rect(y === 10 ? 24 : 43, y + 1, 17, 11, "gold", (_, j) => (j < 3 ? 3 : 5));
      front.rect(1, y + 13, 62, 2, "steel", (_, j) => 6 - j * 4);
    }
    fascia(front, "navy", ["66.66", "66.66", ".....", "66.66", "66.66"], [3, 6, 3, 5, 6]);
    glass(front, 31, 58, 30, 34, "panel");
    for (const x of [30, 45, 60]) front.rect(x, 57, 2, 36, "steel", (i) => 5 - i * 3);
    front
      .rect(36, 82, 6, 10, "leaf", (i, j) => ((i + j) % 3 ? 4 : 2))
      .rect(35, 88, 8, 5, "bone", (_, j) => 5 - j);
    streetDoor(front, { paint: "steel" });
    front.rect(0, HEIGHT - 2, WIDTH, 2, "pave", (_, j) => (j ? 1 : 3));
  });

/** Shut for good: slats over the window, posters on them, and a door for emergencies. */
export const shutUpShop = (paint: Paint, wall: Paint) =>
  house(bricks(wall), (front) => {
    ledge(front, 2, 5, "slab");
    sash(front, 9, 16);
    front.rect(38, 14, 18, 24, "wood", (i, j) => (j % 6 === 5 ? 1 : i === 0 || j % 6 === 0 ? 5 : 3));
    fascia(front, "plum", ["......"], [4, 3]);
    front.rect(22, GROUND_FLOOR - 9, 30, 6, "plum", (i, j) => ((i * 3 + j) % 7 === 0 ? 2 : 3));
    front.rect(30, 59, 32, 34, "steel", (i, j) => [5, 4, 3, 1][j % 4]! - (i > 28 ? 1 : 0));
    front.rect(34, 65, 9, 12, "bone", (i, j) => (j < 3 ? 6 : j % 2 && i > 0 && i < 8 ? 3 : 5));
    front.rect(46, 70, 11, 9, "gold", (i, j) => (j === 0 || i === 0 ? 6 : j === 3 || j === 5 ? 1 : 4));
    streetDoor(front, { paint, isGlazed: false });
    front.rect(0, HEIGHT - 2, WIDTH, 2, "pave", (_, j) => (j ? 1 : 3));
  });
