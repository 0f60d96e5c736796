/*
 * Draws the effects of blows, blocks and dodges as strips of animation frames. Each exported
 * function passes `strip` a cell size and a list of frames, and each frame is a list of painters
 * that give a paint or undefined for a position. Positions are measured from the middle of the
 * cell, with y growing downward. Within a frame, broad shapes come before the small highlights
 * that lie on them.
 */
import { RAMPS } from "../../drawing/palette";
import {
  type CellPainter,
  crescent,
  disc,
  LARGE,
  type Paint,
  rays,
  ring,
  SMALL,
  sparkle,
  strip,
} from "./strip";

/**
 * A paint is the name of a color ramp and a level in it.
 */
const WHITE: Paint = ["flash", 5];
const SKY: Paint = ["glow", 4];
const BLUE: Paint = ["glow", 2];

/**
 * The angles run on past 360 instead of wrapping, as in 210 to 400, so the end stays greater than
 * the start. Both ends advance while the blade's trail swells to 13 and then thins to 3.6.
 */
export const swordSlash = () =>
  strip(LARGE, [
    [crescent(27, 7, 150, 260, [WHITE, SKY])],
    [crescent(28, 13, 150, 350, [WHITE, WHITE, SKY, BLUE]), sparkle(25, -10, 6, WHITE)],
    [crescent(29, 9, 210, 400, [WHITE, SKY, BLUE]), sparkle(18, 22, 7, WHITE)],
    [
      crescent(30, 3.6, 270, 410, [SKY, BLUE]),
      sparkle(14, 24, 5, SKY),
      disc(24, -14, 1.2, SKY),
      disc(-4, -28, 1.2, BLUE),
    ],
  ]);

const GOLD: Paint = ["flame", 4];
const AMBER: Paint = ["flame", 1];
const RED: Paint = ["scarlet", 3];

/**
 * Slower to start and thicker than the light slash: the trail reaches 17, and a second crescent
 * inside it fills out the strongest frame.
 */
export const heavySlash = () =>
  strip(LARGE, [
    [crescent(28, 9, 190, 290, [WHITE, GOLD])],
    [crescent(30, 17, 180, 400, [WHITE, GOLD, AMBER, RED]), crescent(20, 5, 210, 360, [GOLD, AMBER])],
    [
      crescent(31, 13, 240, 440, [WHITE, GOLD, AMBER, RED]),
      rays(7, 13, 29, 2, AMBER, 0.4),
      sparkle(8, 26, 9, WHITE),
    ],
    [
      crescent(31, 4, 320, 460, [GOLD, AMBER]),
      disc(-10, -20, 1.6, AMBER),
      disc(16, -22, 1.4, RED),
      disc(-20, 6, 1.2, RED),
      sparkle(-6, 27, 5, GOLD),
    ],
  ]);

/**
 * The flash grows for three frames, then opens into a broken ring, and at last only loose sparks
 * remain.
 */
export const impact = () =>
  strip(SMALL, [
    [disc(0, 0, 3.4, WHITE)],
    [rays(8, 0, 12, 3, GOLD), disc(0, 0, 5, WHITE)],
    [rays(8, 2, 15.5, 3, AMBER), rays(8, 2, 12.5, 2, WHITE), disc(0, 0, 4.6, WHITE)],
    [ring(10, 1.4, GOLD, { gaps: 6 }), rays(8, 8, 15.5, 1.8, AMBER, 0.39), sparkle(0, 0, 6, WHITE)],
    [ring(12.4, 0.9, AMBER, { gaps: 8 }), rays(4, 11, 15.5, 1.2, GOLD, 0.39)],
    [disc(11, -9, 1.1, AMBER), disc(-12, -6, 1.1, GOLD), disc(-8, 11, 1.1, AMBER), disc(10, 10, 1, GOLD)],
  ]);

