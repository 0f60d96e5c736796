/*
 * Draws hair and beards as broad blobs for the mass, with three-point locks laid over them by the
 * brush's `back` and `front`. The `Behind` functions paint what shows around the head and tag it
 * "back", while the `Front` functions paint the cap and the fringe. Within a function the order of
 * calls is the stacking order, so roots are hidden by whatever is drawn after them. All points are
 * fixed picture positions that fit one head position; only the beard takes a size.
 */
import { MATT } from "./card";
import type { Brush } from "./portrait";
import { blob } from "./shapes";

/** All fringe locks start at one parting: the shine then forms a ring by itself. Locks on the right get none. */
const crown = ({ card, hair }: Brush, top = 11) =>
  card.shape(
    blob([
      [33, 44],
      [35, 27],
      [48, top + 4],
      [66, top],
      [84, top + 4],
      [95, 28],
      [96, 46],
      [66, 30],
    ]),
    hair,
    { tag: "hair", line: null, shade: (x) => (x > 84 ? 2 : 3) },
  );

/**
 * The mass is one flat shade 1, and its points span x 34 to 96. The locks that follow start inside
 * it and end outside it, which breaks up the smooth edge.
 */
export function tousledBehind({ card, hair, back }: Brush): void {
  card.shape(
    blob([
      [34, 40],
      [36, 76],
      [44, 90],
      [84, 92],
      [92, 76],
      [96, 40],
      [66, 14],
    ]),
    hair,
    { tag: "back", shade: () => 1 },
  );
  // The tip at y 97 hangs five pixels below the lowest point of the mass, so the nape doesn't end
  // in a clean curve.
  back(
    [
      [80, 60],
      [92, 78],
      [88, 97],
    ],
    9,
  );
  back(
    [
      [82, 54],
      [96, 72],
      [101, 86],
    ],
    9,
  );
  // The widest lock on this side: its tip at x 108 stands twelve pixels outside the rightmost
  // point of the mass.
  back(
    [
      [84, 40],
      [101, 54],
      [108, 73],
    ],
    10,
  );
  back(
    [
      [46, 56],
      [36, 74],
      [37, 90],
    ],
    8,
  );
  back(
    [
      [44, 44],
      [31, 62],
      [27, 79],
    ],
    9,
  );
}

/**
 * Works in three layers: five outer tufts, then the crown over their roots, then the fringe over
 * the crown. Moving the crown first would show where the tufts begin, and moving it last would
 * bury the fringe.
 */
export function tousledFront(brush: Brush): void {
  const { front } = brush;
  front(
    [
      [84, 26],
      [102, 30],
      [109, 53],
    ],
    10,
    { ...MATT, dark: 0.4 },
  );
  front(
    [
      [46, 26],
      [27, 32],
      [19, 56],
    ],
    10,
    { gloss: [0.22, 0.4] },
  );
  front(
    [
      [76, 24],
      [92, 12],
      [102, 22],
    ],
    8,
    { ...MATT, dark: 0.5 },
  );
  front(
    [
      [56, 22],
      [40, 9],
      [29, 20],
    ],
    8,
    { gloss: [0.3, 0.5] },
  );
  // The topmost tuft. It bends at y 4, while the crown's highest point is at y 11, so only its
  // root at y 20 disappears under the crown.
  front(
    [
      [66, 20],
      [70, 4],
      [83, 5],
    ],
    6.5,
    MATT,
  );
  crown(brush);
  // The fringe goes from the outside in. The first two locks are the longest, with tips at y 72
  // and 68, and the later ones end between y 52 and 57, so the short locks lie over the long ones.
  front(
    [
      [76, 16],
      [98, 25],
      [90, 72],
    ],
    8,
    { ...MATT, dark: 0.55 },
  );
  front(
    [
      [56, 16],
      [30, 27],
      [35, 68],
    ],
    8,
  );
  front(
    [
      [60, 14],
      [36, 23],
      [42, 55],
    ],
    9.5,
  );
  front(
    [
      [74, 15],
      [92, 27],
      [81, 56],
    ],
    9.5,
    { gloss: [0.34, 0.44] },
  );
  front(
    [
      [70, 13],
      [82, 29],
      [70, 54],
    ],
    9.5,
  );
  front(
    [
      [66, 13],
      [46, 23],
      [52, 57],
    ],
    10.5,
  );
  front(
    [
      [70, 12],
      [70, 31],
      [59, 52],
    ],
    8,
  );
}

