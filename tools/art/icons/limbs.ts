/*
 * Paints footwear and gloves as pairs from a single drawing. `pair` runs the given callback twice:
 * first with `darker` at 1 for the far piece, shifted right and up, then with 0 for the near one,
 * which is laid over it. The callbacks subtract `darker` from most of their levels and build a new
 * surface on each run, so the two pieces share nothing. Levels left without the subtraction look
 * the same on both.
 */
import type { Paint } from "../drawing/paints";
import { corners } from "../terrain/corners";
import type { Surface } from "../terrain/surface";
import { glint, newIcon, orb } from "./brushes";

/** Draws a pair of shoes or gloves. The far one is darker and slightly higher. */

const pair = (one: (darker: number) => Surface, x: number, y: number): Surface =>
  newIcon().blit(one(1), x, -y).blit(one(0), 0, 0);

/** Steel leg armor from knee to toe. */
export const greaves = (metal: Paint): Surface =>
  pair(
    (darker) => {
      // The shape has to stay in the left part of the icon, because the far copy moves right by
      // the first number after the callback. Here the toe at x 20 ends up at x 31.
      const leg = newIcon();
      leg.poly(corners("4,9 14,9 13,24 5,24"), metal, (x) => (x < 7 ? 6 : x < 11 ? 4 : 2) - darker).outline();
      const foot = newIcon().poly(
        corners("4,22 13,22 20,26 20,30 4,30"),
        metal,
        (x, y) => (x + y < 33 ? 5 : x > 16 ? 3 : 4) - darker,
      );
      // Foot and knee are outlined before they are copied in, so the armor reads as separate
      // plates. The knee uses `orb` directly and is therefore equally bright on both legs.
      leg.blit(foot.outline(), 0, 0).blit(newIcon().ball(9, 8.5, 5.4, 4, metal, orb).outline(), 0, 0);
      // A bright column next to a dark one makes a raised ridge down the shin.
      return leg
        .rect(8, 13, 2, 8, metal, (i) => (i ? 2 : 6))
        .line(13, 24, 12, 29, metal, 1)
        .line(5, 17, 12, 17, "gold", 4);
    },
    11,
    3,
  );

/** A boot with laces and a thick sole. */
export const laced = (leather: Paint, sole: Paint, laces: Paint = "gold"): Surface =>
  pair(
    (darker) => {
      const boot = newIcon();
      // The toe is tested before the shaft's falloff, so its top catches light although it lies
      // far to the right: 16,22 gets 5, while 12,12 gets 3. The far boot gets 4 and 2.
      boot.poly(
        corners("4,9 13,9 13,18 19,21 20,26 4,26"),
        leather,
        (x, y) => (x < 7 ? 5 : y > 20 && x > 13 ? 5 : x < 11 ? 4 : 3) - darker,
      );
      // The sole overlaps the lower edge of the leather. Its middle rows alternate in pairs of
      // columns to form a tread, between a bright top row and a bottom row at level 0.
      boot.rect(3, 25, 18, 4, sole, (i, j) => (j === 0 ? 4 : j === 3 ? 0 : i % 4 < 2 ? 2 : 1)).outline();
      for (const y of [12, 15, 18]) boot.line(11, y, 14, y + 1, laces, 6);
      return boot.rect(4, 9, 9, 2, leather, 6 - darker);
    },
    10,
    5,
  );

/** Low shoes with a stripe and a white sole. */
export const trainers = (cloth: Paint, stripe: Paint): Surface =>
  pair(
    (darker) => {
      const shoe = newIcon();
      shoe.poly(
        corners("3,14 10,13 13,18 21,21 22,26 3,26"),
        cloth,
        (x, y) => (y < 16 ? 6 : x < 10 ? 5 : 4) - darker,
      );
      // The sole covers the last rows of the cloth and has to be there before `outline()`, so that
      // the contour runs around both.
      shoe.rect(2, 25, 21, 4, "bone", (i, j) => (j === 3 ? 2 : i < 12 ? 6 : 5) - darker).outline();
      shoe.line(7, 24, 11, 18, stripe, 5, 2).line(11, 24, 14, 20, stripe, 4, 2);
      return shoe.line(12, 17, 15, 17, "bone", 6).line(14, 19, 17, 19, "bone", 6);
    },
    9,
    8,
  );

