import type { RampName } from "../../drawing/palette";
import type { Card } from "./card";

/**
 * Mouths as rows of characters: 0 is the line between the lips, 1 and 2 are folds and shadows, W teeth, T the dark
 * inside, R the tongue. U, L and H are the upper lip, lower lip and shine, which are only drawn on painted lips.
 */
export const MOUTHS = {
  calm: ["......UUU.UU......", "....000000000.....", "......LHHLLL......", ".......2222......."],
  smile: [
    "...1..........1...",
    "...00.UUU.UU.00...",
    ".....00000000.....",
    "......LHHLLL......",
    ".......2222.......",
  ],
  smirk: [
    ".............01...",
    "......UUUUUU00....",
    "....00000000......",
    "......LHHLL.......",
    ".......222........",
  ],
  grin: [
    "..1............1..",
    "..00UUUUU.UUUU00..",
    "...0WWWWWWWWWW0...",
    "....0WWWWWWWW0....",
    ".....00000000.....",
    "......LHHLLL......",
    ".......2222.......",
  ],
  laugh: [
    "..10..........01..",
    "...000000000000...",
    "...0WWWWWWWWWW0...",
    "...00WWWWWWWW00...",
    "....0TTTTTTTT0....",
    "....00TRRRRT00....",
    "......000000......",
    ".......2222.......",
  ],
  firm: ["....1.........1...", "....00000000000...", "..............1...", "......2222222....."],
  frown: [
    "......UUUUUU......",
    ".....0000000......",
    "....0.......00....",
    "....1.LHHLL..1....",
    "......22222.......",
  ],
  worried: [
    "......0000........",
    ".....0TTTT00......",
    ".....0TTTTT0......",
    "......00000.......",
    ".......222........",
  ],
  thin: ["..1...........1...", "...0000000000001..", "..............1...", ".......2222......."],
} as const satisfies Record<string, readonly string[]>;

export type MouthName = keyof typeof MOUTHS;

/** Draws a mouth. `lips` is the color of painted lips. */
export function drawMouth(card: Card, name: MouthName, top: number, skin: RampName, lips?: RampName): void {
  card.stamp(47, top, MOUTHS[name], {
    "0": lips ? [lips, 0] : [skin, 0],
    "1": [skin, 1],
    "2": [skin, 2],
    W: ["cream", 5],
    T: ["scarlet", 0],
    R: ["scarlet", 2],
    U: lips && [lips, 2],
    L: lips && [lips, 3],
    H: lips && [lips, 4],
  });
}
