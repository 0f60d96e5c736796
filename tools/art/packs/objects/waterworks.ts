/*
 * Draws fountains and other outlets, with a variant for each genre in the exported record. All
 * movement comes from the phase: streams, ripples, drops and puffs compute their position or level
 * from it, and glow is never read. The accent paint is used for the water or the steam. Parts that
 * overlap, such as the upper basin or the bucket, are finished on their own surface and then
 * copied over the rest, and moving water is painted after them so that it stays visible.
 */
import type { Paint } from "../../drawing/paints";
import { drum } from "../../terrain/objects/shapes";
import { Surface } from "../../terrain/surface";
import { type DrawObject, type ObjectShape, stageOf, sway } from "./object-look";

/** Drops that fall into a basin, each at a different time. */
const fall = (
  thing: Surface,
  x: number,
  top: number,
  foot: number,
  phase: number,
  paint: Paint,
  width = 2,
) => {
  // Two bright rows in every six move down as the phase grows. A full loop shifts them by 12 rows,
  // which is two whole periods, so it ends as it began. Adding 60, a multiple of 6, keeps the
  // remainder from going negative without changing the pattern.
  for (let y = top; y < foot; y++)
    for (let i = 0; i < width; i++)
      thing.put(x + i, y, paint, (y + 60 - Math.round(phase * 12)) % 6 < 2 ? 6 : 5 - i);
};

/** Two stone basins, of which the upper one overflows. */
const villageFountain: DrawObject = (look) => {
  const { thing, middle, ground } = stageOf(look);
  drum(thing, middle, ground - 17, 26, 9, 8, look.body);
  thing.ball(middle, ground - 17, 26, 9, look.body, (a, b) =>
    Math.hypot(a, b) > 0.84 ? (a + b < 0 ? 6 : 5) : null,
  );
  thing.ball(middle, ground - 16.5, 22, 7, look.accent, (a, b) => {
    // Bright rings lie half a radius apart and travel outward by that distance per loop, so the
    // end joins the start. At phase 0 they cover 0 to 0.1 and 0.5 to 0.6 of the radius. The 8
    // keeps the remainder positive.
    const ring = (Math.hypot(a, b) * 4 - look.phase * 2 + 8) % 2;
    return b < -0.72 ? 1 : ring < 0.4 ? 6 : a + b < -0.2 ? 4 : 3;
  });
  thing.outline();
  const upper = new Surface(thing.w, thing.h)
    .rect(middle - 4, ground - 36, 8, 19, look.body, (i) => (i < 2 ? 5 : i > 5 ? 2 : 3))
    .ball(middle, ground - 38, 13, 7, look.body, (a, b) => (b < 0 ? null : a < -0.4 ? 5 : a < 0.3 ? 3 : 2))
    .ball(middle, ground - 38, 13, 4, look.body, (a, b) => (a + b < 0 ? 6 : 4))
    .outline();
  // The water and the spout follow the outline of the basin and so have no dark edge.
  upper
    .ball(middle, ground - 38, 10, 2.8, look.accent, (a, b) => (a + b < 0 ? 5 : 4))
    .rect(middle - 2, ground - 47, 4, 9, look.body, (i) => [5, 4, 3, 1][i]);
  thing.blit(upper, 0, 0);
  // The shifts keep the four streams from showing their bright rows at the same height.
  for (const [x, shift] of [
    [-13, 0],
    [-7, 0.3],
    [6, 0.6],
    [11, 0.15],
  ] as const)
    fall(thing, middle + x, ground - 35, ground - 15, look.phase + shift, look.accent);
  for (const side of [-1, 1]) {
    for (let step = 0; step < 10; step++) {
      // Dividing by 9 makes the ten steps include both ends of the arc. Each jet leaves the spout
      // at ground - 49, rises slightly and comes down seven pixels to the side, near ground - 42.
      const share = step / 9;
      thing.rect(
        Math.round(middle + side * share * 7 - 1),
        Math.round(ground - 49 - Math.sin(share * Math.PI * 0.9) * 5 + share * 9),
        2,
        2,
        look.accent,
        (step + Math.round(look.phase * 6)) % 3 ? 5 : 6,
      );
    }
  }
  return thing.contact(middle + 2, ground - 5, 28, 7);
};