/** Cloth wrapped around foot and calf. */
export const bound = (cloth: Paint): Surface =>
  pair(
    (darker) => {
      const foot = newIcon();
      // The sum of x and twice y draws the slanting edges of the wrapping: 6,9 gives 24 % 8 = 0
      // and level 1, and 6,11 gives 4 and level 5. On the far foot the edges reach level 0.
      foot
        .poly(
          corners("5,8 13,8 13,19 20,22 20,28 5,28"),
          cloth,
          (x, y) => ((x + y * 2) % 8 < 2 ? 1 : x < 8 ? 5 : x < 12 ? 4 : 3) - darker,
        )
        .outline();
      // The loose end sticks out beyond the calf at x 13 and, coming after the outline, has no
      // border.
      return foot
        .line(13, 12, 17, 10, cloth, 5, 2)
        .rect(6, 27, 14, 2, "rust", 2)
        .rect(5, 18, 8, 2, "rust", (i) => (i < 3 ? 5 : 3));
    },
    10,
    4,
  );

/** Magnetic boots, or hovering ones. */
export const deckBoots = (metal: Paint, light: Paint, hovering: boolean): Surface =>
  pair(
    (darker) => {
      const boot = newIcon();
      // The row of the sole. Hovering lifts it by four rows, and the toe, the sole and its light
      // move along because they are measured from it; the top of the shaft stays at row 6, so the
      // shaft gets shorter.
      const foot = hovering ? 23 : 27;
      boot.poly(
        [
          [4, 6],
          [13, 6],
          [13, foot - 9],
          [20, foot - 5],
          [20, foot],
          [4, foot],
        ],
        metal,
        (x, y) => (x < 7 ? 6 : y > foot - 7 && x > 13 ? 5 : x < 11 ? 4 : 2) - darker,
      );
      boot.rect(3, foot - 1, 18, 3, "panel", (i, j) => (j === 2 ? 0 : i < 8 ? 4 : 2)).outline();
      boot.rect(5, 10, 7, 2, light, 6 - darker).rect(15, foot - 3, 3, 1, light, 6);
      // The glow fills the rows freed by the raised sole. The strip at row 26 is wide and bright,
      // the one at row 28 narrower and dimmer, so the light fades downwards.
      if (hovering)
        for (const [x, y, width] of [
          [6, 26, 12],
          [8, 28, 8],
        ] as const)
          boot.rect(x, y, width, 1, light, y < 27 ? 5 : 3);
      return boot;
    },
    10,
    4,
  );

/** Armored gloves with a flared cuff. */
export const gauntlets = (metal: Paint, trim: Paint, light?: Paint): Surface =>
  pair(
    (darker) => {
      const hand = newIcon();
      // Fingers start at different rows but end together at row 18, since the height is 19 minus
      // the top. The first runs from row 8 to 18. Row 5 of each finger is a dark joint, and
      // `Math.max` keeps the level from dropping below 0.
      for (let finger = 0; finger < 4; finger++) {
        const top = [8, 6, 7, 10][finger]!;
        hand.rect(5 + finger * 3, top, 3, 19 - top, metal, (i, j) =>
          j === 5 ? 1 : Math.max(0, [6, 4, 1][i]! - darker),
        );
      }
      hand.poly(corners("5,16 1,13 0,15 2,20 6,23"), metal, 5 - darker);
      // The plate covers the roots of fingers and thumb. Its bottom row skips the subtraction and
      // stays at 1 on both hands.
      hand.rect(
        5,
        17,
        12,
        6,
        metal,
        (i, j) => (j === 0 ? 6 : j === 5 ? 1 : i < 4 ? 5 : i < 9 ? 4 : 2) - (j === 5 ? 0 : darker),
      );
      hand
        .poly(corners("6,23 16,23 19,30 3,30"), metal, (x) => (x < 8 ? 6 : x < 13 ? 4 : 2) - darker)
        .outline();
      // The two trim rows get 5 and 3 on the near hand, 4 and 2 on the far one.
      hand.rect(4, 28, 14, 2, trim, (_, j) => 5 - j * 2 - darker);
      if (light) hand.rect(7, 19, 8, 2, light, 6 - darker).rect(9, 25, 4, 2, light, 5);
      return hand;
    },
    10,
    5,
  );

