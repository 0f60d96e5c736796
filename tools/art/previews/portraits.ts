/*
 * Draws a grid of portrait cards, either of known sitters or of one model whose single feature
 * changes from card to card. Words are turned into sitters first, and everything after that treats
 * both kinds alike.
 */
import { enlargePicture, filledPicture, pastePicture } from "../drawing/picture";
import { writePreview } from "../drawing/shipped-picture";
import { BEARDS } from "../figures/portraits/beards";
import { BROW_SHAPES } from "../figures/portraits/brows";
import { CARD_SIZE } from "../figures/portraits/card";
import { EYE_SHAPES } from "../figures/portraits/eyes";
import { HAIR_STYLES } from "../figures/portraits/hair";
import { HEAD_SHAPES } from "../figures/portraits/head";
import { MOUTHS } from "../figures/portraits/mouths";
import { NOSES } from "../figures/portraits/noses";
import { drawPortrait, type Sitter } from "../figures/portraits/portrait";
import { SITTERS } from "../figures/portraits/sitters";

/**
 * `npx tsx tools/art/previews/portraits.ts orin elder` draws portraits with the current code; without names, all of
 * them. `hair`, `nose` and similar words show every drawing of that kind on the same person.
 */
const GROUND = [58, 56, 84, 255] as const;
const COLUMNS = 5;

/**
 * The keys double as field names of a sitter, because sittersOf writes the chosen drawing to the
 * field named by the word.
 */
const PARTS: Readonly<Record<string, object>> = {
  head: HEAD_SHAPES,
  hair: HAIR_STYLES,
  eyes: EYE_SHAPES,
  brows: BROW_SHAPES,
  nose: NOSES,
  mouth: MOUTHS,
  beard: BEARDS,
};

const MODEL: Sitter = {
  ...SITTERS.mateo,
  hair: "combed",
  brows: "calm",
  mouth: "calm",
  marks: [],
  posture: {},
};

function sittersOf(word: string): readonly Sitter[] {
  // Parts are looked up before people, so a part word would win over a sitter with the same key.
  // Any other word has to be a key of SITTERS.
  const part = PARTS[word];
  if (part) return Object.keys(part).map((name): Sitter => ({ ...MODEL, [word]: name }));
  return [(SITTERS as Readonly<Record<string, Sitter>>)[word]!];
}

const words = process.argv.slice(2);
const sitters = words.length === 0 ? Object.values<Sitter>(SITTERS) : words.flatMap(sittersOf);
/**
 * Fewer than five sitters narrow the grid, so no empty columns remain. Seven sitters give five
 * columns and two rows.
 */
const columns = Math.min(COLUMNS, sitters.length);
const picture = filledPicture(CARD_SIZE * columns, CARD_SIZE * Math.ceil(sitters.length / columns), GROUND);
sitters.forEach((sitter, index) => {
  const [column, row] = [index % columns, Math.floor(index / columns)];
  pastePicture(picture, drawPortrait(sitter), column * CARD_SIZE, row * CARD_SIZE);
});
console.log(writePreview("portraits", enlargePicture(picture, sitters.length > 2 ? 2 : 6)));
