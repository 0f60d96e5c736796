/*
 * Builds variants of the hand-drawn faces by laying rows of characters over the defaults in
 * `FACES`. `facesOf` stacks up to three layers, first the eyes, then a mark, then glasses, and
 * returns one set of drawings for each view, in the order of `FACES`. The result is still text:
 * letters get their colors when `faceStamps` draws them. The skull faces don't use the layers and
 * are complete drawings.
 */
import type { FaceDrawings } from "./face-drawings";
import { FACES } from "./faces";

/** Rows drawn over a face in front, three-quarter and side view. A dot leaves the pixel unchanged. */
type Overlay = readonly [front: readonly string[], quarter: readonly string[], side: readonly string[]];

/**
 * The result is 16 columns wide and as tall as the taller input, so an overlay may reach below the
 * face. Missing rows and columns count as dots, which is why overlays can have empty strings for
 * rows that they don't touch.
 */
const overlayRows = (rows: readonly string[], overlay: readonly string[]): readonly string[] =>
  Array.from({ length: Math.max(rows.length, overlay.length) }, (_, row) =>
    Array.from({ length: 16 }, (__, column) => {
      const over = overlay[row]?.[column] ?? ".";
      // For example, narrow eyes lay `...__......__...` over `...KK......KK...`, and the top row
      // becomes sixteen dots.
      return over === "." ? (rows[row]?.[column] ?? ".") : over === "_" ? "." : over;
    }).join(""),
  );

/** Alternatives to the default eyes. An underscore erases a pixel of the default eyes. */
const EYES: Readonly<Record<string, Overlay>> = {
  wide: [
    ["..KKKK....KKKK..", "..KWWK....KWWK.."],
    ["......KKKK..KKKK", "......KWWK..KWWK"],
    ["...........KKK..", "...........KWW.."],
  ],
  narrow: [
    ["...__......__...", "._____...._____.", ".KKKKK....KKKKK.", "..KKWi....KKWi..", "...___....___..."],
    [".......__....__.", "....._____..____", ".....KKKKK..KKKK", "......KKWi..KWi.", ".......___...__."],
    ["............__..", "..........____..", "..........KKKK..", "...........KWi..", "............__.."],
  ],
  weary: [
    [
      "...__......__...",
      "._____...._____.",
      "..rrrr....rrrr..",
      "..KKKK....KKKK..",
      "...KIi....KIi...",
      "...rr......rr...",
    ],
    [
      ".......__....__.",
      "....._____..____",
      "......rrrr..rrr.",
      "......KKKK..KKK.",
      ".......KIi...Ki.",
      ".......rr....r..",
    ],
    [
      "............__..",
      "..........____..",
      "...........rrr..",
      "...........KKK..",
      "............Ki..",
      "............r...",
    ],
  ],
};

/**
 * Stubble uses the blush letter and has nine rows, two more than the default faces. Nine is the
 * limit: `turnWithHead` cuts off further rows when the head lies on its side.
 */
const MARKS: Readonly<Record<string, Overlay>> = {
  stubble: [
    ["", "", "", "", "", ".r............r.", "..rr.r....r.rr..", "...rrrrrrrrrr...", ".....rrrrrr....."],
    ["", "", "", "", "", "....r..........r", ".....rr.r...r.r.", "......rrrrrrrr..", "........rrrrr..."],
    ["", "", "", "", "", "........r.......", ".........rr.r...", "..........rrrr..", "...........rrr.."],
  ],
  scar: [
    [
      "..............f.",
      ".............f..",
      "",
      "",
      ".............f..",
      "............f...",
      "............f...",
    ],
    ["..............f.", "", "", "", ".............f..", "............f...", "............f..."],
    [
      "..........f.....",
      "..........f.....",
      "",
      "..........f.....",
      "...........f....",
      "...........f....",
      "",
    ],
  ],
};

const GLASSES: Overlay = [
  ["", ".g....g..g....g.", ".g....gggg....g.", ".g....g..g....g.", ".g....g..g....g.", "..gggg....gggg.."],
  ["", ".....g....gg...g", "gggggg....gg...g", ".....g....gg...g", ".....g....gg...g", "......gggg..ggg."],
  ["", "..........g...g.", ".....gggggg...g.", "..........g...g.", "..........g...g.", "...........ggg.."],
];

/** Draws eyes, marks and glasses over the default face, in all three views. Unknown names have no effect. */
export function facesOf(eyes: string, face = "", hasGlasses = false): readonly FaceDrawings[] {
  // The eyes have to stay first. Their underscores would also erase marks or rims drawn before
  // them, and `slice(1)` below relies on their position.
  const overlays = [EYES[eyes], MARKS[face], hasGlasses ? GLASSES : undefined];
  return FACES.map((drawings, angle) => {
    const lay = (rows: readonly string[], from: readonly (Overlay | undefined)[]) =>
      from.reduce<readonly string[]>(
        (face, overlay) => (overlay ? overlayRows(face, overlay[angle]!) : face),
        rows,
      );
    // Eye variants show open eyes, so they would cover the closed lids of the other moods. Marks
    // and glasses apply to every mood.
    const moods = Object.entries(drawings).map(([mood, rows]) => [
      mood,
      lay(rows, mood === "open" ? overlays : overlays.slice(1)),
    ]);
    return Object.fromEntries(moods) as FaceDrawings;
  });
}

/**
 * A skull has no eyelids to close, so all four moods share one array of rows.
 */
const sameInEveryMood = (...rows: readonly string[]): FaceDrawings => ({
  open: rows,
  shut: rows,
  happy: rows,
  hurt: rows,
});

/**
 * The order has to be front, three-quarter and side, because `faceStamps` picks a drawing by its
 * angle index.
 */
export const SKULL_FACES: readonly FaceDrawings[] = [
  sameInEveryMood(
    "..KKKK....KKKK..",
    "..KKKKK..KKKKK..",
    "..KKLKK..KKLKK..",
    "...KKKK..KKKK...",
    "......r..r......",
    ".......KK.......",
    "....K.K..K.K....",
    ".....K.KK.K.....",
  ),
  sameInEveryMood(
    "......KKKK..KKKK",
    "......KKKKK.KKKK",
    "......KKLKK.KLKK",
    ".......KKKK.KKK.",
    "................",
    "...........KK...",
    ".......K.K.K.K..",
    "........K.K.K...",
  ),
  sameInEveryMood(
    "..........KKKK..",
    "..........KKKK..",
    "..........KKLK..",
    "...........KKK..",
    "................",
    "..............K.",
    ".........K.K.K..",
    "..........K.K...",
  ),
];
