import type { Paint } from "../../drawing/paints";
import { corners } from "../../terrain/corners";
import { Surface } from "../../terrain/surface";
import { post, writing } from "./joinery";
import { type DrawObject, type ObjectShape, stageOf } from "./object-look";

/** Signs, monuments and statues. */

/** A signpost with two arms. */
const signpost: DrawObject = (look) => {
  const { thing, middle, ground } = stageOf(look);
  post(thing, middle - 3, ground - 50, ground, look.body, 5);
  thing.poly(
    [
      [middle - 18, ground - 44],
      [middle + 12, ground - 44],
      [middle + 18, ground - 39],
      [middle + 12, ground - 34],
      [middle - 18, ground - 34],
    ],
    look.body,
    (_, y) => (y < ground - 42 ? 6 : y > ground - 36 ? 2 : 4),
  );
  thing.poly(
    [
      [middle + 16, ground - 30],
      [middle - 13, ground - 30],
      [middle - 19, ground - 25],
      [middle - 13, ground - 21],
      [middle + 16, ground - 21],
    ],
    look.body,
    (_, y) => (y < ground - 28 ? 5 : y > ground - 23 ? 1 : 3),
  );
  thing.outline();
  writing(thing, middle - 13, ground - 40, [19, 14], look.body, 1);
  writing(thing, middle - 10, ground - 27, [17, 11], look.body, 0);
  for (const x of [middle - 16, middle + 13]) thing.rect(x, ground - 39, 1, 1, "steel", 6);
  for (const x of [-7, 4]) thing.stamp(middle + x, ground - 4, ["5..4", ".545", "2434"], "leaf");
  return thing.contact(middle + 1, ground - 1, 9, 3);
};

/** Papers behind glass. */
const noticeboard: DrawObject = (look) => {
  const { thing, middle, ground } = stageOf(look);
  for (const x of [middle - 17, middle + 14]) post(thing, x, ground - 38, ground, "iron", 3);
  thing
    .rect(middle - 20, ground - 37, 40, 27, look.body, (i, j) =>
      i === 0 || j === 0 ? 5 : i === 39 || j === 26 ? 1 : 3,
    )
    .outline();
  thing
    .rect(middle - 17, ground - 31, 34, 18, "pine", (i, j) => (i === 0 || j === 0 ? 1 : 3))
    .rect(middle - 12, ground - 35, 24, 2, "bone", (i) => (i % 7 === 6 ? null : 6));
  for (const [x, y, width, height, paint] of [
    [-15, 29, 9, 11, "bone"],
    [-4, 30, 8, 7, "gold"],
    [6, 28, 9, 12, "bone"],
    [-4, 21, 8, 7, "pink"],
  ] as const) {
    thing
      .rect(middle + x, ground - y, width, height, paint, (i, j) =>
        i + j < 3 ? 6 : j === height - 1 ? 3 : 5,
      )
      .rect(middle + x + 1, ground - y + 3, width - 3, 1, paint, 1)
      .rect(middle + x + 1, ground - y + 5, width - 4, 1, paint, 1)
      .rect(middle + x + width / 2, ground - y, 1, 1, "red", 4);
  }
  for (let step = 0; step < 7; step++) thing.rect(middle + 3 + step, ground - 15 - step, 2, 1, "bone", 6);
  return thing.contact(middle + 1, ground, 19, 3);
};

/** Boards on stakes, with notes nailed to them. */
const postingBoard: DrawObject = (look) => {
  const { thing, middle, ground } = stageOf(look);
  post(thing, middle - 15, ground - 39, ground, "oak");
  post(thing, middle + 11, ground - 36, ground, "oak");
  for (const [y, shift] of [
    [35, 0],
    [28, 2],
    [21, -1],
    [14, 1],
  ] as const)
    thing.rect(middle - 20 + shift, ground - y, 39, 6, look.body, (i, j) =>
      j === 0 ? 5 : j === 5 ? 1 : (i * 3 + y) % 19 === 0 ? 1 : i > 31 ? 2 : 4,
    );
  thing.outline();
  for (const [x, y, width, height, paint] of [
    [-16, 33, 11, 13, "bone"],
    [-3, 30, 9, 9, "sand"],
    [8, 32, 8, 14, "bone"],
    [-4, 19, 11, 8, "red"],
  ] as const) {
    const paper = new Surface(thing.w, thing.h)
      .rect(middle + x, ground - y, width, height, paint, (i, j) =>
        i > width - 3 && j > height - 3 ? null : i + j < 4 ? 6 : 4,
      )
      .outline({ lit: 3, dark: 2 });
    thing
      .blit(paper, 0, 0)
      .rect(middle + x + 2, ground - y + 3, width - 5, 1, paint, 1)
      .rect(middle + x + 2, ground - y + 5, width - 4, 1, paint, 1)
      .rect(middle + x + 4, ground - y, 1, 1, "steel", 6);
  }
  return thing.contact(middle + 1, ground, 18, 3);
};

