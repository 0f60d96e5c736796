import type { EyeMood } from "./poses/pose";

/**
 * Faces as rows of characters: K ink, W glint, I dark and i light eye color, r blush, m mouth, M open mouth, l lash,
 * L glowing eye. Designed people also use f for scars and g for glasses. Column 0 is eight pixels left of the head's
 * center.
 */
export type FaceDrawings = Readonly<
  Partial<Record<EyeMood, readonly string[]>> & { open: readonly string[] }
>;

export const FRONT: FaceDrawings = {
  open: [
    "...KK......KK...",
    ".lKWKK....KWKKl.",
    "..KKKI....KKKI..",
    "...IIi....IIi...",
    "...iii....iii...",
    ".rr..........rr.",
    ".......mm.......",
  ],
  shut: [
    "................",
    "................",
    "................",
    "..K..K....K..K..",
    "...KK......KK...",
    ".rr..........rr.",
    ".......mm.......",
  ],
  happy: [
    "................",
    "...KK......KK...",
    "..K..K....K..K..",
    "................",
    ".rr..........rr.",
    ".rr..m....m..rr.",
    "......mmmm......",
  ],
  hurt: [
    "................",
    "..K..........K..",
    "...KK......KK...",
    "..KK........KK..",
    "................",
    ".rr...mmmm...rr.",
    ".......MM.......",
  ],
};

/** Faces that look to the right. The left version is mirrored. */
export const QUARTER: FaceDrawings = {
  open: [
    ".......KK....KK.",
    ".....lKWKK..KWKl",
    "......KKKI..KKI.",
    ".......IIi...Ii.",
    ".......iii...ii.",
    ".....rr.........",
    "...........mm...",
  ],
  shut: [
    "................",
    "................",
    "................",
    "......K..K..K..K",
    ".......KK....KK.",
    ".....rr.........",
    "...........mm...",
  ],
  happy: [
    "................",
    ".......KK....KK.",
    "......K..K..K..K",
    "................",
    ".....rr.........",
    ".....rr..m...m..",
    "..........mmm...",
  ],
  hurt: [
    "................",
    "......K........K",
    ".......KK....KK.",
    "......KK......KK",
    "................",
    ".....rr...mmm...",
    "...........M....",
  ],
};

export const SIDE: FaceDrawings = {
  open: [
    "............KK..",
    "..........lKWK..",
    "...........KKI..",
    "............Ii..",
    "............ii..",
    "..........rr....",
    "..............m.",
  ],
  shut: [
    "................",
    "................",
    "................",
    "...........K..K.",
    "............KK..",
    "..........rr....",
    "..............m.",
  ],
  happy: [
    "................",
    "............KK..",
    "...........K..K.",
    "................",
    "..........rr....",
    "............m...",
    ".............mm.",
  ],
  hurt: [
    "................",
    "...........K....",
    "............KK..",
    "...........KK...",
    "................",
    "..........rr.mm.",
    ".............M..",
  ],
};

const slit = (lights: string): FaceDrawings => ({ open: ["", "", "", lights, lights] });

/** Two glowing eyes in the dark slit of a helmet or hood: front, three-quarter and side view. */
export const SLITS: readonly FaceDrawings[] = [
  slit("....LL....LL"),
  slit(".......LL...LL"),
  slit("............LL"),
];
