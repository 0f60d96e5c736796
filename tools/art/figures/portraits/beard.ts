/*
 * Draws a beard as one filled mass, then strands over it, then the moustache and finally the
 * mouth. `length` moves the chin and the strand tips down together, so the strands keep their
 * place relative to the mass. This order matters because the mass would otherwise hide the
 * details.
 */
import { MATT } from "./card";
import type { Brush } from "./portrait";
import { blob } from "./shapes";

/** A full beard from ear to ear, with a moustache. */
export function beard({ front, card, hair }: Brush, length: number): void {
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
    shade: (x, y) => (x + y * 0.3 > 104 ? 2 : x < 52 && y < 88 ? 4 : 3),
  });
  // With a length of 20 the mass has its lowest point at 110, and the three middle strands end at
  // 110, 112 and 114.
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
  // Only longer beards get these outer strands, which end higher than the middle ones.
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
