/*
 * Draws crates and barrels, with a variant for each genre in the two exported records. No variant
 * reads phase, glow or open, so all frames of an object look the same. Each starts from stageOf,
 * lays down a box, a drum or a polygon as its body and paints details over it. What comes before
 * the outline call belongs to the silhouette, while small marks and fittings follow it and stay
 * without an edge. The contact call on the ground comes last.
 */
import type { Paint } from "../../drawing/paints";
import { box, drum } from "../../terrain/objects/shapes";
import { Surface } from "../../terrain/surface";
import { type DrawObject, type ObjectLook, type ObjectShape, stageOf } from "./object-look";

/** Crates and barrels, which stay closed. */

/** A framed crate with a diagonal board. */
const boarded: DrawObject = ({ body, ...look }) => {
  const { thing, middle, ground } = stageOf({ body, ...look });
  const left = middle - 15;
  // The box starts at its upper edge, so its offset from the ground has to equal the depth of the
  // top plus the height of the front, here 10 + 22 = 32. The other boxes follow the same sum.
  box(thing, left, ground - 32, 30, 10, 22, body, { across: 5 });
  // The right post is one level darker than the left one. The rails in the next loop cover the
  // ends of both posts.
  for (const x of [0, 26])
    thing.rect(left + x, ground - 22, 4, 22, body, (i) => (i === 0 ? 5 : i === 3 ? 1 : 4) - (x ? 1 : 0));
  for (const y of [22, 4]) thing.rect(left, ground - y, 30, 4, body, (_, j) => [5, 4, 4, 1][j]);
  // The 14 rows fill exactly the gap between the rails, from ground - 18 to ground - 5. With 1.35
  // pixels per row, the board moves 17.55 pixels to the right and so reaches from one post to the
  // other.
  for (let row = 0; row < 14; row++)
    thing.rect(left + 4 + row * 1.35, ground - 18 + row, 5, 1, body, (i) => (i === 4 ? 1 : 4));
  for (const [x, y] of [
    [1, 20],
    [28, 20],
    [1, 3],
    [28, 3],
  ] as const)
    thing.rect(left + x, ground - y, 1, 1, "steel", 5);
  return thing.outline().contact(middle + 2, ground - 1, 18, 5);
};

/** Cardboard boxes with tape and a label. */
const parcels: DrawObject = ({ body, ...look }) => {
  const { thing, middle, ground } = stageOf({ body, ...look });
  // Paints one box on its own surface, so that its outline also separates it from the box behind
  // it. The foot is the lower edge of the front, and the tape runs over the whole top and five
  // rows down the front.
  const parcel = (x: number, foot: number, width: number, top: number, front: number) => {
    const one = new Surface(thing.w, thing.h);
    box(one, x, foot - front - top, width, top, front, body, { base: 3 });
    const tape = x + Math.round(width / 2) - 2;
    one
      .rect(tape, foot - front - top, 4, top + 5, "sand", (i) => (i === 3 ? 3 : 5))
      .rect(x + 3, foot - 8, 8, 5, "bone", (i, j) => (j === 0 ? 6 : i > 5 ? 4 : 5))
      .rect(x + 4, foot - 6, 5, 1, "night", 2);
    thing.blit(one.outline(), 0, 0);
  };
  // The order matters, because the small box covers part of the large one. Its foot at ground - 21
  // lies on the top of the large box, which reaches from ground - 27 to the front edge at ground -
  // 18.
  parcel(middle - 17, ground, 32, 9, 18);
  parcel(middle - 10, ground - 21, 20, 6, 11);
  thing.stamp(middle + 4, ground - 13, ["..3..3", ".333333", "..3..3", "..3..3"], "red");
  return thing.contact(middle + 2, ground - 1, 19, 5);
};

/** An old crate with many repairs. */
const mended: DrawObject = ({ body, ...look }) => {
  const { thing, middle, ground } = stageOf({ body, ...look });
  const left = middle - 16;
  box(thing, left, ground - 30, 32, 10, 20, body, { boards: 6 });
  thing
    .rect(left, ground - 20, 32, 4, "rust", (i, j) => (j === 0 ? 5 : j === 3 ? 1 : i > 24 ? 2 : 4))
    .rect(left, ground - 5, 32, 4, "rust", (i, j) => (j === 0 ? 4 : j === 3 ? 0 : i > 24 ? 2 : 3));
  // The last rectangle yields a level only for its second column from the third row on, so it is a
  // dark crack one pixel wide and nine high that crosses the sand-colored line.
  thing
    .rect(left + 17, ground - 17, 12, 9, "iron", (i, j) =>
      i === 0 || j === 0 ? 5 : i === 11 || j === 8 ? 1 : 3,
    )
    .line(left + 3, ground - 14, left + 13, ground - 8, "sand", 4, 2)
    .rect(left + 7, ground - 16, 4, 11, "night", (i, j) => (i === 1 && j > 1 ? 0 : null));
  // The moss begins three rows above the crate. As it follows the outline, it lies over the edge
  // and breaks it up.
  thing
    .outline()
    .rect(left + 4, ground - 33, 18, 6, "moss", (i, j) =>
      j === 0 ? 6 : j === 5 ? 1 : (i + j) % 7 === 0 ? 3 : 4,
    );
  return thing.contact(middle + 2, ground - 1, 19, 5);
};

