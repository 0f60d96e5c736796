/*
 * Draws signs, posters, emblems and cloth, and lists them in SIGNS by tile name. The pictures are
 * rows of text in which a digit is a brightness level of the ramp given to stamp() and a dot
 * leaves the ground as it is. Most signs follow one order: posts, then the board over them, then
 * the outline, and last the picture or writing. Shared frames such as poster() and easel() take a
 * callback that paints the content in coordinates of the whole cell, not of the frame.
 */
import type { Paint } from "../../drawing/paints";
import { corners } from "../corners";
import { stones } from "../objects/facade";
import * as village from "../objects/village";
import type { Surface } from "../surface";
import { cell, face, post, rail, type SmallThings, small } from "./small-thing";

/** Signs, papers, emblems and cloth. */

/** The pictures on signs. */
const WHEAT = [
  "....5....",
  "..4.5.4..",
  "..54545..",
  "..45554..",
  "..54545..",
  "..45554..",
  "...545...",
  "....5....",
  "....5....",
];
/**
 * The flag leaves out the first row of this star, so a change to the top of the picture also
 * changes what the flag shows.
 */
const STAR = [
  "....5....",
  "....5....",
  "...555...",
  "555555555",
  ".5555555.",
  "..55555..",
  "..55555..",
  ".555.555.",
  ".5.....5.",
];
/**
 * This picture and the next three are 13 pixels wide. The shield in emblem() stamps them at a
 * fixed place, columns 10 to 22, so a picture of another width would sit off centre.
 */
const BIG_STAR = [
  "......6......",
  "......6......",
  ".....656.....",
  ".....656.....",
  "6666655566666",
  ".66555555566.",
  "..665555566..",
  "...6555556...",
  "...6555556...",
  "..665565566..",
  "..66.....66..",
  ".66.......66.",
];
const GEAR_AND_WHEAT = [
  ".........6...",
  "..55.....66..",
  "5.55.5..6.6.6",
  ".5555...66666",
  "55..55...666.",
  "55..55..6.6.6",
  ".5555...66666",
  "5.55.5...666.",
  "..55......6..",
  "..........6..",
  "..........6..",
];
const TORCH_AND_BOOK = [
  "......6......",
  ".....66......",
  ".....666.....",
  "....66566....",
  "....65556....",
  ".....555.....",
  "....44444....",
  ".66...4...66.",
  "6555664665556",
  "6544564654456",
  "6555564655556",
  ".66666.66666.",
];
const HAMMER_AND_SHOVEL = [
  "5555.......66",
  "55555.....666",
  "55555....6665",
  "5555.....6655",
  "..55.....66..",
  "...555..66...",
  ".....5566....",
  ".....6655....",
  "...666..555..",
  "..66......55.",
  ".66........55",
  "66..........5",
];
/**
 * Nine by nine pixels, like STAR and DROP. The sign frames stamp at fixed positions that suit this
 * size.
 */
const HOUSE = [
  "....5....",
  "...555...",
  "..55555..",
  ".5555555.",
  "555555555",
  ".5555555.",
  ".55...55.",
  ".55...55.",
  ".55...55.",
];
const DROP = [
  "....4....",
  "....4....",
  "...444...",
  "..44444..",
  "..44444..",
  ".4644444.",
  ".4664444.",
  "..46444..",
  "...444...",
];
const HEART = [
  ".33...33.",
  "3433.3333",
  "343333333",
  "333333333",
  ".3333333.",
  "..33333..",
  "...333...",
  "....3....",
];
const FIST = [
  "..33.33.33.",
  ".3443443443",
  ".3433433433",
  ".3433433433",
  ".3333333333",
  ".3444444433",
  ".3333333333",
  "..333333333",
  "...3333333.",
  "...3443333.",
  "...3443333.",
  "...3443333.",
];
const MONSTER = [
  "..44444444..",
  ".4444444444.",
  "444444444444",
  "441144441144",
  "441154411544",
  "441144441144",
  "444443344444",
  ".4444444444.",
  ".4151515154.",
  "..15151514..",
  "...444444...",
];

