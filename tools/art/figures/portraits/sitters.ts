/*
 * Describes the characters, each as a set of colors and features plus functions that draw its
 * layers. `behind`, `front` and `over` work with hair or headgear and mostly take the whole brush,
 * while `clothes` and `collar` need only the card. Hairstyles and garments are shared, so a change
 * to one of them shows on several characters. Inside each function later calls lie over earlier
 * ones, and the extras are placed to fit the shared piece drawn before them.
 */
import { bandShade, cape, collar, hairBand, hat, neckline, plates, scarf } from "./attire";
import { beard } from "./beard";
import { MATT } from "./card";
import * as loose from "./loose-hair";
import { drawShoulders, type Sitter } from "./portrait";
import { blob, oval } from "./shapes";
import * as tied from "./tied-hair";

export const SITTERS: Readonly<Record<string, Sitter>> = {
  tobble: {
    hair: "chestnut",
    eyes: "teal",
    behind: loose.tousledBehind,
    clothes(card) {
      drawShoulders(card, "cream", "teal");
      // All three points are corners, so the panel is a triangle with straight sides.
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
      // The two trims run inwards from x 53 and 77 to x 63 and 67, on both sides of the panel's
      // lower point at x 65. The right one is a tone darker.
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
    front: loose.tousledFront,
  },
  lyra: {
    hair: "copper",
    eyes: "clover",
    hasLashes: true,
    // Adds a tail to the tied hair. The wide lock swings out to x 122, and the narrower one is
    // laid over its inner side with its own darkness so the two stay distinct.
    behind(brush) {
      tied.tiedBehind(brush);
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
      cape(card, "clover", "gold");
    },
    // The two extra locks start near the parting of the tied hair and fall to y 55 and 50. They
    // have to follow `tiedFront`, whose cap would hide their roots.
    front(brush) {
      tied.tiedFront(brush);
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
    behind: tied.tiedBehind,
    clothes: (card) => drawShoulders(card, "steel", "navy", -2),
    collar(card) {
      plates(card, "steel", "gold");
      // Follows the plates so that the gold seam stays visible on them.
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
    front: tied.sweptFront,
  },
  nadia: {
    skin: "umber",
    hair: "obsidian",
    brows: "ink",
    eyes: "teal",
    hasLashes: true,
    behind: loose.longBehind,
    clothes: (card) => drawShoulders(card, "plum", "plum", 4),
    // The first color repeats the sitter's own skin, so the two have to change together.
    collar: (card) => neckline(card, "umber", "gold", "plum"),
    front: loose.longFront,
    // The same eight points as the pointed crown in headwear.ts. The peak leans to the right, from
    // 72,0 to 96,2, and folds back to 86,10.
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
    behind: tied.tiedBehind,
    clothes(card) {
      drawShoulders(card, "cream", "cream");
      for (const side of [1, -1]) {
        // A band twelve pixels wide on each side of x 64 that drifts outwards on the way down. Its
        // middle is 13 pixels from the center at y 99 and 16 at y 124, so the right band moves
        // from x 77 to 80.
        card.shape((x, y) => y > 99 && Math.abs(x - 64 - side * (13 + (y - 99) * 0.12)) < 6, "teal", {
          tag: "body",
          shade: (x) => (x > 72 ? 2 : 3),
        });
      }
    },
    front: tied.sweptFront,
    // Long enough for the beard's two extra side locks; the longest lock ends at y 110.
    over: (brush) => beard(brush, 16),
  },
  rosa: {
    skin: "tan",
    hair: "raven",
    eyes: "clover",
    hasLashes: true,
    eyeSize: 0.94,
    jaw: 0.6,
    behind(brush) {
      tied.tiedBehind(brush);
      // A bun from about y -1 to 23. Its lower part overlaps the tied hair, so it needs no neck of
      // its own.
      brush.card.shape(oval(76, 11, 17, 12), "raven", {
        tag: "back",
        // The bright part is tested first: 66,8 adds up to 74 and gets 4, 78,10 gets 3, and 86,10
        // gets 2.
        shade: (x, y) => (x + y < 78 ? 4 : x > 84 ? 2 : 3),
      });
    },
    clothes(card) {
      drawShoulders(card, "cream", "cream");
      // Only the two upper points are corners, so the apron has a straight top edge and a rounded
      // lower end.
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
      // The straps start at the apron's top edge, at y 114, and rise to y 99. They share its color
      // so that they join without a seam.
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
    // The order makes the band look worn: it lies over the tied hair, and one loose lock falls
    // over the band.
    front(brush) {
      tied.tiedFront(brush);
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
    eyes: "clover",
    eyeSize: 0.84,
    jaw: 3.4,
    behind: tied.tiedBehind,
    clothes: (card) => drawShoulders(card, "gold", "plum", -3),
    collar: (card) => collar(card, "cream", "gold"),
    front: tied.tiedFront,
    // The beard is too short for side locks at length 4. The feather follows the hat because its
    // root at 88,32 lies on it.
    over(brush) {
      beard(brush, 4);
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
    behind: loose.longBehind,
    clothes: (card) => drawShoulders(card, "cream", "cream", 8),
    collar: (card) => neckline(card, "skin", "clover", "cream"),
    front: loose.longFront,
    // Uses the same numbers as `wreath` in headwear.ts, so the two match only if they are changed
    // together. The first piece lies near 33,38 and the last near 97,38, level with each other on
    // both sides of the head.
    over({ card }) {
      for (let step = 0; step < 11; step++) {
        const angle = Math.PI * (1.07 + step * 0.086);
        const x = 65 + Math.cos(angle) * 33;
        const y = 44 + Math.sin(angle) * 26;
        const isBlossom = step % 3 === 1;
        const size = isBlossom ? 5 : 4.6;
        card.shape(
          oval(x, y, size, isBlossom ? size : 3.2, isBlossom ? 0 : angle),
          isBlossom ? "rose" : "clover",
          {
            tag: "hat",
            // `x` and `y` are the middle of this one piece, so each blossom gets its own bright
            // center and each piece its own light from the upper left.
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
      tied.tiedBehind(brush);
      brush.card.shape(oval(72, 9, 16, 11), "silver", {
        tag: "back",
        shade: (x, y) => (x + y < 74 ? 4 : x > 80 ? 2 : 3),
      });
      // The pin passes through the middle of the bun at 72,9. It is 48 pixels wide against the
      // bun's 32, so both ends stick out, and it is drawn last to lie in front.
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
      // Two wide gold borders that close in from x 50 and 78 to x 62 and 66, like the edges of a
      // robe folded shut.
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
    front: tied.tiedFront,
  },
};