/** A container with corner castings, ribs and a number. */
const cargo: DrawObject = ({ body, ...look }) => {
  const { thing, middle, ground } = stageOf({ body, ...look });
  const left = middle - 17;
  box(thing, left, ground - 31, 34, 10, 21, body, { base: 3 });
  // A bright column beside a dark one reads as a rib. The six ribs end before the right castings,
  // and the plate for the number later covers their middle.
  for (let x = 5; x < 29; x += 4) thing.rect(left + x, ground - 19, 2, 17, body, (i) => (i ? 1 : 5));
  // The three heights are the back edge of the top, the upper edge of the front and its lower
  // edge, so every visible corner gets a casting.
  for (const x of [0, 30])
    for (const y of [31, 21, 4])
      thing.rect(left + x, ground - y, 4, 4, "panel", (i, j) => (i + j < 2 ? 6 : i + j > 4 ? 2 : 4));
  thing
    .rect(left + 8, ground - 16, 18, 9, body, (i, j) => (i === 0 || j === 0 ? 5 : 4))
    .stamp(left + 11, ground - 14, ["66.66.666", "6..6..6.6", "66.66.666", ".6.6..6.6", "66.66.666"], "bone");
  // Half of each diagonal period of six pixels yields null, so the body shows between the gold
  // stripes.
  thing.outline().rect(left + 6, ground - 28, 22, 3, "gold", (i, j) => ((i + j) % 6 < 3 ? 4 : null));
  return thing.contact(middle + 2, ground - 1, 20, 5);
};

export const CRATE: ObjectShape = {
  fantasy: boarded,
  modern: parcels,
  "post-apocalyptic": mended,
  "sci-fi": cargo,
};

/**
 * Lays a band around a drum that is already painted. It follows the curve of the front, with
 * shading from left to right and a last row two levels darker. Callers pass a radius slightly
 * larger than needed and let the solid test trim the ends, so the drum has to come first.
 */
const hoop = (thing: Surface, middle: number, y: number, radius: number, paint: Paint, height = 3) => {
  for (let x = Math.ceil(middle - radius); x < middle + radius; x++) {
    const across = (x + 0.5 - middle) / radius;
    // The band hangs lowest in the middle and not at all at the sides: at across = 0.6 the drop is
    // 3.5 * 0.8 = 2.8, rounded to 3. The last pixel center can lie just past the radius, and
    // without the lower limit of 0 the root would be NaN.
    const drop = Math.round(3.5 * Math.sqrt(Math.max(0, 1 - across * across)));
    for (let row = 0; row < height; row++) {
      if (thing.solid(x, y + drop + row))
        thing.put(
          x,
          y + drop + row,
          paint,
          (across < -0.3 ? 5 : across < 0.3 ? 4 : 2) - (row === height - 1 ? 2 : 0),
        );
    }
  }
};

const cask: DrawObject = (look: ObjectLook) => {
  const { thing, middle, ground } = stageOf(look);
  drum(thing, middle, ground - 29, 11, 24, 4, look.body, 3);
  // The seams between the staves come before the hoops, so that the hoops run across them.
  for (const x of [-8, -4, 1, 5]) thing.shade(middle + x, ground - 29, 1, 29, -1);
  for (const y of [26, 10]) hoop(thing, middle, ground - y, 13.5, look.accent);
  // Multiplying by the radius turns a back into pixels, and 22 keeps the number positive for the
  // remainder. Dark seams on the lid therefore begin at -7, -2, 3 and 8.
  thing.ball(middle, ground - 29, 11, 4.6, look.body, (a, b) =>
    Math.hypot(a, b) > 0.8 ? (b > 0 ? 5 : 4) : Math.floor(a * 11 + 22) % 5 === 0 ? 2 : 3,
  );
  thing
    .outline()
    .rect(middle - 2, ground - 14, 4, 4, "oak", (i, j) => (i + j < 3 ? 5 : 2))
    .rect(middle - 1, ground - 11, 2, 4, "gold", 4);
  return thing.contact(middle + 2, ground - 1, 15, 5);
};

