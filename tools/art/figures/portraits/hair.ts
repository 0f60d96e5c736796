/*
 * Holds hairstyles as text outlines and paints them in two passes, one behind the head and one in
 * front of it. Both passes use the same routine, which walks through the layers in order and picks
 * the drawing call by the kind of layer. The pass decides tag, outline and brightness, so the same
 * mass is dark at the back and lit at the front. The head belongs between the two passes: the back
 * layers would cover it if drawn later, and the fringe would vanish beneath it if drawn earlier.
 */
import type { RampName } from "../../drawing/palette";
import { type Card, lightOnHair } from "./card";
import { outline, places } from "./shapes";

/**
 * A layer of a hairstyle. A mass is one outline, and is dark where it is behind the head. Locks have one line each:
 * root, bend, tip and width. Strands are thin lines. All locks of a fringe start at one parting.
 */
type Layer =
  | { readonly mass: string; readonly isRaised?: boolean }
  | { readonly locks: string }
  | { readonly strands: string };

/**
 * Both lists are painted from first to last, so a later layer covers an earlier one. Moving an
 * entry changes the picture even if its numbers stay the same.
 */
export interface HairStyle {
  /**
   * Hair that the head and neck will partly hide. Its masses may run on beneath the face, since
   * the head covers the middle. An empty list is fine and draws nothing, as for the mohawk.
   */
  readonly behind: readonly Layer[];
  /**
   * Hair over the forehead and sides. A mass usually comes first and locks give it detail. Where
   * locks come before the mass, as in `tousled` and `swept`, the mass hides their roots and just
   * the ends stick out.
   */
  readonly front: readonly Layer[];
}

/**
 * The plain back of the head, shared by several styles. A change to this outline shows in `swept`,
 * `ponytail`, `braid` and `covered` alike.
 */
const NAPE = { mass: "34,40 36,66 46,80 84,80 92,64 96,40 66,12" };
/**
 * The cap of hair from which a fringe hangs. The last point, 66,30, lies higher than the ends at y
 * 44 and 46, so the lower edge arches over the forehead. The points match those of the `crown`
 * function at its default top of 11, so keep the two in step if they should look the same.
 */
const CROWN = { mass: "33,44 35,27 48,15 66,11 84,15 95,28 96,46 66,30" };

/**
 * Coordinates are pixels of the portrait, with y growing downwards; a knot may rise above zero, as
 * `bun` does with −3. The lines within a block of locks or strands may be indented freely, but a
 * blank line between them is not skipped and would be read as a lock or strand. `satisfies` checks
 * the layers while the style names stay literal.
 */