/** Lines of writing on paper. */
function writing(
  thing: Surface,
  x: number,
  y: number,
  widths: readonly number[],
  ramp: Paint = "bone",
  level = 2,
) {
  // Lines are 3 pixels apart. A width of 0 paints nothing but still takes up its line, which
  // leaves a gap in the text.
  widths.forEach((width, line) => {
    thing.rect(x, y + line * 3, width, 1, ramp, level);
  });
  return thing;
}

/**
 * The lower and right edges are tested first, so the corners they share with the light edges come
 * out dark. The surface is returned, so a caller can go on painting on it.
 */
const paper = (thing: Surface, x: number, y: number, width: number, height: number) =>
  thing.rect(x, y, width, height, "bone", (i, j) =>
    j === height - 1 || i === width - 1 ? 3 : i === 0 || j === 0 ? 6 : 5,
  );

/** Two arms that point along the road. */
function waypost(): Surface {
  const result = cell();
  post(result, 14, 2, 27, 4);
  // The shade function of poly() gets positions in the cell, while that of rect() counts from the
  // corner of the rectangle. Here y below 6 is therefore the top edge of the arm, which starts at
  // 5.
  result.poly(corners("3,9 7,5 25,5 25,12 7,12"), "wood", (_, y) => (y < 6 ? 6 : y > 10 ? 2 : 4));
  result.poly(corners("29,17 25,13 8,13 8,20 25,20"), "wood", (_, y) => (y < 14 ? 5 : y > 18 ? 1 : 3));
  result.outline();
  writing(result, 10, 8, [12], "wood", 1);
  return writing(result, 11, 16, [11], "wood", 1).contact(17, 29, 6, 2);
}

function woodSign(): Surface {
  const result = cell();
  for (const x of [6, 23]) post(result, x, 8, 21, 3);
  face(result, 3, 6, 26, 14, "wood", 4);
  result.rect(3, 13, 26, 1, "wood", 2).outline();
  // The empty middle line puts the two lines of text at y 9 and 15, on either side of the seam at
  // y 13.
  return writing(result, 7, 9, [17, 0, 13], "wood", 1).contact(17, 29, 12, 2);
}

function brokenSign(): Surface {
  const result = cell();
  post(result, 9, 9, 20, 4);
  // The light strip follows the tilted upper edge. At x 3 the board starts at y 8 and is light
  // down to 9.6; at x 20 it starts at 12 and is light down to 13.
  result.poly(corners("3,8 20,12 17,16 21,20 1,17"), "wood", (x, y) => (y < x / 5 + 9 ? 6 : 3));
  result.poly(corners("20,24 30,21 31,27 23,30"), "wood", (x, y) => (x + y < 48 ? 5 : 3));
  result.outline();
  // These strokes have the tilt of the two pieces and come after the outline, so they remain thin
  // lines on the wood.
  return result.line(6, 12, 15, 14, "wood", 1).line(23, 27, 28, 25, "wood", 1).contact(12, 29, 7, 2);
}

/** A sign with a picture, hanging from an iron arm. */
function hangingSign(ramp: Paint, emblem: readonly string[], emblemRamp: Paint): Surface {
  const result = cell();
  post(result, 3, 1, 28, 4);
  result.rect(6, 3, 23, 2, "steel", (_, j) => (j ? 1 : 4)).line(7, 9, 12, 4, "steel", 3);
  // The two hangers fill y 5 to 7, exactly the gap between the arm and the board at y 8. Moving
  // one of these parts means changing the others.
  for (const x of [12, 24]) result.rect(x, 5, 1, 3, "steel", 3);
  face(result, 9, 8, 19, 16, ramp, 3).outline();
  // The board covers x 9 to 27, so a picture 9 pixels wide is centred at x 14. The contact is
  // placed at x 6, by the post, because the board hangs free of the ground.
  return result.stamp(14, 11, emblem, emblemRamp).contact(6, 29, 6, 2);
}