/** A bin on wheels with a lid. */
const wheelie: DrawObject = (look: ObjectLook) => {
  const { thing, middle, ground } = stageOf(look);
  const left = middle - 13;
  thing.poly(
    [
      [left + 1, ground - 27],
      [left + 25, ground - 27],
      [left + 23, ground - 1],
      [left + 3, ground - 1],
    ],
    look.body,
    (x, y) => (y > ground - 4 ? 1 : x < left + 6 ? 5 : x < left + 15 ? 4 : x < left + 21 ? 3 : 2),
  );
  thing.rect(left + 5, ground - 22, 2, 18, look.body, 3).rect(left + 18, ground - 22, 2, 18, look.body, 1);
  // The lid is wider than the bin at both sides. Both get their outline before they are joined,
  // which leaves a clear line between them.
  const lid = new Surface(thing.w, thing.h).poly(
    [
      [left + 1, ground - 36],
      [left + 24, ground - 36],
      [left + 27, ground - 27],
      [left - 1, ground - 27],
    ],
    look.body,
    (x, y) => (y < ground - 34 ? 6 : y > ground - 30 ? 3 : x < left + 12 ? 5 : 4),
  );
  thing.outline().blit(lid.outline(), 0, 0);
  thing.stamp(
    middle - 4,
    ground - 20,
    ["..66...", ".6..66.", "6..6.6.", "66...66", ".6..6..", "..666.."],
    "bone",
  );
  for (const x of [left + 2, left + 21])
    thing.blit(
      new Surface(thing.w, thing.h).ball(x + 1, ground - 2, 3.2, 3.2, "night", (a, b) =>
        Math.hypot(a, b) < 0.4 ? 5 : 2,
      ),
      0,
      0,
    );
  return thing.contact(middle + 2, ground, 15, 4);
};

/** A full water barrel under a tap. */
const waterButt: DrawObject = (look: ObjectLook) => {
  const { thing, middle, ground } = stageOf(look);
  drum(thing, middle, ground - 28, 13, 23, 5, look.body);
  for (const y of [29, 20, 10]) hoop(thing, middle, ground - y, 13.5, look.body, 2);
  // The ring leaves its middle open with null. Its inner edge is at 13 * 0.82, about 10.7, so the
  // water with a radius of 10.6 just fits. The dark back part of the water is the shadow of the
  // rim.
  thing
    .ball(middle, ground - 28, 13, 5.4, look.body, (a, b) =>
      Math.hypot(a, b) > 0.82 ? (b > 0 ? 6 : 4) : null,
    )
    .ball(middle, ground - 27.6, 10.6, 4, "water", (a, b) => (b < -0.5 ? 1 : a + b < -0.1 ? 5 : 3));
  thing
    .outline()
    .line(middle - 5, ground - 28, middle - 1, ground - 28, "water", 6)
    .rect(middle + 1, ground - 12, 3, 3, "gold", 4)
    .rect(middle + 2, ground - 9, 2, 3, "gold", 3);
  thing.stamp(middle - 10, ground - 17, ["2..", ".2.", "22.", ".22", ".2."], "rust");
  return thing.contact(middle + 2, ground - 1, 16, 5);
};

const fuelDrum: DrawObject = (look: ObjectLook) => {
  const { thing, middle, ground } = stageOf(look);
  drum(thing, middle, ground - 30, 12, 25, 4, look.body);
  // Hoops in the paint of the body itself look like pressed ribs.
  for (const y of [22, 13]) hoop(thing, middle, ground - y, 12.5, look.body, 3);
  thing
    .ball(middle, ground - 30, 12, 4.6, look.body, (a, b) => (Math.hypot(a, b) > 0.8 ? 5 : a + b < 0 ? 4 : 3))
    .outline();
  thing
    .ball(middle - 4, ground - 30.5, 2.4, 1.4, "panel", 5)
    .ball(middle + 5, ground - 29.5, 1.6, 1, "panel", 3);
  // The diamond is centered on middle - 2, which is also the middle column of the stamp, so the
  // two have to be moved together.
  thing.poly(
    [
      [middle - 2, ground - 18],
      [middle + 4, ground - 12],
      [middle - 2, ground - 6],
      [middle - 8, ground - 12],
    ],
    "night",
    1,
  );
  thing.stamp(middle - 4, ground - 15, ["..5..", ".55..", ".5455", ".5555", "..55."], "gold");
  return thing.contact(middle + 2, ground - 1, 15, 5);
};

export const BARREL: ObjectShape = {
  fantasy: cask,
  modern: wheelie,
  "post-apocalyptic": waterButt,
  "sci-fi": fuelDrum,
};