/** A lit panel on one foot, with a large symbol and small lines of text. */
const baySign: DrawObject = (look) => {
  const { thing, middle, ground } = stageOf(look);
  thing
    .rect(middle - 3, ground - 14, 6, 14, "panel", (i) => [5, 4, 3, 3, 2, 1][i])
    .rect(middle - 9, ground - 4, 18, 4, "panel", (i, j) => (j === 0 ? 5 : j === 3 ? 0 : i > 12 ? 2 : 3));
  thing
    .rect(middle - 18, ground - 38, 36, 25, "panel", (i, j) =>
      Math.min(i, 35 - i) + Math.min(j, 24 - j) < 3
        ? null
        : i === 0 || j === 0
          ? 6
          : i > 31 || j > 21
            ? 1
            : 3,
    )
    .outline();
  thing.rect(middle - 15, ground - 35, 30, 13, look.body, (i, j) => (i + j < 10 ? 5 : 4));
  thing.stamp(
    middle - 13,
    ground - 34,
    [
      ".....11.....",
      "....1111....",
      "....1..1....",
      "...11..11...",
      "...11..11...",
      "..111..111..",
      "..11111111..",
      ".1111..1111.",
      ".1111111111.",
    ],
    "night",
  );
  for (const [y, width] of [
    [33, 12],
    [30, 9],
    [27, 11],
  ] as const)
    thing.rect(middle + 1, ground - y, width, 2, "night", 1);
  thing
    .rect(middle - 15, ground - 20, 30, 4, look.body, (i, j) => ((i + j) % 8 < 4 ? 4 : null))
    .rect(middle - 15, ground - 20, 30, 4, "night", (i, j) => ((i + j) % 8 < 4 ? null : 1));
  return thing.contact(middle + 1, ground, 12, 4);
};

export const SIGN: ObjectShape = {
  fantasy: signpost,
  modern: noticeboard,
  "post-apocalyptic": postingBoard,
  "sci-fi": baySign,
};

/** Draws the steps of a plinth, from the ground up. Returns the row of its upper edge. */
function plinth(
  thing: Surface,
  middle: number,
  ground: number,
  paint: Paint,
  steps: readonly (readonly [half: number, height: number])[],
): number {
  let foot = ground;
  for (const [half, height] of steps) {
    thing.rect(middle - half, foot - height, half * 2, height, paint, (i, j) =>
      j < 2 ? 5 : j === height - 1 ? 1 : i < 2 ? 4 : i > half * 1.45 ? 2 : 3,
    );
    foot -= height;
  }
  return foot;
}

/** A hooded woman who holds a bowl; moss and flowers at her feet. */
const shrineStatue: DrawObject = (look) => {
  const { thing, middle, ground } = stageOf(look);
  const top = plinth(thing, middle, ground, look.body, [
    [17, 6],
    [13, 8],
  ]);
  const robe = (x: number) => (x < middle - 5 ? 5 : x < middle ? 4 : x < middle + 5 ? 3 : 2);
  thing.poly(
    [
      [middle - 6, top - 24],
      [middle + 6, top - 24],
      [middle + 10, top],
      [middle - 10, top],
    ],
    look.body,
    (x, y) => robe(x) - ((x + 40) % 5 === 0 && y > top - 15 ? 1 : 0),
  );
  thing
    .ball(middle, top - 29, 6.5, 8, look.body, (_a, _b, _c, lit) =>
      lit > 0.7 ? 5 : lit > 0.2 ? 4 : lit > -0.2 ? 3 : 2,
    )
    .outline();
  thing
    .ball(middle + 0.5, top - 27.5, 3.4, 4.4, look.body, 2)
    .rect(middle - 1, top - 29, 1, 2, look.body, 0)
    .rect(middle + 2, top - 29, 1, 2, look.body, 0);
  const bowl = new Surface(thing.w, thing.h)
    .rect(middle - 9, top - 18, 18, 4, look.body, (i) => (i < 6 ? 5 : i < 13 ? 3 : 2))
    .ball(middle, top - 18, 6.5, 2.6, "water", 4)
    .outline();
  thing.blit(bowl, 0, 0).rect(middle - 4, top - 19, 4, 1, "water", 6);
  for (const [x, y] of corners(
    `${middle - 17},${ground - 7} ${middle + 9},${ground - 5} ${middle - 12},${top - 3} ${middle + 6},${top + 5}`,
  ))
    thing.stamp(x, y, [".55.4.", "555444", ".3.434"], look.accent);
  thing
    .stamp(middle - 13, ground - 9, [".5.", "565", ".4."], "pink")
    .stamp(middle + 14, ground - 7, [".5.", "565", ".4."], "gold");
  return thing.contact(middle + 2, ground - 1, 20, 4);
};

