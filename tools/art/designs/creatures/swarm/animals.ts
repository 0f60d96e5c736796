/*
 * Holds hand-drawn small animals as rows of text, one character per pixel, where a dot leaves the
 * pixel empty. An animal has two frames for each of three views, and a table that maps its letters
 * to a color ramp and a level. Small helpers derive drawings from shared rows by swapping feet,
 * mirroring, reversing or stacking, so a change to a shared drawing affects several frames.
 * `carrying` goes further and lays a second drawing over a finished animal.
 */
import type { RampName } from "../../../drawing/palette";
import { ACCENT } from "../stage";

/** One side of a small animal, in two frames of its walk or flight. */
type Drawings = readonly [readonly string[], readonly string[]];

/**
 * An animal that is too small for solids, so it is drawn by hand. Digits are levels of the body's color, and
 * `letters` defines the letters. Light comes from straight above, so that the side view can be mirrored and turned
 * upside down.
 */
export interface SmallAnimal {
  /**
   * The two frames may differ in height: those of the pigeon have 11 and 10 rows.
   */
  readonly front: Drawings;
  /** The animal facing left. */
  readonly side: Drawings;
  readonly back: Drawings;
  /**
   * Each letter used in the drawings needs an entry here, with its ramp and the level within it.
   * Digits need none, as they are levels of the body's color.
   */
  readonly letters: Readonly<Record<string, readonly [RampName, number]>>;
}

/**
 * Spread into the letters of the animals below, so `k` means the same dark color in all of them.
 */
const INKED = { k: ["ink", 0] } as const;

const RAT_LETTERS = {
  ...INKED,
  P: ["rose", 5],
  p: ["rose", 3],
  E: [ACCENT, 4],
} as const;

/**
 * Head and body stay the same in both frames, and the row of feet makes the step. It must be 11
 * characters wide like the others to stay aligned.
 */
const ratFront = (feet: string): readonly string[] => [
  "....333....",
  "...34443...",
  ".443444344.",
  "4pp44444pp4",
  "3pp44444pp3",
  ".334444433.",
  ".3kk444kk3.",
  ".3EE444EE3.",
  "..3444443..",
  "...34443...",
  "...3PPP3...",
  feet,
];
/**
 * The tail hangs below the feet and adds three rows, so this view has 13 rows while the front has
 * 12.
 */
const ratBack = (feet: string, tail: readonly string[]): readonly string[] => [
  "..33...33..",
  ".344333443.",
  "..3344433..",
  "...34443...",
  "..3444443..",
  ".344444443.",
  ".334444433.",
  ".233333332.",
  ".222333222.",
  feet,
  ...tail,
];

/**
 * In the front view, the feet of the second frame mirror those of the first. From behind, the tail
 * also swings to the other side.
 */
export const RAT: SmallAnimal = {
  letters: RAT_LETTERS,
  front: [ratFront("..P2...22.."), ratFront("..22...2P..")],
  side: [
    [
      "....444..............",
      "....4p4..34444.......",
      "...444p434444444.....",
      "..444444444444444....",
      ".4kk4444444443333......",
      "P44E44433333333333pp...",
      ".P3333333333333322.pp..",
      "...222.222222222....pp.",
      ".....PP....22.PP.....pp",
    ],
    [
      "....444..............",
      "....4p4..34444.......",
      "...444p434444444.....",
      "..444444444444444....",
      ".4kk4444444443333...ppp",
      "P44E44433333333333ppp..",
      ".P3333333333333322.....",
      "...22222222222222....",
      "......22.PP.PP.22....",
    ],
  ],
  back: [
    ratBack("..P..pp.2..", [".....pp....", "......pp...", ".......pp.."]),
    ratBack("..2.pp..P..", ["....pp.....", "...pp......", "..pp......."]),
  ],
};