/** Gloves with leather fingers and palms, a cloth back and a knitted cuff. */
export const workGloves = (leather: Paint, cloth: Paint): Surface =>
  pair(
    (darker) => {
      const hand = newIcon();
      // The fingers reach down to row 17, so the cloth back, which starts at row 16, overlaps
      // their ends without a gap.
      for (let finger = 0; finger < 4; finger++) {
        const top = [8, 6, 7, 10][finger]!;
        hand.rect(5 + finger * 3, top, 3, 18 - top, leather, (i) => [5, 4, 2][i]! - darker);
      }
      // The top row of the cloth back keeps level 5 on both gloves, because `darker` counts there
      // for the rows below it. In the cuff, every third column drops to 2 to form knitted ribs.
      hand
        .poly(corners("5,16 1,13 0,15 2,20 6,23"), leather, 5 - darker)
        .rect(
          5,
          16,
          12,
          8,
          cloth,
          (i, j) => (j === 0 ? 5 : i < 4 ? 4 : i < 9 ? 3 : 2) - (darker && j ? 1 : 0),
        )
        .rect(5, 24, 12, 5, "cream", (i, j) => (i % 3 === 2 ? 2 : j === 0 ? 6 : 4) - darker);
      return hand.outline();
    },
    10,
    5,
  );

export const mitts = (cloth: Paint, cuff: Paint): Surface =>
  pair(
    (darker) => {
      const hand = newIcon();
      // The ball makes the rounded tip and the rectangle the straight sides; they overlap from row
      // 14 on, so no waist appears.
      hand
        .ball(10, 15, 6, 6, cloth, (a, b) => (a + b < -0.3 ? 5 : 4) - darker)
        .rect(4, 14, 12, 10, cloth, (i) => (i < 3 ? 5 : i < 8 ? 4 : 2) - darker);
      hand
        .poly(corners("4,17 1,14 0,18 4,23"), cloth, 4 - darker)
        .rect(3, 23, 14, 6, cuff, (i, j) => (j === 0 ? 6 : j > 4 ? 1 : i < 5 ? 5 : 3) - darker)
        .outline();
      return hand.stamp(8, 15, ["5.5", ".5.", "5.5"], cuff);
    },
    13,
    8,
  );

export const boxingGloves = (leather: Paint): Surface =>
  pair(
    (darker) => {
      const hand = newIcon();
      // The fourth callback value, `lit`, sets the shading here instead of the position, which
      // gives a rounder look than diagonal bands: 0.9 gets 6, 0.5 gets 5 and 0 gets 4.
      hand.ball(
        10,
        15,
        8.5,
        7.5,
        leather,
        (_a, _b, _c, lit) => (lit > 0.86 ? 6 : lit > 0.45 ? 5 : lit > -0.05 ? 4 : 2) - darker,
      );
      hand
        .rect(5, 18, 11, 7, leather, (i) => (i < 3 ? 5 : i < 8 ? 4 : 2) - darker)
        .rect(4, 24, 13, 5, "bone", (i, j) => (j > 3 ? 2 : i < 6 ? 6 : 4) - darker)
        .outline();
      // The thumb has the same leather as the glove behind it, so it needs its own outline to be
      // visible.
      hand.blit(
        newIcon()
          .ball(15, 17, 3.5, 4, leather, (a, b) => (a + b < 0 ? 5 : 3) - darker)
          .outline(),
        0,
        0,
      );
      return glint(hand, 7, 11);
    },
    11,
    9,
  );
