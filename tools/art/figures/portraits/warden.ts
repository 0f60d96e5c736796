import type { ImageBuffer } from "@halvane/shared/library/pictures/image-buffer";
import { Card, MATT } from "./card";
import { blob, type Place } from "./shapes";

const metal = (x: number, y: number) => {
  const depth = (x - 34) * 0.55 + (y - 26) * 0.35;
  return depth < 8 ? 5 : depth < 15 ? 4 : depth < 36 ? 3 : 2;
};

/** The boss has no face: a horned helmet with burning eyes. */
export function drawWardenPortrait(): ImageBuffer {
  const card = new Card();
  const antler = (points: readonly [Place, Place, Place], width: number) =>
    card.lock(points, width, "bone", { ...MATT, tag: "antler", dark: 0.6, root: 0.95, belly: 0.1 });
  card.shape(
    blob([
      [10, 134],
      [14, 104],
      [34, 88],
      [94, 88],
      [114, 104],
      [120, 134],
    ]),
    "clover",
    { tag: "back", shade: (x) => (x > 88 ? 1 : 2) },
  );
  antler(
    [
      [36, 36],
      [14, 34],
      [8, 6],
    ],
    6.5,
  );
  antler(
    [
      [22, 32],
      [24, 18],
      [30, 8],
    ],
    4.5,
  );
  antler(
    [
      [14, 26],
      [4, 24],
      [2, 16],
    ],
    3.6,
  );
  antler(
    [
      [92, 36],
      [114, 34],
      [121, 6],
    ],
    6.5,
  );
  antler(
    [
      [106, 32],
      [104, 18],
      [99, 8],
    ],
    4.5,
  );
  antler(
    [
      [114, 26],
      [124, 24],
      [126, 16],
    ],
    3.6,
  );
  for (const side of [1, -1] as const) {
    const pad: Place[] = [
      [64 + side * 20, 104],
      [64 + side * 34, 92],
      [64 + side * 52, 98],
      [64 + side * 60, 118],
      [64 + side * 54, 134],
      [64 + side * 22, 134],
    ];
    card.shape(blob(pad, [4, 5]), "obsidian", {
      tag: "body",
      shade: (x, y) => metal(x - (side > 0 ? 42 : -18), y - 66),
    });
    card.line(
      [
        [64 + side * 23, 122],
        [64 + side * 44, 126],
        [64 + side * 60, 118],
      ],
      "gold",
      3,
      3,
    );
    card.lock(
      [
        [64 + side * 40, 98],
        [64 + side * 50, 88],
        [64 + side * 58, 74],
      ],
      5,
      "bone",
      { ...MATT, root: 0.95, belly: 0.1 },
    );
  }
  card.shape(
    blob([
      [42, 134],
      [44, 104],
      [84, 104],
      [88, 134],
    ]),
    "obsidian",
    { tag: "body", shade: (x) => (x > 74 ? 2 : 3) },
  );
  card.line(
    [
      [50, 108],
      [64, 126],
      [78, 108],
    ],
    "wisp",
    3,
    3,
  );
  const helm: Place[] = [
    [34, 42],
    [40, 20],
    [64, 12],
    [88, 20],
    [94, 42],
    [92, 66],
    [82, 84],
    [64, 104],
    [46, 84],
    [36, 66],
  ];
  card.shape(blob(helm, [7]), "obsidian", { tag: "helm", shade: metal });
  for (const side of [1, -1] as const) {
    const socket: Place[] = [
      [64 + side * 4, 62],
      [64 + side * 25, 49],
      [64 + side * 26, 57],
      [64 + side * 18, 66],
      [64 + side * 6, 68],
    ];
    card.shape(blob(socket, [0, 1]), "ink", { tag: "slit", shade: () => 1 });
    const fire: Place[] = [
      [64 + side * 7, 62.5],
      [64 + side * 22, 54],
      [64 + side * 20, 60],
      [64 + side * 9, 65.5],
    ];
    card.shape(blob(fire, [0, 1]), "flame", { tag: "eye", line: 1, shade: (_x, y) => (y < 61 ? 5 : 3) });
    for (const row of [76, 82, 88]) {
      card.line(
        [
          [64 + side * 5, row],
          [64 + side * (18 - (row - 76) * 0.6), row - 4],
        ],
        "ink",
        1,
        2,
      );
    }
  }
  card.shape(
    blob(
      [
        [61, 14],
        [67, 14],
        [68, 60],
        [65, 100],
        [63, 100],
        [60, 60],
      ],
      [0, 1],
    ),
    "gold",
    { tag: "trim", shade: (x) => (x < 63 ? 5 : 3) },
  );
  for (let point = -2; point <= 2; point++) {
    const x = 64 + point * 10;
    const base = 25 + Math.abs(point) * 3;
    const tip = 4 + Math.abs(point) * 5;
    card.shape(
      blob(
        [
          [x - 5, base],
          [x + point, tip],
          [x + 5, base],
          [x, base + 4],
        ],
        [0, 1, 2],
      ),
      "gold",
      { tag: "trim", shade: (px) => (px < x ? 4 : 2) },
    );
  }
  return card.image();
}
