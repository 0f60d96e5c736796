import type { EyeMood } from "./poses/pose";

/**
 * K ink, W glint, I dark and i light eye colour, r blush, m mouth, M open mouth, l lash, L a light in the dark.
 * Designed people also have f for scars and g for glasses. Column 0 lies eight pixels left of the head's centre.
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

/** Looking to the right of the screen; the left is this one, mirrored. */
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

/** Two lit eyes in the dark slit of a helmet or hood: front, three-quarter and side view. */
export const SLITS: readonly FaceDrawings[] = [
  slit("....LL....LL"),
  slit(".......LL...LL"),
  slit("............LL"),
];