/** A board with a little roof. */
function roofedSign(emblem: readonly string[], ramp: Paint, roof: Paint): Surface {
  const result = cell();
  for (const x of [5, 24]) post(result, x, 8, 21, 3);
  face(result, 5, 9, 22, 14, "wood", 4);
  // The roof is painted after the board and hides its top rows down to y 12, where the picture
  // begins. The eave is dark, the left slope light and the right slope darker.
  result.poly(corners("0,10 16,1 32,10 32,12 0,12"), roof, (x, y) => (y > 9 ? 1 : x < 16 ? 5 : 3));
  return result.outline().stamp(12, 12, emblem, ramp).contact(17, 29, 12, 2);
}

/** A round white plate on a post. */
function aidSign(): Surface {
  const result = cell();
  post(result, 14, 20, 9, 4);
  // The outer part of the plate, beyond 0.86 of the radius, becomes a rim that is light at the
  // upper left and dark at the lower right. The post was painted first, so the plate covers its
  // top.
  result
    .ball(16, 12, 12, 11, "bone", (a, b) => (Math.hypot(a, b) > 0.86 ? (a + b < 0 ? 5 : 2) : 6))
    .outline();
  return result.stamp(12, 8, HEART, "ruby").contact(17, 29, 7, 2);
}

function farmSign(): Surface {
  const result = cell();
  post(result, 14, 16, 13, 4);
  face(result, 4, 3, 24, 16, "leaf", 3).outline();
  // The two ears take columns 7 to 15 and 16 to 24, which leaves 3 pixels of board free on both
  // sides.
  result.stamp(7, 6, WHEAT, "gold").stamp(16, 6, WHEAT, "gold");
  for (const [x, y] of corners("4,19 22,20 8,22 26,22")) {
    result.stamp(x, y, ["5.", "54", "45", ".4", ".3", ".3"], "wheat");
  }
  return result.contact(17, 29, 12, 2);
}

/** A poster on a wall, without a post. */
function poster(ramp: Paint, draw: (thing: Surface) => void): Surface {
  const result = cell();
  // The darker lower part of the picture has a ragged top: its limit goes 13, 14, 15, 16 and then
  // back to 13, from column to column.
  paper(result, 4, 2, 24, 28).rect(6, 4, 20, 18, ramp, (i, j) => (j > 13 + ((i * 5) % 4) ? 2 : 3));
  draw(result);
  writing(result, 8, 24, [16, 11]);
  result.outline({ lit: 3, dark: 1 });
  // The pins come after the outline, so that it cannot change them.
  for (const [x, y] of corners("5,3 26,3")) result.put(x, y, "steel", 1);
  return result;
}

const solidarityPoster = () =>
  poster("gold", (thing) => {
    // The rays come first, because the fist must cover the point (16, 14) where they meet.
    for (const [x, y] of corners("7,5 15,4 23,5 7,12 24,12")) thing.line(x, y, 16, 14, "wheat", 6);
    thing.stamp(10, 9, FIST, "ruby");
  });

const militiaPoster = () =>
  poster("navy", (thing) => {
    // A shade of null leaves the pixel alone, so this paints a ring and keeps the poster visible
    // inside it.
    thing.ball(16, 13, 9.5, 8.5, "ruby", (a, b) => (Math.hypot(a, b) > 0.82 ? 4 : null));
    // The stroke through the monster has to come last to cross it out.
    thing.stamp(10, 8, MONSTER, "slime").line(9, 19, 22, 7, "ruby", 4, 2);
  });