/**
 * The hair falls past the neck: the mass and both locks end between y 122 and 124. Clothes belong
 * on top of this layer, so it has to be drawn before them.
 */
export function longBehind({ card, hair, back }: Brush): void {
  card.shape(
    blob([
      [30, 40],
      [27, 70],
      [26, 100],
      [32, 122],
      [96, 124],
      [103, 100],
      [101, 68],
      [97, 38],
      [64, 10],
    ]),
    hair,
    {
      tag: "back",
      // Only the strip right of x 90 drops to shade 1. The rest is 2, one step above the flat 1 of
      // the other back masses.
      shade: (x) => (x > 90 ? 1 : 2),
    },
  );
  back(
    [
      [92, 50],
      [106, 80],
      [98, 124],
    ],
    8,
  );
  back(
    [
      [36, 50],
      [20, 84],
      [31, 122],
    ],
    8,
    { dark: 0.75 },
  );
}

/**
 * Uses its own cap instead of `crown`, a little wider at the bottom (x 31 to 98 instead of 33 to
 * 96). The two long side locks come next, then the shorter ones that frame the face, and the
 * fringe last.
 */
export function longFront({ card, hair, front }: Brush): void {
  card.shape(
    blob([
      [31, 46],
      [33, 27],
      [46, 13],
      [64, 9],
      [83, 13],
      [95, 27],
      [98, 48],
      [66, 30],
    ]),
    hair,
    {
      tag: "hair",
      shade: (x) => (x > 86 ? 2 : 3),
    },
  );
  front(
    [
      [80, 22],
      [102, 44],
      [92, 106],
    ],
    8,
    { gloss: [0.22, 0.32], dark: 0.5 },
  );
  front(
    [
      [48, 22],
      [25, 44],
      [35, 108],
    ],
    8,
    { gloss: [0.18, 0.3] },
  );
  front(
    [
      [58, 16],
      [34, 26],
      [37, 66],
    ],
    9,
  );
  front(
    [
      [74, 16],
      [96, 26],
      [86, 66],
    ],
    9,
    { gloss: [0.34, 0.44] },
  );
  // Crosses from the parting at x 60 over to x 80, while the next two locks fall to the left and
  // nearly straight down. Together they cover the forehead from a parting left of the middle.
  front(
    [
      [60, 14],
      [64, 32],
      [80, 55],
    ],
    9.5,
    { gloss: [0.3, 0.42] },
  );
  front(
    [
      [62, 14],
      [42, 28],
      [45, 55],
    ],
    9.5,
  );
  front(
    [
      [60, 14],
      [54, 32],
      [59, 53],
    ],
    8.5,
  );
}

/** Combed back and tied: little hair beside the face. */
export function tiedBehind({ card, hair }: Brush): void {
  // The mass ends at y 80, twelve pixels higher than the tousled one, and has no loose locks. A
  // bun or a tail is added by the caller after this call, so that it lies on top.
  card.shape(
    blob([
      [34, 40],
      [36, 66],
      [46, 80],
      [84, 80],
      [92, 64],
      [96, 40],
      [66, 12],
    ]),
    hair,
    { tag: "back", shade: () => 1 },
  );
}

/**
 * The lower edge of the cap climbs from y 50 at the sides to y 29 in the middle, which leaves the
 * forehead open. The four locks then follow that edge instead of hanging over the face.
 */
export function tiedFront({ card, hair, front }: Brush): void {
  card.shape(
    blob([
      [33, 50],
      [34, 28],
      [48, 14],
      [66, 10],
      [84, 14],
      [95, 28],
      [95, 52],
      [80, 34],
      [62, 29],
      [46, 34],
    ]),
    hair,
    {
      tag: "hair",
      // The right side is tested first, so it stays dark at every height. The point 90,20 gets 2,
      // 50,20 lies in the bright patch and gets 4, and 70,20 gets 3.
      shade: (x, y) => (x > 86 ? 2 : y < 24 && x < 66 && x > 42 ? 4 : 3),
    },
  );
  front(
    [
      [76, 14],
      [94, 28],
      [88, 62],
    ],
    6.5,
    { ...MATT, dark: 0.6 },
  );
  front(
    [
      [58, 14],
      [38, 26],
      [37, 60],
    ],
    6.5,
  );
  front(
    [
      [62, 13],
      [52, 24],
      [43, 46],
    ],
    8,
  );
  front(
    [
      [64, 13],
      [78, 22],
      [84, 46],
    ],
    8,
    { gloss: [0.34, 0.44] },
  );
}