export const HAIR_STYLES = {
  none: { behind: [], front: [] },
  /** Wild hair over ears and neck. */
  tousled: {
    behind: [
      { mass: "34,40 36,76 44,90 84,92 92,76 96,40 66,14" },
      {
        locks: `80,60 92,78 88,97  9
                82,54 96,72 101,86 9
                84,40 101,54 108,73 10
                46,56 36,74 37,90 8
                44,44 31,62 27,79 9`,
      },
    ],
    front: [
      {
        locks: `84,26 102,30 109,53 10
                46,26 27,32 19,56 10
                76,24 92,12 102,22 8
                56,22 40,9 29,20 8
                66,20 70,4 83,5 6.5`,
      },
      CROWN,
      {
        locks: `76,16 98,25 90,72 8
                56,16 30,27 35,68 8
                60,14 36,23 42,55 9.5
                74,15 92,27 81,56 9.5
                70,13 82,29 70,54 9.5
                66,13 46,23 52,57 10.5
                70,12 70,31 59,52 8`,
      },
    ],
  },
  /** Short hair, brushed up from the forehead. */
  cropped: {
    behind: [{ mass: "37,40 38,60 48,70 84,70 91,60 94,40 66,12" }],
    front: [
      { mass: "35,50 35,30 46,16 64,10 82,13 94,27 95,56 90,58 88,44 80,32 62,27 46,31 39,40 38,52" },
      {
        locks: `44,34 36,26 42,14 6
                52,30 46,18 54,8 6.5
                60,29 58,16 68,6 7
                70,29 72,15 82,8 7
                80,32 86,22 94,18 6.5
                86,38 94,32 100,34 5`,
      },
    ],
  },
  /** Hair swept up and back, so long that it stands out behind. */
  swept: {
    behind: [NAPE],
    front: [
      {
        locks: `80,30 100,26 112,38 9
                82,24 98,12 110,16 9
                48,34 30,32 24,46 8`,
      },
      { mass: "33,44 35,27 48,17 66,13 84,17 95,28 96,46 66,30" },
      {
        locks: `36,40 36,18 54,6 9
                46,38 50,14 74,3 10
                58,36 68,16 92,5 10.5
                72,36 86,22 104,18 10
                84,42 94,36 100,52 7
                40,40 34,46 36,62 5`,
      },
    ],
  },
  /** Hair combed back from a high forehead, thin on top and long at the sides. */
  receding: {
    behind: [
      { mass: "32,46 29,66 31,86 42,98 84,102 99,92 101,66 97,36 66,14" },
      { locks: "92,54 107,78 96,108 8\n36,54 24,76 38,104 7" },
    ],
    front: [
      { mass: "35,60 33,32 44,15 64,8 84,12 96,28 97,64 91,64 89,44 82,34 72,29 58,29 46,33 40,42 39,58" },
      {
        locks: `38,50 30,62 35,82 4.5
                93,50 103,66 95,90 6`,
      },
      {
        strands: `46,32 50,20 66,12
                  56,29 62,18 78,14
                  68,29 76,20 88,20
                  80,33 86,27 93,30`,
      },
    ],
  },
  /** A bare crown above a ring of hair. */
  balding: {
    behind: [{ mass: "33,48 34,68 44,80 86,80 96,68 99,46 92,40 40,40" }],
    front: [
      { mass: "34,62 33,46 38,40 41,48 40,60" },
      { mass: "97,66 98,46 92,34 86,42 86,52 90,60" },
      { strands: "58,17 66,14 76,15\n54,20 64,17 78,18" },
    ],
  },
  /** Hair parted at the side and combed flat. */
  combed: {
    behind: [{ mass: "36,40 38,64 48,74 84,74 92,62 95,40 66,12" }],
    front: [
      { mass: "35,56 34,32 45,17 64,11 82,15 94,28 95,60 89,58 87,42 78,30 60,27 46,32 40,42 38,56" },
      {
        locks: `52,15 40,20 38,50 6
                54,14 66,20 84,38 9
                56,13 78,16 92,44 8
                52,17 44,24 41,40 5`,
      },
    ],
  },
  long: {
    behind: [
      { mass: "30,40 27,70 26,100 32,122 96,124 103,100 101,68 97,38 64,10" },
      { locks: "92,50 106,80 98,124 8\n36,50 20,84 31,122 8" },
    ],
    front: [
      { mass: "31,46 33,27 46,13 64,9 83,13 95,27 98,48 66,30" },
      {
        locks: `80,22 102,44 92,106 8
                48,22 25,44 35,108 8
                58,16 34,26 37,66 9
                74,16 96,26 86,66 9
                60,14 64,32 80,55 9.5
                62,14 42,28 45,55 9.5
                60,14 54,32 59,53 8.5`,
      },
    ],
  },
  /** Hair parted in the middle, in soft waves down to the chest. */
  wavy: {
    behind: [
      { mass: "30,42 24,70 28,96 22,118 40,126 92,126 108,116 102,94 106,68 97,38 64,10" },
      { locks: "94,60 116,86 100,122 9\n34,60 14,90 32,124 9\n98,70 108,100 90,126 7" },
    ],
    front: [
      { mass: "32,58 33,28 46,14 62,9 82,13 95,27 98,60 91,58 87,48 78,40 66,26 55,38 44,46 38,58" },
      {
        locks: `94,56 108,76 94,96 7
                36,56 22,76 36,98 6.5
                95,86 108,104 94,122 6.5
                36,88 22,104 36,122 6
                64,13 42,20 36,62 8.5
                66,13 92,20 95,64 8.5
                64,13 56,34 39,48 7
                67,13 74,34 90,50 7`,
      },
    ],
  },
  /** Hair tied high behind, with a sharp fringe. */
  ponytail: {
    behind: [
      NAPE,
      {
        locks: `84,26 122,28 112,92 13
                88,34 112,44 104,84 8`,
      },
    ],
    front: [
      { mass: "33,50 34,28 48,14 66,10 84,14 95,28 95,52 80,34 62,29 46,34" },
      {
        locks: `76,14 94,28 88,62 6.5
                58,14 38,26 37,64 6.5
                62,13 46,24 42,50 8
                64,13 80,22 84,46 8
                68,12 48,24 51,55 9
                70,12 66,28 68,48 7.5`,
      },
    ],
  },
  /** Hair combed up into a knot on the crown. */
  bun: {
    behind: [
      { mass: "36,40 38,64 48,74 84,74 92,62 95,40 66,12" },
      { mass: "58,12 62,2 76,-3 90,3 92,14 82,22 66,20", isRaised: true },
    ],
    front: [
      { mass: "35,52 34,30 46,15 66,9 84,14 95,29 95,56 90,58 87,44 80,33 68,29 55,31 44,37 40,45 38,52" },
      {
        locks: `39,48 36,28 58,11 4
                92,54 97,28 82,12 5`,
      },
      {
        strands: `46,36 48,24 62,13
                  56,30 59,20 67,12
                  70,29 73,19 74,12
                  80,32 83,22 78,13
                  88,44 90,28 82,15`,
      },
    ],
  },
  /** A knot on the crown, and a fringe combed to the side. */
  topknot: {
    behind: [
      { mass: "36,40 38,64 48,74 84,74 92,62 95,40 66,12" },
      { mass: "60,12 64,2 78,-3 92,4 94,15 84,22 66,20", isRaised: true },
      { strands: "70,0 76,8 78,16\n84,1 88,8 86,18" },
    ],
    front: [
      { mass: "34,48 35,28 48,15 66,9 84,14 95,28 95,54 90,56 86,42 72,30 52,30 40,42 38,50" },
      {
        locks: `84,20 97,32 91,62 6
                52,18 38,28 37,58 6
                78,16 58,22 42,46 7.5
                80,16 66,26 55,50 8
                82,17 80,30 66,44 7
                84,18 92,32 87,48 6`,
      },
    ],
  },
  /** Straight hair down to the chin. */
  bob: {
    behind: [{ mass: "31,44 29,66 31,84 42,89 88,90 100,84 101,64 97,38 64,10" }],
    front: [
      { mass: "31,50 33,27 46,13 64,9 83,13 95,27 99,52 66,30" },
      {
        locks: `80,20 103,44 97,88 9
                50,20 26,44 33,86 8.5
                58,16 36,26 38,60 9
                74,15 95,26 87,62 9
                66,13 46,26 49,52 9.5
                70,13 84,28 75,52 9.5
                68,13 64,30 62,51 8.5`,
      },
    ],
  },
  /** One thick braid over the shoulder. */
  braid: {
    behind: [NAPE],
    front: [
      { mass: "34,52 35,28 48,15 66,10 84,14 95,28 96,56 90,58 86,42 72,31 54,30 41,40 38,54" },
      {
        locks: `70,14 50,22 41,50 8
                72,14 62,24 52,44 7.5
                72,13 92,22 92,64 7.5
                92,60 102,74 92,88 6.5
                98,76 86,86 98,98 6.5
                90,88 104,96 92,108 6
                98,100 88,108 98,118 5.5
                92,110 102,118 96,128 4.5`,
      },
    ],
  },
  curls: {
    behind: [{ mass: "30,34 24,48 28,62 34,74 46,78 86,78 98,70 104,54 100,36 90,16 66,6 42,14" }],
    front: [
      { mass: "36,46 33,30 44,16 64,10 84,14 95,28 94,46 84,36 64,30 46,36" },
      {
        locks: `38,44 24,44 30,34 7
                38,34 28,24 40,20 7.5
                48,24 42,10 56,12 8
                60,18 60,4 73,10 8
                76,18 82,6 90,18 8
                88,28 102,22 98,36 8
                92,42 106,46 97,56 7.5
                90,56 102,64 92,70 6.5
                40,54 28,56 36,66 6
                46,34 52,42 42,44 6.5
                58,30 64,42 52,41 7
                70,30 78,40 66,43 7
                82,34 90,46 78,45 6.5`,
      },
    ],
  },
  /** A crest of hair with shaved sides. */
  mohawk: {
    behind: [],
    front: [
      {
        locks: `84,30 94,20 102,32 5
                82,24 92,8 103,18 6.5
                76,21 84,3 96,6 7.5
                69,21 72,2 84,2 7.5
                62,23 58,5 69,2 7.5
                56,28 48,14 56,8 7
                55,33 47,28 50,42 5`,
      },
    ],
  },
  /** Hair visible under a hood: a parted fringe around the face. */
  hooded: {
    behind: [{ mass: "38,40 38,74 48,88 82,88 90,72 92,40 66,20" }],
    front: [
      { mass: "35,60 35,30 48,18 64,14 82,18 92,30 92,62 87,56 84,42 70,28 54,30 42,40 38,56" },
      {
        locks: `62,18 40,28 38,68 7
                60,20 46,30 41,50 6
                64,18 88,28 88,70 7
                66,18 78,30 86,48 6.5`,
      },
    ],
  },
  /** Hair under a hat or cap. */
  covered: {
    behind: [NAPE],
    front: [
      { mass: "34,58 34,28 48,14 66,10 84,14 95,28 95,64 89,60 86,42 62,34 44,40 38,56" },
      { locks: "44,30 34,44 37,66 5\n86,30 98,46 90,72 6" },
    ],
  },
} as const satisfies Record<string, HairStyle>;

