/*
 * Turns a tile name into one small object for the ground or a room. The text before " Detail "
 * selects a list of draw functions and the number selects the entry, counted back from 63, while
 * 63 and 64 are handled before any list is used. Lists hold functions, so an object is painted
 * only when drawDetail() calls the entry it picked. The shapes cracks(), shards() and jar() take a
 * paint and return such a function, which lets several places share them in different colors.
 */
import type { Paint } from "../../drawing/paints";
import { corners } from "../corners";
import * as fires from "../objects/fires";
import * as furniture from "../objects/furniture";
import * as cover from "../objects/ground-cover";
import { flowers, tallgrass } from "../objects/plants";
import { flatStones, rock } from "../objects/rocks";
import { drum } from "../objects/shapes";
import { scatter } from "../scatter";
import type { Surface } from "../surface";
import { TILE } from "../tile-size";
import { mushrooms } from "./plants";
import { cell, type Draw, face, inOneCell } from "./small-thing";

/** Small objects for numbered tiles, such as "forest Detail 53". */

const bones = () => {
  const result = cell();
  for (const ends of ["14,24 27,14", "15,14 28,25"]) {
    const [[fromX, fromY], [toX, toY]] = corners(ends) as [[number, number], [number, number]];
    // The darker copy lies one row lower and goes first, so that the light bone covers all but its
    // lower edge.
    result.line(fromX, fromY + 1, toX, toY + 1, "bone", 2, 2).line(fromX, fromY, toX, toY, "bone", 5, 2);
    for (const [x, y] of [
      [fromX, fromY],
      [toX, toY],
    ] as const) {
      result.stamp(x - 1, y - 1, ["5.5.", "5555", ".44."], "bone");
    }
  }
  const skull = [
    ".555555.",
    "55666555",
    "55555554",
    "51155114",
    "51155114",
    ".555544.",
    "..5454..",
    "..4.4...",
  ];
  return result.stamp(3, 7, skull, "bone").contact(15, 26, 13, 2);
};

const cracks = (ramp: Paint) => () => {
  const result = cell();
  // Later cracks start where earlier ones end, at 12,12 and 21,15. Move such a point in every
  // string that uses it, or the branches come apart.
  for (const ends of ["4,6 12,12", "12,12 10,19", "12,12 21,15", "21,15 28,11", "21,15 23,26"]) {
    const [[fromX, fromY], [toX, toY]] = corners(ends) as [[number, number], [number, number]];
    result.line(fromX, fromY, toX, toY, ramp, 0).line(fromX + 1, fromY + 1, toX + 1, toY + 1, ramp, 5);
  }
  return result;
};

const cobweb = () => {
  const result = cell();
  for (const [x, y] of corners("31,0 26,15 16,24 4,29 0,30")) result.line(0, 0, x, y, "bone", 5);
  // Each ring is a quarter circle around the corner, made of four straight threads of 22.5
  // degrees. For reach 10, the first runs from 10,0 to about 9.2,3.8.
  for (const reach of [10, 17, 24]) {
    for (let step = 0; step < 4; step++) {
      const [from, to] = [(step * Math.PI) / 8, ((step + 1) * Math.PI) / 8];
      result.line(
        Math.cos(from) * reach,
        Math.sin(from) * reach,
        Math.cos(to) * reach,
        Math.sin(to) * reach,
        "bone",
        4,
      );
    }
  }
  return result;
};

const puddle = () => {
  const result = cell();
  // Both balls are painted with the dark rim before either gets its lighter surface. Finishing one
  // ball at a time would leave a rim across the middle, where they overlap.
  for (const [grow, level] of [
    [1, 1],
    [0, 3],
  ] as const) {
    result.ball(13, 17, 9 + grow, 5 + grow, "water", level).ball(21, 14, 7 + grow, 4 + grow, "water", level);
  }
  return result.rect(9, 15, 7, 1, "water", 5).rect(18, 12, 5, 1, "water", 5).rect(14, 19, 5, 1, "water", 4);
};

const shards = (ramp: Paint) => () => {
  const result = cell();
  for (const shape of ["5,20 11,15 13,21", "18,10 25,12 20,17", "20,23 27,21 25,27", "8,7 13,9 9,12"]) {
    result.poly(corners(shape), ramp, (x, y) => ((x + y) % 5 < 2 ? 5 : 3));
  }
  return result.outline({ lit: 3, dark: 0 });
};

const jar = (ramp: Paint) => () => {
  const result = cell();
  drum(result, 16, 11, 7, 14, 3, ramp, 2.5);
  result.ball(16, 11, 7, 2.6, ramp, 5).ball(16, 11, 5, 1.7, "night", 0).rect(9, 17, 15, 2, "bone", 4);
  return result.outline().contact(18, 28, 10, 3);
};

const basket = () => {
  const result = cell();
  result.ball(16, 14, 11, 10, "wood", (a, b) => (Math.hypot(a, b) > 0.8 && b < 0 ? 4 : null));
  // After two light rows for the rim, blocks of three columns by two rows alternate. In row 2,
  // columns 0 to 2 give 0 + 1, which is odd, for level 4, and columns 3 to 5 give 1 + 1 for level
  // 2.
  result.rect(6, 15, 20, 12, "straw", (i, j) =>
    j < 2 ? 5 : (Math.floor(i / 3) + Math.floor(j / 2)) % 2 ? 4 : 2,
  );
  return result.outline().contact(17, 28, 11, 2);
};

const letters = () => {
  const result = cell();
  for (const [x, y] of corners("5,8 15,14 8,20")) face(result, x, y, 12, 8, "bone", 5);
  result.outline({ lit: 3, dark: 2 });
  // Each point is the corner of a sheet above, moved by 2,2, so the two lists must change
  // together.
  for (const [x, y] of corners("7,10 17,16 10,22"))
    result.rect(x, y, 7, 1, "bone", 2).rect(x, y + 2, 5, 1, "bone", 2);
  return result.rect(23, 19, 2, 2, "ruby", 3);
};

