/*
 * Lays garments and headwear on a portrait card as filled shapes, most of them with lines on top.
 * Later calls replace the pixels of earlier ones, so the order of calls within a function is the
 * stacking order. Paired parts are described once, with `side` as 1 or -1 mirroring their points
 * around x = 64. A shape gets a one-pixel rim in tone 1 unless `line` is null.
 */
import type { RampName } from "../../drawing/palette";
import type { Card } from "./card";
import type { Brush } from "./portrait";
import { blob, oval, type Place, type Shape } from "./shapes";

export function scarf(card: Card, ramp: RampName): void {
  const tail: Place[] = [
    [84, 96],
    [100, 97],
    [112, 92],
    [123, 97],
    [119, 103],
    [122, 110],
    [108, 109],
    [96, 112],
    [82, 106],
  ];
  card.shape(blob(tail, [5]), ramp, {
    tag: "scarf",
    shade: (x, y) => (y > 104 - Math.sin(x / 7) * 2 ? 2 : y < 98 ? 4 : 3),
  });
  // The roll follows the tail so that it covers the tail's upper end, and the knot seems to hold
  // it.
  const roll: Place[] = [
    [38, 92],
    [46, 88],
    [60, 93],
    [76, 90],
    [88, 87],
    [95, 95],
    [92, 106],
    [76, 113],
    [58, 113],
    [42, 107],
    [35, 99],
  ];
  card.shape(blob(roll), ramp, {
    tag: "scarf",
    shade: (x, y) => {
      // Depth is measured from a wavy line, and both limits below move up toward the right. At x =
      // 38 the middle level spans depths 4 to 15, at x = 80 only about -1 to 5.8.
      const depth = y - 93 - Math.sin((x - 38) / 18) * 5;
      return depth > 15 - Math.max(0, x - 52) * 0.33 ? 2 : depth < 4 - Math.max(0, x - 44) * 0.14 ? 4 : 3;
    },
  });
  card
    .line(
      [
        [40, 97],
        [52, 102],
        [68, 103],
        [84, 98],
      ],
      ramp,
      1,
    )
    .line(
      [
        [46, 107],
        [60, 109],
        [72, 107],
      ],
      ramp,
      1,
    );
}

/** A bare neckline with an edge of its own. */
export function neckline(card: Card, skin: RampName, edge: RampName, top: RampName): void {
  // The lower limit is a parabola: the skin reaches down to y = 117 at x = 64, but only to about
  // 105 near the sides. Without a rim it joins the neck smoothly.
  card.shape((x, y) => y > 101 && y < 117 - ((x - 64) / 19) ** 2 * 12 && Math.abs(x - 64) < 19, skin, {
    tag: "neck",
    line: null,
    shade: (x) => (x > 75 ? 2 : 3),
  });
  card
    .line(
      [
        [56, 106],
        [60, 107],
      ],
      skin,
      2,
    )
    .line(
      [
        [68, 107],
        [73, 106],
      ],
      skin,
      2,
    );
  const curve: Place[] = [
    [44, 104],
    [50, 111],
    [57, 116],
    [64, 117],
    [71, 116],
    [78, 111],
    [84, 104],
  ];
  // The edge is 3 pixels thick and grows downward from the curve, covering y to y + 2. The second
  // line therefore starts at y + 3, directly beneath it.
  card.line(curve, edge, 4, 3).line(
    curve.map(([x, y]): Place => [x, y + 3]),
    top,
    1,
  );
}

/** An open collar over a shirt. */
export function collar(card: Card, ramp: RampName, trim: RampName): void {
  const flap = (side: 1 | -1): Place[] => [
    [64 + side * 8, 98],
    [64 + side * 24, 97],
    [64 + side * 30, 106],
    [64 + side * 14, 118],
    [64 + side * 3, 112],
  ];
  for (const side of [1, -1] as const) {
    card.shape(blob(flap(side), [1, 3]), ramp, { tag: "scarf", shade: (x) => (x > 80 ? 2 : x < 50 ? 4 : 3) });
  }
  // Ends at y = 127, the last row of the card.
  card.line(
    [
      [64, 112],
      [64, 127],
    ],
    trim,
    3,
    1,
  );
}