/** Swept up and back from the forehead. */
export function sweptFront(brush: Brush): void {
  const { front } = brush;
  front(
    [
      [80, 30],
      [100, 26],
      [112, 38],
    ],
    9,
    { ...MATT, dark: 0.5 },
  );
  front(
    [
      [82, 24],
      [98, 12],
      [110, 16],
    ],
    9,
    { ...MATT, dark: 0.5 },
  );
  front(
    [
      [48, 34],
      [30, 32],
      [24, 46],
    ],
    8,
    { gloss: [0.2, 0.4] },
  );
  // A top of 13 lowers the three upper points by two pixels, to y 17, 13 and 17. The locks that
  // follow rise to y 6, 3 and 5 and so stand clear above the cap.
  crown(brush, 13);
  // These four locks run the other way from a fringe: they start at the hairline and end above the
  // head. They go from left to right, so each one overlaps the one before it.
  front(
    [
      [36, 40],
      [36, 18],
      [54, 6],
    ],
    9,
    { gloss: [0.3, 0.5] },
  );
  front(
    [
      [46, 38],
      [50, 14],
      [74, 3],
    ],
    10,
    { gloss: [0.34, 0.5] },
  );
  front(
    [
      [58, 36],
      [68, 16],
      [92, 5],
    ],
    10.5,
    { gloss: [0.3, 0.42] },
  );
  front(
    [
      [72, 36],
      [86, 22],
      [104, 18],
    ],
    10,
    { ...MATT, dark: 0.6 },
  );
  front(
    [
      [84, 42],
      [94, 36],
      [100, 52],
    ],
    7,
    { ...MATT, dark: 0.4 },
  );
  front(
    [
      [40, 40],
      [34, 46],
      [36, 62],
    ],
    5,
  );
}

/** A full beard from ear to ear, with a moustache. */
export function beard({ front, card, hair }: Brush, length: number): void {
  // Only the chin point depends on `length`: 4 puts it at y 94 and 16 at y 106. Its neighbours
  // stay at y 92, so a length below 2 would pull the chin up above them.
  const outline = blob([
    [37, 70],
    [41, 80],
    [47, 77],
    [54, 77.5],
    [63, 77],
    [74, 76],
    [88, 64],
    [88, 80],
    [78, 92],
    [62, 90 + length],
    [48, 92],
    [39, 82],
  ]);
  card.shape(outline, hair, {
    tag: "beard",
    // The dark side is tested first and its edge slants. At y 80 the sum passes 104 just right of
    // x 80, and further down the shadow starts further left.
    shade: (x, y) => (x + y * 0.3 > 104 ? 2 : x < 52 && y < 88 ? 4 : 3),
  });
  // Lies two pixels below the chin point of the outline, so the locks break its smooth edge. With
  // length 16 the outline reaches y 106, `tip` is 108 and the middle lock ends at 110.
  const tip = 92 + length;
  front(
    [
      [46, 82],
      [48, 92],
      [56, tip - 2],
    ],
    5,
    { tag: "beard", gloss: [0.1, 0.3] },
  );
  front(
    [
      [72, 82],
      [72, 92],
      [62, tip],
    ],
    5.5,
    { ...MATT, tag: "beard", dark: 0.6 },
  );
  front(
    [
      [58, 84],
      [58, 94],
      [59, tip + 2],
    ],
    5.5,
    { tag: "beard", gloss: [0.16, 0.34] },
  );
  // Long beards get two more locks to fill the sides. The limit is strict: a length of 8 gets
  // none, and 16 gets tips at y 99 and 102.
  if (length > 8) {
    front(
      [
        [44, 80],
        [42, 96],
        [53, tip - 9],
      ],
      5.5,
      { tag: "beard", gloss: [0.2, 0.36] },
    );
    front(
      [
        [82, 78],
        [84, 94],
        [68, tip - 6],
      ],
      6,
      { ...MATT, tag: "beard", dark: 0.5 },
    );
  }
  // The moustache comes after the beard's locks so that it lies over their roots. Its halves start
  // next to each other at x 56 and 57.
  front(
    [
      [56, 77],
      [49, 76],
      [42, 81],
    ],
    3,
    { tag: "beard" },
  );
  front(
    [
      [57, 77],
      [66, 75],
      [74, 80],
    ],
    3.2,
    { ...MATT, tag: "beard" },
  );
  // Comes last because the beard and the moustache would cover so short a stroke.
  card.line(
    [
      [53, 81],
      [58, 81],
      [60, 80],
    ],
    "rust",
    1,
  );
}
