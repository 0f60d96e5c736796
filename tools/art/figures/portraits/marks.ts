/*
 * Holds the marks a sitter can have on the face, looked up by name. Plain strokes in one tone come
 * from `lines`; marks that need other colors or a pattern have their own function. `drawPortrait`
 * runs them right after the head and before eyes and mouth, so those features lie on top.
 */
import type { RampName } from "../../drawing/palette";
import type { Card } from "./card";
import { outline, places } from "./shapes";

type Mark = (card: Card, skin: RampName) => void;

const lines =
  (tone: number, ...strokes: readonly string[]): Mark =>
  (card, skin) => {
    for (const stroke of strokes) card.line(places(stroke), skin, tone, 1, ["skin"]);
  };

export const MARKS = {
  blush: (card, skin) => {
    // The base skin blushes in rose. The other skins use tone 2 of their own ramp.
    for (const stroke of ["42,73 41,75", "44,73 43,75", "74,73 73,75", "76,73 75,75", "78,73 77,75"])
      card.line(places(stroke), skin === "skin" ? "rose" : skin, skin === "skin" ? 4 : 2);
  },
  freckles: lines(
    2,
    "41,71 41,71",
    "44,73 44,73",
    "47,71 47,71",
    "61,72 61,72",
    "65,74 65,74",
    "69,72 69,72",
    "73,74 73,74",
    "76,71 76,71",
  ),
  // The dark strokes follow the light ones, one pixel to the right, so the scar has a lit and a
  // shaded edge.
  scar: (card, skin) => {
    card.line(places("72,50 74,56"), skin, 5).line(places("75,70 77,78"), skin, 5);
    card.line(places("73,50 75,56"), skin, 2).line(places("76,70 78,78"), skin, 2);
  },
  stubble: (card, skin) => {
    const jaw = outline("41,70 47,78 54,76 62,77 76,77 85,69 80,79 68,86 56,88 46,82");
    // Sets dots in even columns only and shifts the rows with x: column 44 takes even rows and
    // column 46 odd ones, which gives a staggered pattern.
    card.shape((x, y) => jaw(x, y) && Math.floor(x) % 2 === 0 && Math.floor(y + x / 2) % 2 === 0, skin, {
      line: null,
      tone: 2,
      over: ["skin"],
    });
  },
  soot: (card) => {
    for (const smudge of ["69,73 80,69 82,72 72,77", "72,79 80,75 80,77 74,80"])
      card.shape(outline(smudge), "leather", { line: null, tone: 3, over: ["skin"] });
  },
  /** Lines from the nose to the corners of the mouth. */
  folds: lines(2, "47,75 45,79", "45,79 45,82", "64,75 67,78", "67,78 68,82"),
  wrinkles: lines(
    2,
    "44,47 52,46",
    "60,46 74,46",
    "46,43 54,42",
    "60,42 71,43",
    "79,61 82,60",
    "79,66 82,68",
  ),
  doubleChin: lines(1, "50,86 56,88 64,88 71,85"),
  sagging: lines(2, "76,80 78,84", "42,78 44,82"),
} as const satisfies Record<string, Mark>;

export type MarkName = keyof typeof MARKS;