/** A drinking fountain: a steel basin on a post, with an arc of water. */
const drinkingFountain: DrawObject = (look) => {
  const { thing, middle, ground } = stageOf(look);
  thing
    .rect(middle - 6, ground - 24, 12, 24, look.body, (i, j) => (j > 20 ? 1 : i < 3 ? 5 : i > 8 ? 2 : 3))
    .rect(middle - 9, ground - 3, 18, 3, look.body, (_, j) => [5, 3, 1][j]);
  thing
    .ball(middle, ground - 26, 15, 8, look.body, (a, b) => (b < 0 ? null : a < -0.4 ? 6 : a < 0.3 ? 4 : 2))
    .ball(middle, ground - 26, 15, 4.4, look.body, (a, b) =>
      Math.hypot(a, b) > 0.82 ? 6 : a + b < 0 ? 3 : 4,
    )
    .outline();
  thing
    .ball(middle + 2, ground - 25.6, 7, 2, look.accent, (a, b) => (a + b < 0 ? 5 : 4))
    .rect(middle - 10, ground - 31, 3, 6, "steel", (i) => [6, 4, 2][i]);
  // The arc runs from the spout to the basin, 12 pixels to the right, and its height sways between
  // 6 and 8. Every third step is bright and moves one step forward per frame: 0, 3, 6 first, then
  // 1, 4, 7. The 6 keeps the remainder positive up to phase 1.
  for (let step = 0; step < 13; step++) {
    const share = step / 12;
    thing.rect(
      Math.round(middle - 8 + share * 12),
      Math.round(ground - 32 - Math.sin(share * Math.PI * 0.92) * (7 + sway(look.phase)) + share * 6),
      2,
      2,
      look.accent,
      (step + 6 - Math.round(look.phase * 6)) % 3 ? 5 : 6,
    );
  }
  return thing
    .rect(middle - 3, ground - 16, 6, 6, "blue", (i, j) => (i + j < 5 ? 5 : 4))
    .rect(middle - 1, ground - 14, 2, 3, "bone", 6)
    .contact(middle + 2, ground, 12, 4);
};

/** A dripping tap with a bucket below it. */
const standpipe: DrawObject = (look) => {
  const { thing, middle, ground } = stageOf(look);
  // The dark rows 14 and 28 divide the pipe into three lengths.
  thing
    .rect(middle - 9, ground - 39, 5, 39, look.body, (i, j) =>
      j === 14 || j === 28 ? 1 : [5, 5, 4, 2, 1][i]!,
    )
    .rect(middle - 9, ground - 36, 18, 5, look.body, (_, j) => [6, 5, 4, 2, 1][j])
    .rect(middle + 5, ground - 31, 4, 4, look.body, (i) => [5, 4, 3, 1][i]);
  thing
    .rect(middle - 2, ground - 40, 8, 2, "red", (i) => (i < 4 ? 5 : 3))
    .rect(middle + 1, ground - 38, 2, 2, "iron", 4)
    .outline();
  const bucket = new Surface(thing.w, thing.h)
    .poly(
      [
        [middle, ground - 12],
        [middle + 15, ground - 12],
        [middle + 13, ground],
        [middle + 2, ground],
      ],
      "steel",
      (x, y) => (y === ground - 7 ? 1 : x < middle + 4 ? 6 : x < middle + 9 ? 4 : 2),
    )
    .ball(middle + 7.5, ground - 12, 7.5, 2.4, "steel", 5)
    .outline();
  // The lighter part of the water spreads from the middle as the phase grows and is gone at phase
  // 0.
  bucket.ball(middle + 7.5, ground - 12, 5.6, 1.6, look.accent, (a) => (Math.abs(a) < look.phase ? 5 : 4));
  thing.blit(bucket, 0, 0);
  // The drop leaves the row just below the spout and falls 16 pixels per loop to the water in the
  // bucket. It has to follow the bucket, which would otherwise hide it.
  const drop = Math.round(look.phase * 16);
  thing
    .rect(middle + 6, ground - 27 + drop, 2, 3, look.accent, (_, j) => [5, 6, 5][j])
    .ball(middle - 2, ground - 1, 5, 1.6, "water", 4);
  return thing
    .stamp(middle - 9, ground - 22, ["22.", ".22", "2..", ".2."], "rust")
    .contact(middle + 2, ground, 15, 4);
};

/** A vent that releases cold steam. */
const coolantVent: DrawObject = (look) => {
  const { thing, middle, ground } = stageOf(look);
  drum(thing, middle, ground - 11, 16, 5, 5, "panel");
  thing
    .ball(middle, ground - 11, 16, 6, "panel", (a, b) => (Math.hypot(a, b) > 0.8 ? (a + b < 0 ? 6 : 4) : 1))
    .outline()
    .ball(middle, ground - 11, 11.5, 3.8, look.body, (a) => (Math.floor(a * 11 + 33) % 4 === 0 ? 1 : 4));
  for (const [index, x] of [-5, 4, -1].entries()) {
    // The three puffs are a third of a loop apart. At phase 0.5 their lives are 0.5, 0.83 and
    // 0.17, so there is always one on its way up.
    const life = (look.phase + index / 3) % 1;
    // A puff grows from 2.5 to 7.5 pixels halfway up and shrinks again, so its jump back to the
    // vent is hardly noticed.
    const size = 2.5 + Math.sin(life * Math.PI) * 5;
    const puff = new Surface(thing.w, thing.h).ball(
      middle + x + sway(life, index / 3) * 2,
      ground - 14 - life * 22,
      size,
      size * 0.85,
      look.accent,
      (_a, _b, _c, lit) => (lit > 0.7 ? 6 : lit > 0.1 ? 5 : 4),
    );
    thing.blit(puff.outline({ lit: 4, dark: 3 }), 0, 0);
  }
  return thing
    .rect(middle - 12, ground - 4, 5, 2, "gold", 5)
    .rect(middle + 8, ground - 4, 5, 2, look.body, 5)
    .contact(middle + 2, ground - 2, 19, 4);
};

export const FOUNTAIN: ObjectShape = {
  fantasy: villageFountain,
  modern: drinkingFountain,
  "post-apocalyptic": standpipe,
  "sci-fi": coolantVent,
};
