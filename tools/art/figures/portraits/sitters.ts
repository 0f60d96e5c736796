import type { RampName } from "../../drawing/palette";
import { type Card, MATT } from "./card";
import * as hair from "./hairstyles";
import { type Brush, drawShoulders, type Sitter } from "./portrait";
import { blob, oval, type Place, type Shape } from "./shapes";

function scarf(card: Card, ramp: RampName): void {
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
function neckline(card: Card, skin: RampName, edge: RampName, top: RampName): void {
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
  card.line(curve, edge, 4, 3).line(
    curve.map(([x, y]): Place => [x, y + 3]),
    top,
    1,
  );
}

/** An open collar over a shirt. */
function collar(card: Card, ramp: RampName, trim: RampName): void {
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
const hairBand: Shape = (x, y) =>
  Math.hypot((x - 65) / 35, (y - 48) / 36) < 1.04 && Math.hypot((x - 65) / 33, (y - 50) / 30) > 1 && y < 42;
const bandShade = (x: number, y: number) => (x + y * 0.5 < 66 ? 4 : x - y * 0.5 > 74 ? 2 : 3);

function cape(card: Card, ramp: RampName, clasp: RampName): void {
  for (const side of [1, -1] as const) {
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
  card.shape(oval(50, 107, 4, 4), clasp, { tag: "scarf", shade: (x, y) => (x + y < 155 ? 5 : 3) });
}

function plates(card: Card, ramp: RampName, trim: RampName): void {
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
function hat({ card }: Brush, ramp: RampName, band: RampName, crown: readonly Place[]): void {
  card.shape(blob(crown, [0]), ramp, {
    tag: "hat",
    shade: (x, y) => (x > 78 + (y - 20) * 0.2 ? 2 : x < 50 + (30 - y) * 0.4 && y > 8 ? 4 : 3),
  });
  card.shape(
    (x, y) => x > 36 && x < 95 && y > 25 + ((x - 65) / 30) ** 2 * -3 && y < 33 + ((x - 65) / 30) ** 2 * -2,
    band,
    {
      tag: "hat",
      shade: (x) => (x < 52 ? 5 : x > 80 ? 2 : 3),
    },
  );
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

export const SITTERS: Readonly<Record<string, Sitter>> = {
  tobble: {
    hair: "chestnut",
    eyes: "teal",
    behind: hair.tousledBehind,
    clothes(card) {
      drawShoulders(card, "cream", "teal");
      card.shape(
        blob(
          [
            [54, 98],
            [65, 130],
            [76, 98],
          ],
          [0, 1, 2],
        ),
        "cream",
        { tag: "body" },
      );
      card
        .line(
          [
            [53, 104],
            [63, 130],
          ],
          "gold",
          3,
          2,
        )
        .line(
          [
            [77, 104],
            [67, 130],
          ],
          "gold",
          2,
          2,
        );
    },
    collar: (card) => scarf(card, "scarlet"),
    front: hair.tousledFront,
  },
  lyra: {
    hair: "copper",
    eyes: "leaf",
    hasLashes: true,
    behind(brush) {
      hair.tiedBehind(brush);
      brush.back(
        [
          [84, 26],
          [122, 28],
          [112, 92],
        ],
        13,
        { dark: 0.7 },
      );
      brush.back(
        [
          [88, 34],
          [112, 44],
          [104, 84],
        ],
        8,
        { dark: 0.6 },
      );
    },
    clothes: (card) => drawShoulders(card, "cream", "rose", 4),
    collar(card) {
      neckline(card, "skin", "cream", "rose");
      cape(card, "leaf", "gold");
    },
    front(brush) {
      hair.tiedFront(brush);
      brush.front(
        [
          [68, 12],
          [50, 24],
          [54, 55],
        ],
        9,
      );
      brush.front(
        [
          [70, 12],
          [66, 28],
          [70, 50],
        ],
        7.5,
      );
    },
  },
  mateo: {
    skin: "tan",
    hair: "raven",
    eyes: "leather",
    eyeSize: 0.86,
    jaw: 1.6,
    behind: hair.tiedBehind,
    clothes: (card) => drawShoulders(card, "steel", "navy", -2),
    collar(card) {
      plates(card, "steel", "gold");
      card.line(
        [
          [64, 114],
          [64, 127],
        ],
        "gold",
        3,
        2,
      );
    },
    front: hair.sweptFront,
  },
  nadia: {
    skin: "umber",
    hair: "obsidian",
    brows: "ink",
    eyes: "teal",
    hasLashes: true,
    behind: hair.longBehind,
    clothes: (card) => drawShoulders(card, "plum", "plum", 4),
    collar: (card) => neckline(card, "umber", "gold", "plum"),
    front: hair.longFront,
    over: (brush) =>
      hat(brush, "plum", "gold", [
        [36, 34],
        [44, 18],
        [58, 8],
        [72, 0],
        [96, 2],
        [86, 10],
        [90, 20],
        [95, 34],
      ]),
  },
  orin: {
    hair: "silver",
    eyes: "navy",
    eyeSize: 0.74,
    jaw: 1,
    isOld: true,
    behind: hair.tiedBehind,
    clothes(card) {
      drawShoulders(card, "cream", "cream");
      for (const side of [1, -1]) {
        card.shape((x, y) => y > 99 && Math.abs(x - 64 - side * (13 + (y - 99) * 0.12)) < 6, "teal", {
          tag: "body",
          shade: (x) => (x > 72 ? 2 : 3),
        });
      }
    },
    front: hair.sweptFront,
    over: (brush) => hair.beard(brush, 16),
  },
  rosa: {
    skin: "tan",
    hair: "raven",
    eyes: "leaf",
    hasLashes: true,
    eyeSize: 0.94,
    jaw: 0.6,
    behind(brush) {
      hair.tiedBehind(brush);
      brush.card.shape(oval(76, 11, 17, 12), "raven", {
        tag: "back",
        shade: (x, y) => (x + y < 78 ? 4 : x > 84 ? 2 : 3),
      });
    },
    clothes(card) {
      drawShoulders(card, "cream", "cream");
      card.shape(
        blob(
          [
            [40, 134],
            [44, 114],
            [84, 114],
            [90, 134],
          ],
          [1, 2],
        ),
        "rust",
        { tag: "body", shade: (x) => (x > 78 ? 2 : 3) },
      );
      card
        .line(
          [
            [44, 114],
            [46, 99],
          ],
          "rust",
          2,
          3,
        )
        .line(
          [
            [83, 114],
            [82, 99],
          ],
          "rust",
          2,
          3,
        );
    },
    collar: (card) => collar(card, "cream", "cream"),
    front(brush) {
      hair.tiedFront(brush);
      brush.card.shape(hairBand, "scarlet", { tag: "band", shade: bandShade });
      brush.front(
        [
          [70, 22],
          [54, 30],
          [52, 52],
        ],
        7,
      );
    },
  },
  merchant: {
    skin: "tan",
    hair: "chestnut",
    eyes: "leaf",
    eyeSize: 0.84,
    jaw: 3.4,
    behind: hair.tiedBehind,
    clothes: (card) => drawShoulders(card, "gold", "plum", -3),
    collar: (card) => collar(card, "cream", "gold"),
    front: hair.tiedFront,
    over(brush) {
      hair.beard(brush, 4);
      hat(brush, "plum", "gold", [
        [36, 34],
        [38, 16],
        [52, 8],
        [78, 8],
        [92, 16],
        [95, 34],
      ]);
      brush.card.lock(
        [
          [88, 32],
          [104, 18],
          [112, 2],
        ],
        6,
        "scarlet",
        { ...MATT, tag: "hat" },
      );
    },
  },
  healer: {
    hair: "chestnut",
    eyes: "teal",
    hasLashes: true,
    behind: hair.longBehind,
    clothes: (card) => drawShoulders(card, "cream", "cream", 8),
    collar: (card) => neckline(card, "skin", "leaf", "cream"),
    front: hair.longFront,
    over({ card }) {
      for (let step = 0; step < 11; step++) {
        const angle = Math.PI * (1.07 + step * 0.086);
        const x = 65 + Math.cos(angle) * 33;
        const y = 44 + Math.sin(angle) * 26;
        const isBlossom = step % 3 === 1;
        const size = isBlossom ? 5 : 4.6;
        card.shape(
          oval(x, y, size, isBlossom ? size : 3.2, isBlossom ? 0 : angle),
          isBlossom ? "rose" : "leaf",
          {
            tag: "hat",
            shade: (px, py) =>
              Math.hypot(px - x, py - y) < 1.6 && isBlossom ? 5 : px + py < x + y - 1 ? 4 : 3,
          },
        );
      }
    },
  },
  elder: {
    skin: "tan",
    hair: "silver",
    eyes: "leather",
    eyeSize: 0.7,
    isOld: true,
    behind(brush) {
      hair.tiedBehind(brush);
      brush.card.shape(oval(72, 9, 16, 11), "silver", {
        tag: "back",
        shade: (x, y) => (x + y < 74 ? 4 : x > 80 ? 2 : 3),
      });
      brush.card.line(
        [
          [48, 15],
          [96, 3],
        ],
        "gold",
        3,
        2,
      );
    },
    clothes(card) {
      drawShoulders(card, "navy", "navy", 4);
      card
        .line(
          [
            [50, 101],
            [62, 132],
          ],
          "gold",
          3,
          4,
        )
        .line(
          [
            [78, 101],
            [66, 132],
          ],
          "gold",
          2,
          4,
        );
    },
    front: hair.tiedFront,
  },
};