/** The same animal carrying an object. */
function carrying(
  animal: SmallAnimal,
  load: readonly string[],
  letters: SmallAnimal["letters"],
): SmallAnimal {
  // Lays the load over both frames, with its top left corner at `left` and `top`. A negative `top`
  // lets it rise above the animal.
  const laden = (drawings: Drawings, left: number, top: number): Drawings => {
    const [first, second] = drawings.map((rows) => {
      // Makes room for the part of the load above the animal. With a `top` of -4, four empty rows
      // are added, and the six rows of a load cover these and the first two rows of the rat.
      const above = Math.max(0, -top);
      const all = [...Array<string>(above).fill(""), ...rows];
      return all.map((row, y) => {
        // Converts a row of the enlarged drawing to a row of the load. With a `top` of -4, `above`
        // is 4 and both indexes are equal. Rows outside the load give an empty piece and keep the
        // animal as it is. No rows are added at the bottom, so a load that reached further down
        // would be cut off.
        const piece = load[y - above - top] ?? "";
        // The added rows are empty and rows of a drawing can differ in width, so the width is
        // found per row: an empty row with a load of 7 at `left` 3 becomes 10 wide.
        return Array.from({ length: Math.max(row.length, left + piece.length) }, (_, x) => {
          const mark = piece[x - left] ?? ".";
          // Dots in the load are transparent and show the animal behind it. Where that has no
          // character either, the pixel stays empty.
          return mark === "." ? (row[x] ?? ".") : mark;
        }).join("");
      });
    });
    // `map` returns an array of unknown length, so the pair is rebuilt for the type. Both entries
    // exist because `Drawings` has exactly two.
    return [first!, second!];
  };
  // Builds a new animal and leaves the original unchanged, so the same rat can carry several
  // loads. If both define a letter, the load's meaning wins and would recolor the animal too. The
  // offsets differ by view: the load rises four rows above the animal in front, three at the side
  // and none at the back.
  return {
    letters: { ...animal.letters, ...letters },
    front: laden(animal.front, 3, -4),
    side: laden(animal.side, 8, -3),
    back: laden(animal.back, 2, 0),
  };
}

/** Rats that carry food. */
export const LADEN_RATS: readonly SmallAnimal[] = [
  carrying(RAT, [".SSSSS.", "SsssssS", "CCCCCCC", "RRCRRCR", "CCCCCCC", ".sssss."], {
    S: ["steel", 5],
    s: ["steel", 3],
    C: ["cream", 4],
    R: ["scarlet", 3],
  }),
  carrying(RAT, ["..B.B..", "...b...", ".BBBBB.", "BBBBBbb", "BBBBbbb", ".bbbbb."], {
    B: ["rust", 4],
    b: ["rust", 2],
  }),
];

/** A pigeon with a shiny neck, two bars on its wings and pink feet. */
export const PIGEON: SmallAnimal = {
  letters: { ...INKED, A: [ACCENT, 4], a: [ACCENT, 2], B: ["straw", 5], P: ["ember", 4], d: ["own-body", 1] },
  front: [
    [
      "44...............44",
      "d44.....444.....44d",
      ".d444..44444..444d.",
      ".3d44434k4k43444d3.",
      "..33d4444B4444d33..",
      "...33343aBa34333...",
      "......3AAAAA3......",
      "......3aAAAa3......",
      "......2333332......",
      ".......22222.......",
      ".......P...P.......",
    ],
    [
      "........444........",
      ".......44444.......",
      ".......4k4k4.......",
      "....44444B44444....",
      "..44444AaBaA44444..",
      ".44d444AAAAA444d44.",
      "44d3333aAAAa3333d44",
      "4d33..2333332..33d4",
      "33.....22222.....33",
      ".......P...P.......",
    ],
  ],
  side: [
    [
      "...........444....",
      "..........4444d...",
      "..444....4444d4...",
      ".44k44..4444d4d...",
      "BB4444..444d4d3...",
      "..AAA444444d333...",
      "..aAAA444443333...",
      "...aAA33333333333.",
      "....333333333dddd.",
      "......22222.......",
      ".......PP.........",
    ],
    [
      "..444.............",
      ".44k44............",
      "BB4444............",
      "..AAA4444444......",
      "..aAA444444444....",
      "...aA4444d44d4333.",
      "....34444d44d4dddd",
      "......3444d44d....",
      ".......P344d4.....",
      ".........33.......",
    ],
  ],
  back: [
    [
      "44...............44",
      "d44.....444.....44d",
      ".d444..44444..444d.",
      ".3d444.AAAAA.444d3.",
      "..33d444aAa444d33..",
      "...33344444443333..",
      "......3444443......",
      "......3344433......",
      ".......33333.......",
      "......3333333......",
      "......ddddddd......",
    ],
    [
      "........444........",
      ".......44444.......",
      ".......AAAAA.......",
      "....4444aAa4444....",
      "..4444444444444444.",
      ".44d4443444344d444.",
      "44d333.33433.333d44",
      "4d33...33333...33d4",
      "......3333333......",
      "......ddddddd......",
    ],
  ],
};

/** The second frame of a walk: a mirror image, with the other legs in front. */
const otherStep = (rows: readonly string[]): readonly string[] =>
  rows.map((row) => [...row].reverse().join(""));
/**
 * The head points down, with the feelers in the last three rows. Legs are placed unevenly on the
 * two sides, so that mirroring the rows in `otherStep` gives a visibly different step.
 */