const toy = () => {
  const result = cell();
  result
    .ball(11, 20, 6, 6, "ruby", (a, b) => (a + b < -0.5 ? 6 : a > 0.2 ? 2 : 4))
    .rect(6, 19, 11, 2, "bone", 5);
  face(result, 18, 19, 8, 7, "blue", 4);
  face(result, 20, 12, 7, 7, "gold", 4);
  return result.outline().contact(17, 27, 12, 2);
};

const scorch = () => {
  const result = cell();
  for (const { x, y, r } of scatter(26, 20, 4, 9, { wrap: false })) {
    // Distance is 0 in the middle of the 26 by 20 area and 1 on the ellipse that touches its
    // sides. Spots shrink outward, from 3.5 by 2.6 in the middle, and the later shift by 3,6
    // centers them on 16,16.
    const distance = Math.hypot((x - 13) / 13, (y - 10) / 10);
    if (distance < 0.95)
      result.ball(x + 3, y + 6, 3.5 - distance * 2, 2.6 - distance * 1.4, "asphalt", r < 0.5 ? 2 : 3);
  }
  return result.ball(16, 16, 6, 4, "night", 1).stamp(13, 14, ["3..3", ".4..", "..3."], "fire");
};

const arrows = () => {
  const result = cell();
  for (const [x, y] of corners("7,25 15,28 22,24")) {
    result.line(x, y, x + 4, y - 15, "wood", 5).line(x + 1, y, x + 5, y - 15, "wood", 2);
    result.stamp(x + 2, y - 20, ["5.5.5", "54545", ".545.", "..4.."], "ruby");
  }
  return result.contact(16, 27, 10, 2);
};

const helmet = () => {
  const result = cell();
  // The lower part of the ball stays empty, and the brim painted next covers the cut.
  result.ball(16, 18, 10, 9, "steel", (a, b) => (b > 0.4 ? null : a + b < -0.6 ? 6 : a > 0.4 ? 2 : 4));
  result.rect(6, 20, 20, 3, "steel", (_, j) => 5 - j).rect(15, 9, 3, 12, "gold", (i) => 5 - i);
  return result.outline().contact(18, 24, 12, 3);
};

const leaves = () => cover.leafDrift().crop(48, 32, TILE, TILE);
const pot = () => inOneCell(furniture.pot());

/** A low wall that continues toward the background: its top, and its dark side. */
const wallAhead = () => {
  const result = cell();
  result.rect(9, 0, 14, TILE, "stone", (i, j) => {
    // Seams repeat every 16 rows. Columns 5 to 8 are shifted by half a stone, so their first seam
    // is in row 7 instead of row 15. Stacked tiles continue the pattern as long as TILE is a
    // multiple of 16.
    const joint = (j + (i > 4 && i < 9 ? 8 : 0)) % 16;
    if (i === 0 || i === 13) return i === 0 ? 2 : 0;
    if (i > 9) return joint === 15 ? 0 : 2;
    return joint === 15 || i === 9 ? 2 : joint === 0 || i === 1 ? 5 : 4;
  });
  return result.floorShadow(23, 0, 4, TILE, 0);
};

const WILD: readonly Draw[] = [
  () => rock(false),
  leaves,
  () => flowers(5, "bone"),
  flatStones,
  () => mushrooms("wheat"),
  () => tallgrass(54),
  () => flowers(8, "violet"),
  puddle,
  () => cover.mossIsland().crop(60, 56, TILE, TILE),
  () => inOneCell(furniture.pot().crop(0, 0, TILE, 30)),
];
/**
 * The order matters, because DETAILS cuts this list by position: the graveyard replaces entry 8
 * and the dungeon entry 4. With ten entries, those are the tiles 61 and 57.
 */
const LOST: readonly Draw[] = [
  bones,
  () => rock(false),
  leaves,
  cracks("slab"),
  () => tallgrass(5),
  shards("rust"),
  () => fires.candle(),
  puddle,
  cobweb,
  flatStones,
];

const DETAILS: Readonly<Record<string, readonly Draw[]>> = {
  interior: [pot, jar("blue"), basket, letters, toy, shards("blue")],
  forest: WILD,
  "battle arena": [
    arrows,
    scorch,
    helmet,
    bones,
    cracks("clay"),
    () => rock(false),
    shards("steel"),
    () => tallgrass(5),
    flatStones,
    leaves,
  ],
  // The graveyard has a wall instead of a cobweb, for its left and right sides.
  graveyard: [...LOST.slice(0, 8), wallAhead, ...LOST.slice(9)],
  dungeon: [...LOST.slice(0, 4), jar("rust"), ...LOST.slice(5)],
};

/** The color that the game shows outside a small map, so that rooms have no visible border. */
const BEYOND = "#10151f";

/**
 * Draws a tile such as "forest Detail 53", the first of its set. The last two of each set are the dark top of a wall
 * and the shadow below its front.
 */
export function drawDetail(name: string): Surface {
  const [place = "", number = ""] = name.split(" Detail ");
  if (number === "64") return cell().floorShadow(0, 0, TILE, 10, 3);
  if (number === "63") return cell().rect(0, 0, TILE, TILE, BEYOND, 3);
  // A place without a list of its own gets the LOST objects.
  const finds = DETAILS[place] ?? LOST;
  // The last entry always belongs to number 62. A list of ten therefore starts at 53 (53 - 63 + 10
  // = 0), and the six interior objects start at 57. Numbers before the start find no function, and
  // the call throws.
  return finds[Number(number) - 63 + finds.length]!();
}