/** An obelisk with names, and poppies. */
const memorial: DrawObject = (look) => {
  const { thing, middle, ground } = stageOf(look);
  const top = plinth(thing, middle, ground, look.body, [
    [19, 5],
    [15, 5],
    [11, 11],
  ]);
  thing
    .poly(
      [
        [middle - 7, top],
        [middle + 7, top],
        [middle + 5, top - 29],
        [middle, top - 36],
        [middle - 5, top - 29],
      ],
      look.body,
      (x, y) => (y < top - 30 ? (x < middle ? 6 : 4) : x < middle - 3 ? 5 : x < middle + 2 ? 4 : 2),
    )
    .outline();
  thing
    .rect(middle - 1, top - 26, 2, 12, look.body, (i) => (i ? 1 : 0))
    .rect(middle - 3, top - 23, 7, 2, look.body, 1);
  writing(thing, middle - 8, top + 3, [15, 12, 14], look.body, 0);
  const wreath = new Surface(thing.w, thing.h)
    .ball(middle - 6, ground - 9, 6, 5.4, "pine", (a, b) =>
      Math.hypot(a, b) < 0.45 ? null : a + b < 0 ? 4 : 2,
    )
    .outline();
  thing.blit(wreath, 0, 0);
  for (const [x, y] of corners("-11,12 -5,14 -1,10 -9,6 -3,6 8,7 12,6"))
    thing.rect(middle + x, ground - y, 2, 2, "red", (i, j) => (i + j < 1 ? 5 : 3));
  return thing.contact(middle + 2, ground - 1, 21, 4);
};

/** A pile of stones with ribbons in memory of missing people. */
const cairn: DrawObject = (look) => {
  const { thing, middle, ground } = stageOf(look);
  const rock = (x: number, y: number, rx: number, ry: number, change = 0) =>
    thing.blit(
      new Surface(thing.w, thing.h)
        .ball(
          x,
          y,
          rx,
          ry,
          look.body,
          (_a, b, _c, lit) => (lit > 0.72 ? 5 : lit > 0.25 ? 4 : lit > -0.15 && b < 0.7 ? 3 : 2) + change,
        )
        .outline(),
      0,
      0,
    );
  for (const [x, y, rx, ry, change] of [
    [-10, 5, 10, 6, 0],
    [9, 5, 11, 6, -1],
    [0, 12, 11, 6, 0],
    [-7, 19, 8, 5, 0],
    [7, 19, 9, 5, -1],
    [0, 26, 9, 5, 0],
    [1, 33, 7, 4.5, 0],
    [0, 40, 5, 4, 0],
  ] as const)
    rock(middle + x, ground - y, rx, ry, change);
  thing.rect(middle - 1, ground - 55, 3, 14, "bark", (i) => [5, 3, 1][i]);
  for (const [x, y, paint] of [
    [2, 54, "red"],
    [2, 49, "cream"],
    [-8, 51, "blue"],
  ] as const)
    thing.rect(middle + x, ground - y, 7, 3, paint, (i, j) =>
      j === 2 && i % 3 === 0 ? null : i < 3 ? 5 : 4,
    );
  thing
    .stamp(middle + 3, ground - 13, ["2222", "2..2", "2222"], "rust")
    .stamp(middle - 14, ground - 4, ["5..4", ".545", "2434"], "moss");
  return thing.contact(middle + 2, ground - 1, 21, 4);
};

/** A small model of the station's first ship, above a planet. */
const monument: DrawObject = (look) => {
  const { thing, middle, ground } = stageOf(look);
  const top = plinth(thing, middle, ground, look.body, [
    [18, 5],
    [13, 8],
  ]);
  thing.rect(middle - 9, top + 3, 18, 2, "cyan", 5);
  thing.rect(middle - 2, top - 6, 4, 6, "panel", (i) => [5, 4, 2, 1][i]).outline();
  const globe = new Surface(thing.w, thing.h)
    .ball(middle, top - 15, 11, 11, "blue", (a, b, _c, lit) =>
      Math.abs(b - a * 0.3) < 0.07 || Math.abs(a + b * 0.3) < 0.06 ? 6 : lit > 0.7 ? 5 : lit > 0.1 ? 4 : 2,
    )
    .outline();
  thing.blit(globe, 0, 0);
  for (const [x, y] of corners("-6,21 1,17 -3,11"))
    thing.stamp(middle + x, top - y, [".55.", "5554", ".44."], "clover");
  for (let step = 0; step <= 40; step++) {
    const turn = (step / 40) * Math.PI;
    thing.rect(
      Math.round(middle + Math.cos(turn) * 16),
      Math.round(top - 15 + Math.sin(turn) * 5 - Math.cos(turn) * 5),
      2,
      1,
      "gold",
      step < 20 ? 4 : 6,
    );
  }
  thing.line(middle + 2, top - 25, middle + 9, top - 32, "steel", 3);
  const ship = new Surface(thing.w, thing.h)
    .poly(
      [
        [middle + 4, top - 37],
        [middle + 17, top - 34],
        [middle + 6, top - 30],
        [middle + 7, top - 33],
      ],
      "steel",
      (_, y) => (y < top - 34 ? 6 : 4),
    )
    .outline();
  return thing
    .blit(ship, 0, 0)
    .rect(middle + 1, top - 34, 4, 2, "cyan", 6)
    .contact(middle + 2, ground - 1, 20, 4);
};

export const STATUE: ObjectShape = {
  fantasy: shrineStatue,
  modern: memorial,
  "post-apocalyptic": cairn,
  "sci-fi": monument,
};