/** A plate on a stand that leans back. */
function easel(plate: Paint, draw: (thing: Surface) => void): Surface {
  const result = cell();
  result.line(8, 29, 12, 2, "wood", 3, 2).line(23, 29, 18, 2, "wood", 2, 2);
  // The plate covers x 5 to 26 and y 6 to 19. Callbacks have to keep within this area themselves,
  // as nothing here clips them to it.
  face(result, 3, 4, 26, 18, "wood", 3).rect(5, 6, 22, 14, plate, 3);
  rail(result, 3, 21, 26, 3).outline();
  // The content is painted after the outline, unlike in poster(), so it lies on top of the
  // finished frame.
  draw(result);
  return result.contact(17, 29, 11, 2);
}

const planningBoard = () =>
  easel("panel", (thing) => {
    // Each stroke starts at the point where the one before it ended, so the three form one
    // unbroken curve.
    thing.line(8, 17, 13, 12, "bone", 5).line(13, 12, 17, 14, "bone", 5).line(17, 14, 23, 8, "bone", 5);
    thing
      .rect(7, 8, 1, 10, "bone", 4)
      .rect(7, 17, 17, 1, "bone", 4)
      .stamp(21, 7, ["555", "..5", "..5"], "gold");
  });

const defenseMap = () =>
  easel("bone", (thing) => {
    // A fixed pattern of specks, one in eleven pixels along a row. The first row has them at i 0
    // and 11, the second at 5 and 16, so they do not line up and the map looks the same on each
    // call.
    thing.rect(5, 6, 22, 14, "wheat", (i, j) => ((i * 3 + j * 7) % 11 === 0 ? 4 : 5));
    thing.line(5, 15, 13, 12, "water", 4, 2).line(13, 12, 17, 19, "water", 4, 2);
    thing.stamp(19, 8, [".44.", "4444", ".44."], "leaf").stamp(8, 7, [".3.", "333", "3.3"], "wood");
    thing.line(10, 16, 20, 14, "ruby", 3).stamp(20, 13, ["3.3", ".3.", "3.3"], "ruby");
  });

const roster = () =>
  easel("bone", (thing) => {
    for (let line = 0; line < 4; line++) {
      // The four names get the widths 12, 11, 10 and 9.
      thing.rect(11, 8 + line * 3, 12 - ((line * 5) % 4), 1, "navy", 3);
      thing.stamp(7, 6 + line * 3, ["..4", "44."], "leaf");
    }
  });

function bulletin(): Surface {
  const result = cell();
  for (const x of [3, 25]) post(result, x, 3, 26, 4);
  face(result, 1, 4, 30, 19, "steel", 3).rect(3, 6, 26, 15, "navy", 2).outline();
  // The shield is split at x 10 into a light and a dark half. The two bars both have their middle
  // at x 9 and must be moved together with it.
  result
    .poly(corners("5,7 14,7 14,13 9.5,19 5,13"), "ruby", (x) => (x < 10 ? 4 : 3))
    .rect(9, 8, 1, 9, "bone", 5)
    .rect(6, 11, 7, 1, "bone", 5);
  paper(result, 17, 7, 10, 7);
  paper(result, 18, 15, 9, 5);
  // The lines fall on y 9 and 12. The paper ends at y 13 with its dark edge, so a third line would
  // run off it.
  writing(result, 19, 9, [6, 4]);
  return writing(result, 20, 17, [5]).contact(17, 29, 13, 2);
}

/** A shield with the symbol of a trade, on a wall. */
function emblem(sign: readonly string[]): Surface {
  const result = cell();
  result.poly(corners("2,1 30,1 31,16 25,25 16,31 7,25 1,16"), "gold", (x, y) => (x + y < 22 ? 5 : 2));
  // The red shield lies inside the gold one and leaves a gold border. One outline after both goes
  // around the whole shape.
  result.poly(corners("5,4 27,4 28,16 23,23 16,28 9,23 4,16"), "red", (x) => (x < 15 ? 3 : 2)).outline();
  return result.stamp(10, 8, sign, "gold");
}

