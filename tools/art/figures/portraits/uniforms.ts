import type { RampName } from "../../drawing/palette";
import { lightOn } from "./card";
import { planes } from "./clothes";
import type { Worn } from "./portrait";
import { blob, onBothSides, outline, oval, places } from "./shapes";

/** The lapels of a coat, from the neck down to its button. */
export const lapels =
  (ramp: RampName, depth = 126): Worn =>
  (card) => {
    const text = `50,98 40,101 38,110 45,112 42,116 62,${depth} 60,112 54,102`;
    for (const points of onBothSides(text))
      card.shape(blob(points, [2, 3, 4, 5]), ramp, { tag: "scarf", tone: planes(48, 82, 0) });
  };

/** A shirt in the opening of a coat, with a tie or other details. */
export const shirtFront =
  (ramp: RampName, tie?: RampName): Worn =>
  (card) => {
    card.shape(outline("48,98! 82,98! 66,132! 63,132!"), ramp, {
      tag: "body",
      tone: (x) => (x > 70 ? 2 : 3),
    });
    if (!tie) return;
    card.shape(outline("61,103! 69,103! 67,110! 71,126 65,132 59,126 63,110!"), tie, {
      tag: "scarf",
      tone: (x) => (x > 66 ? 2 : 4),
    });
  };

export const standCollar =
  (ramp: RampName): Worn =>
  (card) =>
    card.shape(outline("46,92 52,97 64,100 78,97 84,92 88,104 66,113 42,104"), ramp, {
      tag: "scarf",
      tone: (x, y) => (y > 104 ? 2 : x < 56 ? 4 : 3),
    });

/** The hood of a sweater lying on the shoulders, with its two cords. */
export const restingHood =
  (ramp: RampName, cord: RampName): Worn =>
  (card) => {
    card.shape(outline("36,94 50,92 60,101 70,101 82,92 96,94 100,106 84,115 66,118 48,115 32,106"), ramp, {
      tag: "scarf",
      tone: (x, y) => (y > 108 ? 2 : x < 52 ? 4 : 3),
    });
    card.line(places("57,110 56,126"), cord, 3, 2).line(places("73,110 74,124"), cord, 2, 2);
  };

export const zip =
  (ramp: RampName): Worn =>
  (card) => {
    card.line(places("65,108 65,127"), ramp, 3, 2).line(places("66,108 66,127"), ramp, 1);
    card.shape(oval(65.5, 113, 2.4, 3.4), ramp, { tag: "scarf", tone: 4 });
  };

export const badge =
  (ramp: RampName, lit: RampName): Worn =>
  (card) => {
    card.shape(outline("84,114! 96,113! 97,121! 85,122!"), ramp, { tag: "body", tone: 4 });
    card.line(places("87,117 93,117"), lit, 3, 2);
  };

/** The ring that locks a space helmet, with a light on the chest. */
export const suitRing =
  (ramp: RampName, lit: RampName): Worn =>
  (card) => {
    card.shape(outline("36,96 44,91 64,99 86,91 94,96 96,107 82,114 64,117 46,114 34,107"), ramp, {
      tag: "scarf",
      tone: (x, y) => (y < 101 - Math.abs(x - 64) * 0.1 ? 1 : x < 52 ? 5 : x < 66 ? 4 : x < 84 ? 3 : 2),
    });
    card.shape(outline("55,120! 75,120! 73,127! 57,127!"), lit, {
      tag: "scarf",
      tone: (x) => (x < 62 ? 5 : 3),
    });
  };

/** Strips of cloth wrapped around the body. */
export const bands =
  (ramp: RampName): Worn =>
  (card) => {
    for (const strip of ["36,112 60,104 92,124", "30,122 54,114 80,128", "94,106 72,106 46,126"])
      card.line(places(strip), ramp, 2, 3, ["body"]);
  };

/** Two straps over the shoulders. */
export const straps =
  (ramp: RampName): Worn =>
  (card) => {
    for (const points of onBothSides("36,101 44,99 47,134 39,134"))
      card.shape(blob(points, [0, 1, 2, 3]), ramp, { tag: "scarf", tone: (x) => (x < 64 ? 4 : 2) });
  };

/** A strap across the chest. */
export const crossStrap =
  (ramp: RampName): Worn =>
  (card) =>
    card.shape(outline("86,98! 94,102! 50,134! 40,134!"), ramp, {
      tag: "scarf",
      tone: (x, y) => (x + y * 0.6 > 146 ? 2 : 3),
    });

/** A riveted plate on the right shoulder, or on the left one if `side` is 1. */
export const scrapPlate =
  (ramp: RampName, side: 1 | -1 = -1): Worn =>
  (card) => {
    const across = (x: number) => (side < 0 ? x : 128 - x);
    const light = lightOn(across(24), 116, 28, 22);
    const plate = outline("44,104! 26,99! 10,108! 6,126! 30,130! 42,120!");
    card.shape((x, y) => plate(across(x), y), ramp, {
      tag: "scarf",
      tone: (x, y) => (light(x, y) > 0.8 ? 4 : light(x, y) > 0.3 ? 3 : 2),
    });
    for (const [x, y] of [
      [14, 112],
      [12, 122],
      [30, 105],
      [36, 118],
    ] as const)
      card.shape(oval(across(x), y, 1.6, 1.6), "steel", { line: null, tone: 4 });
  };

/** Visible ribs in an open vest. */
export const ribs =
  (ramp: RampName): Worn =>
  (card) => {
    card.shape(outline("44,100! 86,100! 82,134! 48,134!"), "ink", { tag: "body", tone: 1 });
    card.line(places("65,100 65,127"), ramp, 3, 3);
    for (const y of [105, 113, 121]) {
      for (const rib of onBothSides(`62,${y} 53,${y + 1} 46,${y + 5}`)) card.line(rib, ramp, 4, 3);
    }
  };
