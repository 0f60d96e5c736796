/*
 * Makes things worn on the head. Each function takes its colors and returns a `Worn`, which draws
 * nothing until it is given a card. The tag matters later: `drawPortrait` drops a shadow from
 * "hat" onto skin and hair, so the head band with its own tag "band" casts none there. Pieces of
 * one item are drawn from the back forward.
 */
import type { RampName } from "../../drawing/palette";
import { lightOn } from "./card";
import type { Worn } from "./portrait";
import { outline, oval, places, type Shape } from "./shapes";

/**
 * Both outlines end at y 34, where the band and the brim cover the open lower edge.
 */
const CROWNS = {
  round: "36,34! 38,16 52,8 78,8 92,16 95,34",
  pointed: "36,34! 44,18 58,8 72,0 96,2 86,10 90,20 95,34",
} as const;

export const hat =
  (ramp: RampName, band: RampName, crown: keyof typeof CROWNS): Worn =>
  (card) => {
    card.shape(outline(CROWNS[crown]), ramp, {
      tag: "hat",
      tone: (x, y) => (x > 78 + (y - 20) * 0.2 ? 2 : x < 50 + (30 - y) * 0.4 && y > 8 ? 4 : 3),
    });
    // Zero in the middle at x 65 and 1 at x 35 and 95. The band's upper edge thus rises from y 25
    // to 22 towards the ends and its lower edge from 33 to 31, which makes it look wrapped around
    // the hat.
    const bent = (x: number) => ((x - 65) / 30) ** 2;
    card.shape((x, y) => x > 36 && x < 95 && y > 25 - bent(x) * 3 && y < 33 - bent(x) * 2, band, {
      tag: "hat",
      tone: (x) => (x < 52 ? 5 : x > 80 ? 2 : 3),
    });
    card.shape(outline("6,40 24,33 64,31 104,32 122,38 108,44 66,40 22,46"), ramp, {
      tag: "hat",
      tone: (x, y) => (y > 40 || x > 104 ? 2 : x < 60 && y < 37 ? 4 : 3),
    });
  };

export const feather =
  (ramp: RampName): Worn =>
  (card) =>
    card.lock(places("88,32 104,18 112,2"), 6, ramp, { tag: "hat", isDull: true });

export const headBand =
  (ramp: RampName): Worn =>
  (card) => {
    // What remains of a tall oval after a lower one is cut out of it. At x 65 that is y 9 to 20,
    // and the band thins towards the sides.
    const band: Shape = (x, y) =>
      y < 44 &&
      Math.hypot((x - 65) / 32, (y - 47) / 38) < 1 &&
      Math.hypot((x - 65) / 31.4, (y - 50) / 30) > 1;
    const light = lightOn(65, 46, 34, 38);
    card.shape(band, ramp, {
      tag: "band",
      tone: (x, y) => (light(x, y) > 0.7 ? 4 : light(x, y) < 0.3 ? 2 : 3),
    });
  };

export const wreath =
  (leaves: RampName, blossoms: RampName): Worn =>
  (card) => {
    for (let step = 0; step < 11; step++) {
      // Runs from 1.07 to 1.93 times pi. The sine is negative there and y grows downwards, so the
      // arc passes over the head; step 5 sits at its top, at 65,18.
      const angle = Math.PI * (1.07 + step * 0.086);
      const x = 65 + Math.cos(angle) * 33;
      const y = 44 + Math.sin(angle) * 26;
      // Steps 1, 4, 7 and 10 are blossoms, and the other seven are leaves turned along the arc.
      const isBlossom = step % 3 === 1;
      const shape = isBlossom ? oval(x, y, 5, 5) : oval(x, y, 4.6, 3.2, angle);
      card.shape(shape, isBlossom ? blossoms : leaves, {
        tag: "hat",
        tone: (px, py) => (Math.hypot(px - x, py - y) < 1.6 && isBlossom ? 5 : px + py < x + y - 1 ? 4 : 3),
      });
    }
  };

export const hairPin =
  (ramp: RampName): Worn =>
  (card) =>
    card.line(places("54,16 98,2"), ramp, 3, 2);

export const spectacles =
  (ramp: RampName): Worn =>
  (card) => {
    for (const [x, width] of [
      [46, 7.6],
      [69, 9],
    ] as const) {
      // Keeps the points whose scaled distance from the middle is within 0.085 of 1. That leaves a
      // rim about 1.5 pixels thick at the wider lens and an empty middle, so the eyes stay
      // visible.
      const edge: Shape = (px, py) => Math.abs(Math.hypot((px - x) / width, (py - 65) / 8.4) - 1) < 0.085;
      card.shape(edge, ramp, { line: null, tone: (px, py) => (px + py < x + 62 ? 4 : 2) });
    }
    card.line(places("54,64 57,63 60,64"), ramp, 3).line(places("78,63 88,60"), ramp, 2);
  };

/** Five points on a ring, and a stone in the middle one. */
export const crown =
  (ramp: RampName, stone: RampName): Worn =>
  (card) => {
    card.shape(
      outline("34,38! 29,12! 43,22! 47,4! 58,18! 67,-2! 75,18! 87,4! 89,22! 102,12! 97,38! 66,31"),
      ramp,
      { tag: "hat", tone: (x, y) => (x > 84 ? 2 : y > 29 || x < 46 ? 4 : 3) },
    );
    card.line(places("36,33 50,28 66,26 82,28 95,33"), ramp, 5, 1, ["hat"]);
    card.shape(oval(66, 20, 3.6, 4.4), stone, { tag: "hat", tone: (x, y) => (x + y < 85 ? 5 : 3) });
  };
