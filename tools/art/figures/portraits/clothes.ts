/*
 * Turns colour ramps and a few sizes into garment painters: the outer call fixes the options, and
 * the function it returns draws on the card it is given. Volume comes from a few flat steps of
 * tone, with the light from the left, so higher tones sit at low x. Paired parts go through one
 * helper that draws a left outline and then its mirror image. Shapes within a garment overlap, so
 * the order of the calls decides which part ends up on top.
 */
import type { RampName } from "../../drawing/palette";
import { type Card, lightOn } from "./card";
import type { Worn } from "./portrait";
import { blob, mirrored, outline, oval, type Place, places } from "./shapes";

/** Three planes of cloth: lit, front and shaded. */
export const planes =
  (bright: number, dark: number, slope = 0.4) =>
  (x: number, y: number) =>
    x > dark - (y - 106) * slope ? 2 : x < bright - (y - 106) * slope ? 4 : 3;

/** Draws a shape for each shoulder. `text` is the outline of the left one. */
function bothSides(card: Card, text: string, draw: (points: readonly Place[], side: 1 | -1) => void): Card {
  // The outline as written counts as side −1 and its mirror image as side 1. A callback can use
  // that to light the halves differently, as the stole does with tone 3 on the left and 2 on the
  // right.
  draw(places(text), -1);
  draw(mirrored(places(text)), 1);
  return card;
}

interface ShouldersOptions {
  readonly sleeve: RampName;
  readonly top: RampName;
  /** Moves each shoulder in (out if negative) and down. */
  readonly slim?: number;
  /**
   * Lowers just the points between neck and hem. The hem stays at y 134, so a large droop flattens
   * the shoulder and does not move the garment.
   */
  readonly droop?: number;
}

/**
 * Draws the sleeves as one wide shape and lays the chest over its middle, so the sleeve colour
 * stays visible at both sides.
 */
export const shoulders =
  ({ sleeve, top, slim = 0, droop = 0 }: ShouldersOptions): Worn =>
  (card) => {
    // `slim` is added on the left and subtracted on the right: with 4, the hem runs from 18 to 113
    // instead of 14 to 117. The two points at y 98 ignore both options, so the garment keeps
    // meeting the neck at the same place.
    const arms: Place[] = [
      [14 + slim, 134],
      [17 + slim, 117 + droop],
      [33 + slim, 104 + droop],
      [52, 98],
      [78, 98],
      [96 - slim, 104 + droop],
      [112 - slim, 117 + droop],
      [117 - slim, 134],
    ];
    // The negative slope moves the tone borders to the right on the way down: with no `slim`, the
    // lit plane ends at x 24 for y 106 and at x 30 for y 126.
    card.shape(blob(arms), sleeve, { tag: "body", tone: planes(24 + slim, 94, -0.3) });
    const chest: Place[] = [
      [30 + slim, 134],
      [32 + slim, 114 + droop],
      [44, 100],
      [84, 100],
      [97 - slim, 114 + droop],
      [98 - slim, 134],
    ];
    card.shape(blob(chest), top, { tag: "body", tone: planes(46, 90, 0.5) });
  };

/** A neckline with visible skin above. */
export const neckline =
  (skin: RampName, edge: RampName, depth = 14): Worn =>
  (card) => {
    // The lowest point of the opening, in the middle: 117 with the default depth.
    const bottom = 103 + depth;
    // A parabola closes the opening. With depth 14 it ends at y 117 in the middle, at 113.5 ten
    // pixels to the side and at 103 near the ends.
    const inside = (x: number, y: number) =>
      y > 100 && Math.abs(x - 64.5) < 20 && y < bottom - ((x - 64.5) / 20) ** 2 * depth;
    // The edge is the same opening moved down by 3 pixels. The skin must be painted after it,
    // because what the skin leaves uncovered at the bottom is the visible hem.
    card.shape((x, y) => inside(x, y - 3), edge, { tag: "body", tone: (x) => (x > 76 ? 2 : 4) });
    card.shape(inside, skin, { tag: "neck", line: null, tone: (x, y) => (x + (y - 104) * 0.8 > 80 ? 2 : 3) });
    // The collarbones.
    card.line(places("52,106 58,108 61,107"), skin, 2).line(places("68,107 72,108 78,106"), skin, 2);
  };

/** The two halves of an open shirt collar. */
export const openCollar =
  (ramp: RampName): Worn =>
  (card) =>
    bothSides(card, "56,97 42,96 35,106 50,119 62,111", (points) =>
      card.shape(blob(points, [1, 3]), ramp, { tag: "scarf", tone: planes(50, 80, 0) }),
    );