const ROACH_FRONT = [
  "....3443.....",
  "...344443....",
  "1..34d443..1.",
  ".1344d4431.1.",
  "..344d44311..",
  "..344d4443...",
  ".1344d44431..",
  "1.344d4443.1.",
  "...334433..1.",
  ".1.AAAAAA.1..",
  "..1AaAAaA1...",
  "....3kk3.....",
  "...A....A....",
  "..A......A...",
  ".A........A..",
];
/**
 * The reversed rows turn the insect around, with its feelers at the top. The copy is essential
 * because `reverse` works in place and would flip `ROACH_FRONT` as well.
 */
const ROACH_BACK = [...ROACH_FRONT].reverse();

/** A flat, shiny insect with a pale collar and feelers as long as its body. */
export const ROACH: SmallAnimal = {
  letters: { ...INKED, A: [ACCENT, 4], a: [ACCENT, 2], d: ["own-body", 2] },
  front: [ROACH_FRONT, otherStep(ROACH_FRONT)],
  side: [
    [
      "AA..................",
      "..AA....34444443....",
      "....A.A4455555444...",
      "...3AAAA444444444433",
      "AAA3kAAAddddddddd33.",
      "...33aaa333333333...",
      "....1..1...1..1.1...",
      "...1..1.....1..1.1..",
    ],
    [
      "AAA.................",
      "...AA...34444443....",
      "....A.A4455555444...",
      ".AA3AAAA444444444433",
      "A..3kAAAddddddddd33.",
      "...33aaa333333333...",
      ".....1.1..1..1..1...",
      ".....1..1.1.1....1..",
    ],
  ],
  back: [ROACH_BACK, otherStep(ROACH_BACK)],
};

/** A bot with a turning rotor and flashing lights at its sides and back. */
const bot = (...hull: readonly string[]): Drawings => [
  ["1111.1.1111", ...hull],
  ["..111111...", ...hull.map((row) => row.replaceAll("a", "A"))],
];

/** A flying lens, hardly larger than a nut, that points in the direction of flight. */
export const BOT: SmallAnimal = {
  letters: { ...INKED, W: [ACCENT, 5], A: [ACCENT, 3], a: [ACCENT, 2], d: ["own-body", 1] },
  front: bot(
    "....111....",
    "...44444...",
    "..4kkkkk4..",
    "544kAAAk445",
    "d34AWWAA43d",
    "d34AWWAA43d",
    ".33kAAAk33.",
    "..3kkkkk3..",
    "...22222...",
    "....d.d....",
  ),
  side: bot(
    "....111....",
    "...44444...",
    ".kk444444..",
    "kAAk455544.",
    "AWAk45d544a",
    "AWAk35d533a",
    "kAAk333333.",
    ".kk333333..",
    "...22222...",
    "....d.d....",
  ),
  back: bot(
    "....111....",
    "...44444...",
    "..4444444..",
    "54d44444d45",
    "d34ddddd43d",
    "d33daaad33d",
    ".33ddddd33.",
    "..3333333..",
    "...22222...",
    "....d.d....",
  ),
};

/**
 * Two states of the threads. Both have five rows and end in the same stem at the center, so the
 * seed below neither jumps nor comes loose between the frames.
 */
const PARASOLS = [
  ["A..A.A.A..A", ".A.AAAAA.A.", "..AAAAAAA..", "...a.A.a...", ".....a....."],
  ["...........", "A.A.AAA.A.A", ".AAAAAAAAA.", "..aa.A.aa..", ".....a....."],
] as const;
/**
 * Puts the same seed under both parasols, so the threads alone move. Five rows of threads and nine
 * of seed give 14 rows in each view.
 */
const spore = (...seed: readonly string[]): Drawings => [
  [...PARASOLS[0], ...seed],
  [...PARASOLS[1], ...seed],
];

/** A prickly seed with hollow, glowing eyes, under a parasol of threads. */
export const SPORE: SmallAnimal = {
  letters: { ...INKED, A: [ACCENT, 5], a: [ACCENT, 3] },
  front: spore(
    "....444....",
    "...44444...",
    ".2.34443.2.",
    "..3kk4kk3..",
    "..3Ak3kA3..",
    "2.3333333.2",
    "...2kkk2...",
    "....222....",
    ".....2.....",
  ),
  side: spore(
    "....444....",
    "...44444...",
    "...344443.2",
    "..kk44443..",
    "..Ak33333..",
    "..3333333.2",
    "...kk222...",
    "....222....",
    ".....2.....",
  ),
  back: spore(
    "....444....",
    "...44444...",
    ".2.44444.2.",
    "..3444443..",
    "..3444433..",
    "2.3333333.2",
    "...22222...",
    "....222....",
    ".....2.....",
  ),
};