/**
 * The union of the keys above, so adding a style extends the type, and renaming one makes the
 * compiler point out the places that still use the old name.
 */
export type HairStyleName = keyof typeof HAIR_STYLES;

/**
 * Reduces the smooth light on the hair to three flat tones for a mass. The middle one has by far
 * the widest range, so shadow and shine stay small accents.
 */
function massTone(x: number, y: number): number {
  const light = lightOnHair(x, y);
  // A light of 0.05 gives 2, 0.5 gives 3 and 0.95 gives 4. The limits themselves, 0.12 and 0.9,
  // still count as the middle tone.
  return light < 0.12 ? 2 : light > 0.9 ? 4 : 3;
}

/**
 * Paints one pass. The layer kinds have no common marker field, so the presence of a key tells
 * them apart; what is neither a mass nor strands is taken as locks. If a fourth kind joins the
 * union, it needs its own branch before the last loop, and the compiler will complain there until
 * it has one.
 */
function drawLayers(card: Card, layers: readonly Layer[], ramp: RampName, isBehind: boolean): void {
  // The tag tells the card which part of the portrait the pixels belong to, so hair at the back
  // stays distinct from the fringe even though both use the same ramp.
  const tag = isBehind ? "back" : "hair";
  for (const layer of layers) {
    if ("mass" in layer) {
      // A raised mass, such as the knot of `bun`, stands clear above the head and so gets light
      // even in the back pass. In front the flag makes no difference, because masses there are lit
      // anyway.
      const isDark = isBehind && !layer.isRaised;
      // Masses at the back get a line in tone 1, while those in front get none, so no hard edge
      // appears between the fringe mass and the locks laid over it. A raised mass keeps the line
      // of the back pass and changes just its tone.
      card.shape(outline(layer.mass), ramp, { tag, line: isBehind ? 1 : null, tone: isDark ? 1 : massTone });
      continue;
    }
    if ("strands" in layer) {
      // One thin line in the shaded tone for each row of text, with as many points as the row
      // holds. Strands look the same in both passes and pass on no tag. Rows after the first keep
      // their indentation here, so `places` has to cope with leading spaces.
      for (const line of layer.strands.trim().split("\n")) card.line(places(line), ramp, 2);
      continue;
    }
    for (const line of layer.locks.trim().split("\n")) {
      // The trim matters: splitting an indented row would otherwise yield an empty first word and
      // shift the points by one. The pattern takes several spaces as one, so widths can be aligned
      // in columns. `80,60 92,78 88,97  9` becomes three points and the word `9`.
      const words = line.trim().split(/\s+/);
      // The first three words are root, bend and tip, joined again because `places` reads text.
      // The fourth becomes the width; a row without it would give NaN. Locks at the back are dull,
      // which keeps shine out of the hair behind the head.
      card.lock(places(words.slice(0, 3).join(" ")), Number(words[3]), ramp, { tag, isDull: isBehind });
    }
  }
}

/**
 * Call this before the head is painted. It takes just the back layers out of the style, so the
 * same style object can be handed to both functions.
 */
export const drawHairBehind = (card: Card, { behind }: HairStyle, ramp: RampName) =>
  drawLayers(card, behind, ramp, true);
/**
 * Call this after the face, so the fringe falls over the forehead. The ramp is a separate
 * argument, and any style can therefore be worn in any hair colour; use the same one in both
 * passes to keep the halves matched.
 */
export const drawHairInFront = (card: Card, { front }: HairStyle, ramp: RampName) =>
  drawLayers(card, front, ramp, false);
