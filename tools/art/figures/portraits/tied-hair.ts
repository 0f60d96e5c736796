/*
 * Builds hair that is combed away from the face out of filled shapes and single locks. The tied
 * style has two functions, one for the shape tagged `back` and one for the shape tagged `hair`
 * with four locks over the forehead, while the swept style uses locks and a call to `crown`. Each
 * function draws straight onto the brush it is given and returns nothing, so the order of the
 * calls is the drawing order.
 */
import { MATT } from "./card";
import { crown } from "./hair-crown";
import type { Brush } from "./portrait";
import { blob } from "./shapes";

/** Combed back and tied: little hair beside the face. */
export function tiedBehind({ card, hair }: Brush): void {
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
      // The right edge is tested first, so it stays dark at any height: (90, 20) gives 2, (50, 20)
      // gives 4 and (70, 20) gives 3.
      shade: (x, y) => (x > 86 ? 2 : y < 24 && x < 66 && x > 42 ? 4 : 3),
    },
  );
  // `dark` comes after the spread of MATT, so 0.6 wins over any value MATT has for it.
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
  // The brush stays whole because `crown` needs all of it.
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
  // Keep this call between the first three locks and the other six, which start nearer the
  // forehead.
  crown(brush, 13);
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