/** A vertical strip below the neck, such as a shirt front, buttons or a seam. */
export const strip =
  (ramp: RampName, from: number, to: number, tone = 3): Worn =>
  (card) =>
    card.shape((x, y) => y > 98 && Math.abs(x - 64.5 - (to + from) / 2) < (to - from) / 2, ramp, {
      tag: "body",
      tone,
    });

/** Two bands that hang from the neck, for priests and elders. */
export const stole =
  (ramp: RampName, edge: RampName): Worn =>
  (card) =>
    bothSides(card, "49,98 41,101 46,134 59,134 55,98", (points, side) => {
      card.shape(blob(points, [0, 1, 2, 3, 4]), ramp, { tag: "scarf", tone: side > 0 ? 2 : 3 });
      card.line(side < 0 ? places("53,100 57,128") : places("75,100 71,128"), edge, side > 0 ? 2 : 4);
    });

export const apron =
  (ramp: RampName): Worn =>
  (card) => {
    card.shape(outline("42,134! 46,115! 84,115! 90,134!"), ramp, { tag: "body", tone: planes(48, 80, 0) });
    card.line(places("47,115 49,99"), ramp, 2, 3).line(places("83,115 81,99"), ramp, 1, 3);
  };

export const scarf =
  (ramp: RampName): Worn =>
  (card) => {
    card.shape(outline("84,96 100,97 112,92 123,97 119,103 122,110! 108,109 96,112 82,106"), ramp, {
      tag: "scarf",
      // The sine bends the border of the shadow between y 102 and 106, so the hanging end looks
      // folded.
      tone: (x, y) => (y > 104 - Math.sin(x / 7) * 2 ? 2 : y < 98 ? 4 : 3),
    });
    card.shape(outline("38,92 46,88 60,93 76,90 88,87 95,95 92,106 76,113 58,113 42,107 35,99"), ramp, {
      tag: "scarf",
      tone: (x, y) => {
        // Depth is measured from a line that sags with the cloth: it starts at y 93 for x 38 and
        // is 5 pixels lower near x 66.
        const depth = y - 93 - Math.sin((x - 38) / 18) * 5;
        // The shadow widens and the light thins out to the right. At x 44 the shadow starts at
        // depth 15 and the light ends at 4; at x 88 the limits are about 3.1 and −2.2.
        return depth > 15 - Math.max(0, x - 52) * 0.33 ? 2 : depth < 4 - Math.max(0, x - 44) * 0.14 ? 4 : 3;
      },
    });
    card.line(places("40,97 52,102 68,103 84,98"), ramp, 1).line(places("46,107 60,109 72,107"), ramp, 1);
  };

export const cape =
  (ramp: RampName, clasp: RampName): Worn =>
  (card) => {
    bothSides(card, "52,100 32,100 16,112 11,134 34,134 42,114", (points) =>
      card.shape(blob(points, [0, 3, 4]), ramp, { tag: "scarf", tone: planes(32, 98, -0.3) }),
    );
    // Drawn once, after both halves, so the clasp sits on the cloth at the left and has no twin.
    card.shape(oval(50, 107, 4, 4), clasp, { tag: "scarf", tone: (x, y) => (x + y < 155 ? 5 : 3) });
  };

/** A steel collar and shoulder plates. */
export const plates =
  (ramp: RampName, trim: RampName): Worn =>
  (card) => {
    bothSides(card, "40,106 28,100 14,106 8,122 18,130 36,124", (points, side) => {
      // The light is centred anew for each plate, at x 24 or 104, so both have a highlight of
      // their own.
      const light = lightOn(64 + side * 40, 118, 28, 22);
      card.shape(blob(points), ramp, {
        tag: "scarf",
        tone: (x, y) => {
          const amount = light(x, y);
          return amount > 0.9 ? 5 : amount > 0.68 ? 4 : amount > 0.2 ? 3 : 2;
        },
      });
      const rim = places("35,124 19,129 9,122");
      card.line(side < 0 ? rim : mirrored(rim), trim, side < 0 ? 4 : 2, 2);
    });
    card.shape(outline("46,97 64,103 82,97 86,106 64,114 42,106"), ramp, {
      tag: "scarf",
      tone: (x) => (x < 54 ? 5 : x < 60 ? 4 : x < 74 ? 3 : 2),
    });
  };