/** A brick wall with unreadable graffiti. */
function slogan(): Surface {
  const result = cell();
  stones(result, 0, 0, 32, 32, "plaster", 4);
  for (const [x, y, rows] of [
    [2, 4, ["333", "3..", "33.", "3..", "3..", "3.."]],
    [7, 5, ["333", "3.3", "33.", "3.3", "3.3"]],
    [12, 4, ["333", "3..", "33.", "3..", "333"]],
    [17, 5, ["333", "3..", "33.", "3..", "333"]],
    [23, 4, ["3", "3", "3", ".", "3"]],
  ] as const) {
    // A row of the pattern becomes two pixels high, so a letter with 5 rows is 10 pixels tall.
    // Dots are skipped and show the bricks.
    rows.forEach((row, j) => {
      [...row].forEach((letter, i) => {
        if (letter !== ".") result.rect(x + i, y + j * 2, 1, 2, "ruby", 3);
      });
    });
  }
  result.rect(2, 20, 25, 2, "ruby", 3).stamp(13, 23, ["..5..", "55555", ".555.", ".5.5."], "ruby");
  // The drips begin at y 22, directly below the bar that fills y 20 and 21.
  for (const x of [5, 16, 24]) result.rect(x, 22, 1, 3, "ruby", 3);
  return result;
}

/** A painted wall: a sun over a field, and people hand in hand. */
function mural(): Surface {
  const result = cell().rect(0, 0, 32, 32, "blue", 5);
  result.ball(16, 14, 9, 9, "gold", (a, b) => (Math.hypot(a, b) > 0.7 ? 4 : 5));
  for (const [x, y] of corners("1,2 16,0 31,2 0,12 31,12")) result.line(x, y, 16, 14, "gold", 4);
  // The field covers the lower part of the sun and its rays, so it has to follow them. The dark
  // stripes slant: they start at i 0 in the first row and at i 6 in the second.
  result.rect(0, 16, 32, 16, "leaf", (i, j) => ((i + j * 2) % 8 < 2 ? 3 : 4));
  for (const [x, ramp] of [
    [4, "ruby"],
    [11, "navy"],
    [18, "gold"],
    [25, "violet"],
  ] as const) {
    // The upper part of the head is darker, as hair. The people stand 7 pixels apart, and the arm
    // painted below spans from x + 3 to x + 7, which is where the next person begins.
    result.ball(x + 1.5, 13, 2.6, 2.6, "umber", (_, b) => (b < -0.2 ? 0 : 3));
    result
      .poly(corners(`${x},16 ${x + 3},16 ${x + 4},25 ${x - 1},25`), ramp, 3)
      .rect(x + 3, 18, 5, 1, "umber", 3);
  }
  rail(result, 0, 0, 32, 2, "stone");
  return rail(result, 0, 29, 32, 3, "stone");
}

function flag(): Surface {
  const result = cell();
  post(result, 4, 2, 27, 3);
  result.ball(5.5, 2, 2.5, 2, "gold", 5);
  for (let x = 7; x < 30; x++) {
    // Every column of cloth moves up or down by at most 2 pixels. At x 11 the wave is -2, so the
    // column starts at y 3 instead of 5. The cosine of the same angle is the slope of the wave, so
    // the light follows the folds.
    const wave = Math.round(1.7 * Math.sin(x * 0.42));
    result.rect(x, 5 + wave, 1, 14, "ruby", (_, j) =>
      j === 0 ? 5 : Math.cos(x * 0.42) > 0.3 ? 4 : j > 11 ? 2 : 3,
    );
  }
  return result.outline().stamp(12, 8, STAR.slice(1), "gold").contact(7, 29, 5, 2);
}