/** A band that follows the crown of the head. */
export const hairBand: Shape = (x, y) =>
  Math.hypot((x - 65) / 35, (y - 48) / 36) < 1.04 && Math.hypot((x - 65) / 33, (y - 50) / 30) > 1 && y < 42;
/**
 * The two limits lean in opposite directions, so the middle level widens downward. At y = 10, x =
 * 60 gives 4, x = 70 gives 3 and x = 80 gives 2.
 */
export const bandShade = (x: number, y: number) => (x + y * 0.5 < 66 ? 4 : x - y * 0.5 > 74 ? 2 : 3);

export function cape(card: Card, ramp: RampName, clasp: RampName): void {
  for (const side of [1, -1] as const) {
    // The points at y = 134 lie below the card. Pixels past the edge do not count as outside, so
    // the cloth runs off the picture without a rim along the bottom.
    const cloth: Place[] = [
      [64 + side * 12, 100],
      [64 + side * 32, 100],
      [64 + side * 48, 112],
      [64 + side * 53, 134],
      [64 + side * 30, 134],
      [64 + side * 22, 114],
    ];
    card.shape(blob(cloth, [0, 3, 4]), ramp, { tag: "scarf", shade: (x) => (x > 96 ? 2 : x < 34 ? 4 : 3) });
  }
  // Drawn after both halves, because it overlaps the inner edge of the left one.
  card.shape(oval(50, 107, 4, 4), clasp, { tag: "scarf", shade: (x, y) => (x + y < 155 ? 5 : 3) });
}

export function plates(card: Card, ramp: RampName, trim: RampName): void {
  for (const side of [1, -1] as const) {
    const pad: Place[] = [
      [64 + side * 24, 106],
      [64 + side * 36, 100],
      [64 + side * 50, 106],
      [64 + side * 56, 122],
      [64 + side * 46, 130],
      [64 + side * 28, 124],
    ];
    const shade = (x: number, y: number) => {
      // Only the center moves with `side`; the slope in x keeps its sign, so the pads are not
      // mirror images here. On the right pad (98, 104) has depth 0 and gives 5, while (98, 112)
      // has depth 8 and gives 3.
      const depth = (x - 64 - side * 34) * 0.5 + (y - 104);
      return depth < 2 ? 5 : depth < 7 ? 4 : depth < 15 ? 3 : 2;
    };
    card.shape(blob(pad), ramp, { tag: "scarf", shade });
    card.line(
      [
        [64 + side * 29, 124],
        [64 + side * 45, 129],
        [64 + side * 55, 122],
      ],
      trim,
      3,
      2,
    );
  }
  card.shape(
    blob([
      [46, 97],
      [64, 103],
      [82, 97],
      [86, 106],
      [64, 114],
      [42, 106],
    ]),
    ramp,
    { tag: "scarf", shade: (x) => (x < 56 ? 5 : x < 74 ? 3 : 2) },
  );
}

/** A hat with a wide brim; the crown stands on it, round or pointed. */
export function hat({ card }: Brush, ramp: RampName, band: RampName, crown: readonly Place[]): void {
  card.shape(blob(crown, [0]), ramp, {
    tag: "hat",
    shade: (x, y) => (x > 78 + (y - 20) * 0.2 ? 2 : x < 50 + (30 - y) * 0.4 && y > 8 ? 4 : 3),
  });
  // Both edges bend the same way: the band spans y 25 to 33 at x = 65 and about 22 to 31 near x =
  // 95.
  card.shape(
    (x, y) => x > 36 && x < 95 && y > 25 + ((x - 65) / 30) ** 2 * -3 && y < 33 + ((x - 65) / 30) ** 2 * -2,
    band,
    {
      tag: "hat",
      shade: (x) => (x < 52 ? 5 : x > 80 ? 2 : 3),
    },
  );
  // The brim comes last to cover the lower edges of crown and band.
  card.shape(
    blob([
      [6, 40],
      [24, 33],
      [64, 31],
      [104, 32],
      [122, 38],
      [108, 44],
      [66, 40],
      [22, 46],
    ]),
    ramp,
    {
      tag: "hat",
      shade: (x, y) => (y > 40 || x > 104 ? 2 : x < 60 && y < 37 ? 4 : 3),
    },
  );
}
