/*
 * Turns a tint name and a genre into the paint for an icon.
 */
import type { Paint } from "../../drawing/paints";
import type { Genre } from "../genre";

/** The material of each tint, except for "arcane", which depends on the genre. */
const TINTS: Readonly<Record<string, Paint>> = {
  bone: "bone",
  bronze: "#b9834a",
  cloth: "sand",
  ember: "ember",
  frost: "cyan",
  gold: "gold",
  iron: "iron",
  leather: "leather",
  life: "clover",
  mana: "blue",
  poison: "#9cbc44",
  shadow: "obsidian",
  steel: "steel",
  wood: "wood",
};

const ARCANE: Readonly<Record<Genre, Paint>> = {
  fantasy: "violet",
  modern: "teal",
  "post-apocalyptic": "#7a86d8",
  "sci-fi": "#38b8d8",
};

export function tintPaint(tint: string, genre: Genre): Paint {
  // Only "arcane" reads the genre, so it is teal in modern, while "mana" is blue in all four.
  const paint = tint === "arcane" ? ARCANE[genre] : TINTS[tint];
  // Stops at a misspelled tint instead of passing `undefined` to a drawing function.
  if (!paint) throw new Error(`Unknown material "${tint}".`);
  return paint;
}