/** Cloth that hangs in folds from a rod. */
function drapes(): Surface {
  const result = cell();
  rail(result, 0, 1, 32, 3, "gold");
  for (let x = 0; x < 32; x++) {
    const fromMiddle = Math.abs(x - 15.5);
    // The cloth is short in the middle and long at the sides. Next to the middle the length is 10;
    // near the edges the formula gives up to 30 and is limited to 27.
    const end = Math.round(9 + fromMiddle * 1.35);
    result.rect(x, 4, 1, Math.min(27, end), "red", (_, j) =>
      j >= Math.min(27, end) - 2 ? 0 : [4, 3, 2, 1, 3][x % 5],
    );
    // The cloth starts at y 4, so this is its last row. The gold hem replaces the lower of the two
    // dark rows.
    result.rect(x, 3 + Math.min(27, end), 1, 1, "gold", 4);
  }
  for (const x of [1, 27]) result.rect(x, 17, 4, 2, "gold", (_, j) => (j ? 2 : 5));
  return result;
}

/** A short hanging cloth. If torn, it has holes and no point. */
function pennant(ramp: Paint, torn = false): Surface {
  const result = cell();
  rail(result, 3, 1, 26, 3, "gold");
  for (let x = 6; x < 26; x++) {
    // The whole cloth ends in a point: at y 21 on the sides and at 28 in the middle.
    const point = 21 + Math.round(Math.min(x - 6, 25 - x) * 0.8);
    // The shift by 2 divides the 20 columns into five strips of 4, which end at y 27, 18, 23, 15
    // and 20. More columns would need more entries in the list.
    const end = torn ? 27 - [0, 9, 4, 12, 7][(x - 6) >> 2]! : point;
    const fold = [3, 4, 4, 3, 2, 2][x % 6]!;
    result.rect(x, 4, 1, end - 4, ramp, x === 6 || x === 25 ? 1 : fold);
    if (!torn) result.rect(x, end - 2, 1, 2, "gold", x < 16 ? 4 : 3);
  }
  result.stamp(12, 8, STAR, "gold");
  if (torn) {
    for (const [left, top] of corners("9,17 17,9 21,15")) {
      // Counts through a hole 3 pixels wide and 4 high. The holes are cut after the star, so they
      // go through it too, and before the outline, so that it can follow their edges.
      for (let index = 0; index < 12; index++) result.clear(left + (index % 3), top + Math.floor(index / 3));
    }
  }
  return result.outline();
}

/**
 * Most signs already fit one cell. The notice board is the one drawing here that goes through
 * small(). Posters and boards written as constants must stand above this table, because it reads
 * them when the module loads.
 */
export const SIGNS: SmallThings = {
  "Path Sign": waypost,
  "Wood Sign": woodSign,
  "Broken Sign": brokenSign,
  "Notice Board": small(village.noticeBoard),
  "Community Notice Board": small(village.noticeBoard),
  "People’s Committee Sign": () => hangingSign("red", STAR, "gold"),
  "Shared Irrigation Sign": () => hangingSign("bone", DROP, "water"),
  "Collective Farm Sign": farmSign,
  "Mutual-aid Station Sign": aidSign,
  "Worker Meeting Hall Sign": () => roofedSign(HOUSE, "bone", "red"),
  "Worker Solidarity Poster": solidarityPoster,
  "Anti-zombie Militia Poster": militiaPoster,
  "Planning Board": planningBoard,
  "Village Defense Map": defenseMap,
  "Volunteer Roster": roster,
  "Defense Bulletin Board": bulletin,
  "Wall Solidarity Slogan": slogan,
  "Solidarity Mural": mural,
  "Star Emblem": () => emblem(BIG_STAR),
  "Gear and Wheat Emblem": () => emblem(GEAR_AND_WHEAT),
  "Torch and Book Emblem": () => emblem(TORCH_AND_BOOK),
  "Hammer and Shovel Emblem": () => emblem(HAMMER_AND_SHOVEL),
  "Red Banner": () => pennant("red"),
  "Arena Banner": () => pennant("blue"),
  "Broken Red Banner": () => pennant("red", true),
  "Torn Banner": () => pennant("slab", true),
  "Red Flag": flag,
  "Red Cloth Drapes": drapes,
};