/** A hexagonal shield of light. */
const plate =
  (radius: number, width: number, paint: Paint): CellPainter =>
  (x, y) => {
    // The absolute values fold the plane into one quarter, where two sides of the hexagon are
    // enough. 0.5 and 0.866 are the cosine and sine of 60 degrees. The point (10, 0) has distance
    // 10 but (0, 10) only 8.66, so flat sides face left and right and corners point up and down.
    const ax = Math.abs(x);
    const distance = Math.max(ax * 0.5 + Math.abs(y) * 0.866, ax);
    // Width counts to both sides of the outline: radius 10 with width 1.6 covers 8.4 to 11.6. A
    // width equal to the radius gives a filled plate, so `plate(4, 4, WHITE)` is solid out to 8.
    return Math.abs(distance - radius) < width ? paint : undefined;
  };

export const guardImpact = () =>
  strip(SMALL, [
    [plate(4, 4, WHITE)],
    [plate(6, 6, BLUE), plate(7, 1.3, WHITE), sparkle(0, 0, 9, WHITE)],
    [plate(10, 1.6, SKY), plate(7.4, 0.8, BLUE), sparkle(0, 0, 15, WHITE)],
    [plate(11.6, 1.1, SKY), rays(6, 3, 14, 1.6, WHITE, 0.52)],
    [plate(12, 0.8, BLUE), rays(6, 9, 15, 1.2, SKY, 0.52)],
    [
      disc(12, -8, 1.1, SKY),
      disc(-12, -7, 1.1, BLUE),
      disc(0, 13, 1.1, SKY),
      disc(-11, 8, 1, BLUE),
      disc(11, 8, 1, SKY),
    ],
  ]);

type Ball = readonly [x: number, y: number, radius: number];

/** A cloud made of many balls: lit at the upper left, dark at the lower right, with a flat bottom. */
const cloud =
  (balls: readonly Ball[], ground = 13): CellPainter =>
  (px, py) => {
    // Testing all balls together hides the seams between them, so shading follows the outline of
    // the whole cloud.
    const isInside = (x: number, y: number) =>
      y < ground && balls.some(([cx, cy, radius]) => Math.hypot(x - cx, y - cy) < radius);
    if (!isInside(px, py)) return undefined;
    // A point close to the lower right edge has nothing behind it in that direction. With the
    // ground at 13, this also darkens everything from 11.2 down. It comes before the test for
    // light, so thin parts turn dark.
    if (!isInside(px + 1.8, py + 1.8)) return ["cream", 2];
    return ["cream", isInside(px - 1.6, py - 2.2) ? 3 : 4];
  };

/** Dust that starts at the heel, spreads to both sides and fades. */
export const dodgeDust = () =>
  strip(
    SMALL,
    [
      [
        cloud([
          [-2, 11, 3],
          [2, 12, 2.4],
        ]),
      ],
      [
        cloud([
          [-5, 10, 4.4],
          [0, 8, 4.6],
          [5, 11, 3.6],
        ]),
      ],
      [
        cloud([
          [-9, 10, 4],
          [-4, 7, 5],
          [2, 8, 4.6],
          [8, 10, 4.2],
        ]),
        disc(-12, 3, 1.1, ["cream", 3]),
      ],
      [
        cloud([
          [-11, 9, 3.6],
          [-7, 6, 3.8],
        ]),
        cloud([
          [4, 7, 3.4],
          [9, 9, 3.8],
        ]),
        disc(-1, 3, 1.5, ["cream", 4]),
        disc(13, 2, 1.1, ["cream", 3]),
      ],
      [
        cloud([[-11, 6, 2.8]]),
        cloud([[9, 6, 3]]),
        disc(-4, 1, 1.4, ["cream", 3]),
        disc(3, 4, 1.2, ["cream", 3]),
      ],
      [disc(-12, 3, 1.4, ["cream", 3]), disc(10, 3, 1.5, ["cream", 3]), disc(0, -1, 1, ["cream", 2])],
    ],
    RAMPS.cream[1],
  );
