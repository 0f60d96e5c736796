/*
 * Draws pieces of clothing and armor as small pictures, one function per garment, each returning a
 * finished Surface. Many garments start from a shared cut of body and sleeves, others from
 * polygons of their own, and then receive a neck, an outline and details. Shade comes from
 * functions of the pixel position, and most patterns subtract from one common left-to-right light.
 * Helpers draw into the icon they are given, so the order of calls decides what covers what:
 * details added after the outline step get no edge from it. Each garment begins with a fresh icon,
 * so calls share no state.
 */
import type { Paint } from "../drawing/paints";
import { corners } from "../terrain/corners";
import type { Surface } from "../terrain/surface";
import { glint, newIcon, orb } from "./brushes";

/** Clothing for the body, laid out flat. */

type Fold = (x: number, y: number) => number;
/**
 * Light comes from the left: the level falls from 5 to 2 in four steps and ignores y, so x = 10
 * gives 5 and x = 22 gives 2. Patterns that subtract 2 from it therefore reach 0 on the right
 * side.
 */
const lit: Fold = (x) => (x < 11 ? 5 : x < 17 ? 4 : x < 22 ? 3 : 2);

/**
 * Measurements in icon pixels for one garment; only the hem is required, since the cutting
 * function supplies defaults for the rest.
 */
interface Cut {
  /** The row of the lower edge. */
  readonly hem: number;
  /**
   * Long sleeves end at row 24 and short ones at row 14; "none" skips both sleeve polygons.
   */
  readonly sleeves?: "long" | "short" | "none";
  /**
   * Extra pixels on each side of the hem. With 1, the lower edge runs from x = 7 to 25 instead of
   * 8 to 24.
   */
  readonly flare?: number;
  /**
   * Receives icon coordinates, not positions within the garment, so a pattern runs on from the
   * left sleeve into the body without a break.
   */
  readonly fold?: Fold;
}

/** The basic shape of a garment, without an outline. */
function cutOut(cloth: Paint, { hem, sleeves = "long", flare = 0, fold = lit }: Cut): Surface {
  const icon = newIcon();
  const reach = sleeves === "long" ? 23 : 13;
  if (sleeves !== "none") {
    icon.poly(
      [
        [9, 4],
        [2, reach - 1],
        [6, reach + 1],
        [11, 12],
      ],
      cloth,
      fold,
    );
    // Mirrors the left sleeve about x = 16. The cap at 2 keeps this arm in shadow whatever pattern
    // is used; darker values from the fold still pass through, so seams remain visible.
    icon.poly(
      [
        [23, 4],
        [30, reach - 1],
        [26, reach + 1],
        [21, 12],
      ],
      cloth,
      (x, y) => Math.min(2, fold(x, y)),
    );
    // The sleeves get their edge before the body is laid over them. Together with the body's own
    // outline, this keeps a line between arm and torso where both have the same paint.
    icon.outline();
  }
  const body = newIcon().poly(
    [
      [9, 3],
      [23, 3],
      [24, 12],
      [24 + flare, hem],
      [8 - flare, hem],
      [8, 12],
    ],
    cloth,
    fold,
  );
  return icon.blit(body.outline(), 0, 0);
}

/** The dark opening at the neck, limited to the garment. */
function opening(icon: Surface, cx: number, cy: number, rx: number, ry: number): Surface {
  // Only rows 0 to 11 are scanned, so an ellipse reaching lower would be cut off flat. The lowest
  // one used here ends at row 7.
  for (let y = 0; y < 12; y++) {
    for (let x = 0; x < 32; x++) {
      // Adding 0.5 measures from the middle of the pixel, and a scaled distance below 1 lies
      // inside the ellipse. The solid test keeps the dark paint off the empty area above the
      // shoulders.
      if (icon.solid(x, y) && Math.hypot((x + 0.5 - cx) / rx, (y + 0.5 - cy) / ry) < 1)
        icon.put(x, y, "night", 1);
    }
  }
  return icon;
}

/**
 * A triangular patch whose tip lies at row 3 + depth: row 8 by default, row 12 for a depth of 9.
 * Front seams and zips start at that row, so change both together. Unlike the dark opening it
 * isn't limited to the cloth and starts one row above the body, which is why callers draw the
 * outline afterwards.
 */
const neckline = (icon: Surface, paint: Paint, depth = 5) =>
  icon.poly(
    [
      [12, 2],
      [20, 2],
      [16, 3 + depth],
    ],
    paint,
    (x) => (x < 16 ? 2 : 1),
  );

/**
 * A sleeveless leather garment, laced over a light V at the chest and belted near the hem.
 */
export function jerkin(leather: Paint): Surface {
  const icon = neckline(cutOut(leather, { hem: 28, sleeves: "none", flare: 1 }), "cream", 8).outline();
  // Each pass makes one crossed lace, five pixels wide and three high; the second, darker stroke
  // lies on top at the crossing.
  for (const y of [13, 17, 21]) icon.line(14, y, 18, y + 2, "cream", 5).line(18, y, 14, y + 2, "cream", 4);
  icon.rect(8, 24, 17, 2, "oak", (i) => (i < 6 ? 3 : 1));
  return icon.line(9, 9, 8, 23, leather, 2).line(23, 9, 24, 23, leather, 1);
}

/** A shirt of metal rings, drawn row by row. */
export function chainMail(metal: Paint): Surface {
  // On even rows, two of every four pixels drop by 2, and the shift by y >> 1 staggers them. Row 0
  // darkens x = 0 and 1, row 2 darkens x = 2 and 3; odd rows keep the plain light, which separates
  // the rings.
  const rings: Fold = (x, y) => lit(x, y) - ((x + (y >> 1) * 2) % 4 < 2 && y % 2 === 0 ? 2 : 0);
  const icon = cutOut(metal, { hem: 28, sleeves: "short", flare: 1, fold: rings });
  return neckline(icon, "leather")
    .outline()
    .rect(7, 20, 18, 3, "leather", (i, j) => (j === 2 ? 1 : i < 6 ? 5 : 3))
    .rect(15, 20, 3, 3, "gold", 5);
}

/** Plates over a shoulder, one above the other. */
function pauldrons(icon: Surface, metal: Paint, trim: Paint): Surface {
  // Builds one shoulder around the center line x = 16, where side is -1 for the left and 1 for the
  // right. The left is one level brighter and the right one darker: the top plate starts at 4 + 1
  // + 1 = 6 on the left and 4 + 1 - 1 = 4 on the right.
  const half = (side: 1 | -1) => {
    const x = (value: number) => 16 + side * value;
    const light = side < 0 ? 1 : -1;
    const plate = newIcon();
    // The plates run from the lowest to the highest, so each upper plate with its outline overlaps
    // the one beneath. Reversing the list would turn the overlap upside down.
    for (const [top, out, level] of [
      [11, 12, 2],
      [8, 13.5, 3],
      [4, 14, 4],
    ] as const) {
      plate.blit(
        newIcon()
          .poly(
            [
              [x(5), top],
              [x(out - 3), top],
              [x(out), top + 4],
              [x(out - 1), top + 8],
              [x(8), top + 6],
            ],
            metal,
            (_px, py) => (py < top + 2 ? level + 1 : level) + light,
          )
          .outline(),
        0,
        0,
      );
    }
    return plate.rect(side < 0 ? 6 : 24, 7, 2, 2, trim, 5);
  };
  return icon.blit(half(1), 0, 0).blit(half(-1), 0, 0);
}

/** A breastplate with a ridge over a skirt of plates. */
export function plateArmor(metal: Paint, trim: Paint = "gold"): Surface {
  const icon = newIcon();
  // The two skirt plates go on before the chest, whose lower edge at row 22 then covers their
  // upper edge.
  for (const [text, change] of [
    ["15,22 7,22 4,30 14,30", 0],
    ["17,22 25,22 28,30 18,30", -2],
  ] as const) {
    icon.blit(
      newIcon()
        .poly(corners(text), metal, (x, y) => (y === 26 ? 1 : x < 9 ? 6 : 5) + change)
        .outline(),
      0,
      0,
    );
  }
  // The ridge is a jump in level at x = 16. On row 15 the shades run 4, then 5 from x = 11, then 3
  // from x = 16 and 2 from x = 19.
  const chest = newIcon().poly(corners("9,3 23,3 25,11 22,22 10,22 7,11"), metal, (x, y) =>
    x < 16 ? (x + y < 22 ? 6 : x < 11 ? 4 : 5) : x < 19 ? 3 : 2,
  );
  chest.outline().line(9, 12, 14, 16, metal, 3).line(22, 12, 18, 16, metal, 1);
  icon.blit(chest, 0, 0);
  pauldrons(icon, metal, trim).rect(10, 20, 13, 2, trim, (i) => (i < 5 ? 5 : 3));
  return opening(icon, 16, 2.4, 4.5, 3.4);
}

/** A short jacket with a zip, pockets and a collar. */
export function jacket(leather: Paint, lining: Paint = "cream"): Surface {
  const icon = neckline(cutOut(leather, { hem: 26 }), lining, 7).outline();
  icon.line(16, 10, 16, 25, "steel", 6).line(17, 10, 17, 25, leather, 0);
  // The collar flaps lie over the sides of the lining, so the lining shows only between them.
  icon.poly(corners("11,2 15,9 12,11 9,4"), leather, 5).poly(corners("21,2 17,9 20,11 23,4"), leather, 3);
  icon
    .rect(10, 18, 4, 1, leather, 1)
    .rect(19, 18, 4, 1, leather, 0)
    .rect(8, 24, 16, 2, leather, (i) => (i % 3 === 0 ? 1 : 3));
  return icon.line(11, 3, 14, 9, leather, 6);
}

/** A vest with armor plates, straps and a label. */
export function vest(cloth: Paint, label: Paint): Surface {
  const icon = cutOut(cloth, { hem: 27, sleeves: "none" });
  opening(icon, 16, 3, 4.5, 4).outline();
  icon.rect(10, 10, 12, 4, label, (i, j) => (j === 3 ? 2 : i < 8 ? 5 : 4));
  // Three dark dashes with one pixel between them suggest writing on the label.
  for (const x of [11, 14, 17]) icon.rect(x, 11, 2, 1, cloth, 1);
  for (const x of [9, 17])
    icon.rect(x, 18, 6, 6, cloth, (i, j) => (j === 0 ? 5 : j === 1 ? 1 : i > 3 ? 1 : 3));
  // The straps reach past the body edges at x = 8 and 24, so they seem to continue around the
  // back.
  return icon.rect(6, 15, 3, 2, "night", 2).rect(23, 15, 3, 2, "night", 1);
}

/**
 * A sleeveless vest with reflective strips over the shoulders and around the body.
 */
export function hiVis(cloth: Paint): Surface {
  const icon = neckline(cutOut(cloth, { hem: 28, sleeves: "none", flare: 1 }), "navy", 9).outline();
  for (const y of [15, 21]) icon.rect(8, y, 17, 3, "steel", (i, j) => (j === 1 ? 6 : i < 8 ? 5 : 4));
  // These strips cover rows 4 to 14 and end exactly where the upper band begins at row 15.
  for (const x of [9, 20]) icon.rect(x, 4, 3, 11, "steel", (i) => (i === 1 ? 6 : 4));
  return icon.line(16, 12, 16, 27, "night", 2);
}

/** Armor made of four road signs on a harness. */
export function scrapPlate(metal: Paint): Surface {
  const icon = opening(cutOut("leather", { hem: 30, sleeves: "none", flare: 1 }), 16, 3, 4, 4).outline();
  // Each sign is outlined on an icon of its own before its markings are added, so the markings
  // stay free of dark edges. Only the last sign uses the metal passed in; the other three have
  // fixed colors.
  const signs = [
    newIcon()
      .ball(10.5, 12.5, 5.5, 5.5, "red", orb)
      .outline()
      .rect(7, 11, 7, 3, "bone", (i) => (i < 4 ? 6 : 5)),
    newIcon()
      .poly(corners("22,6 28,17 16,17"), "gold", (x) => (x < 22 ? 5 : 3))
      .outline()
      .rect(21, 10, 2, 3, "night", 0)
      .rect(21, 14, 2, 2, "night", 0),
    newIcon()
      .rect(5, 19, 10, 9, "blue", (i, j) => (i + j < 6 ? 5 : i + j > 14 ? 2 : 4))
      .outline()
      .poly(corners("10,20 14,24 6,24"), "bone", 6)
      .rect(9, 24, 2, 3, "bone", 5),
    newIcon()
      .rect(16, 19, 11, 9, metal, (i, j) => (i + j < 5 ? 6 : i + j > 14 ? 3 : 5))
      .outline()
      .rect(18, 21, 7, 1, "night", 1)
      .rect(18, 24, 5, 1, "night", 1),
  ];
  for (const sign of signs) icon.blit(sign, 0, 0);
  return icon;
}

/** Padded armor with a diamond pattern. */
export function quilted(cloth: Paint, tie: Paint = "red"): Surface {
  // Two sets of diagonals, six pixels apart, cross to form the diamonds. Adding 60, a multiple of
  // 6, keeps the remainder positive without moving a seam. At x = 16, row 8 is a seam because 24
  // divides by 6, so its level is 4 - 2 = 2, while row 9 stays at 4.
  const seams: Fold = (x, y) => lit(x, y) - ((x + y) % 6 === 0 || (x - y + 60) % 6 === 0 ? 2 : 0);
  const icon = neckline(cutOut(cloth, { hem: 27, sleeves: "short", fold: seams }), "cream").outline();
  for (const y of [12, 17, 22]) icon.rect(14, y, 5, 2, tie, (i, j) => (j ? 2 : i < 2 ? 5 : 4));
  return icon;
}

/** A whole suit with a helmet, boots and a control panel. */
export function suit(cloth: Paint, trim: Paint, light: Paint = "cyan"): Surface {
  const icon = newIcon();
  // Arms, body and legs are a single polygon, so no line separates the sleeves from the torso.
  icon.poly(
    corners("9,6 23,6 29,19 26,21 22,14 21,20 23,30 17,30 16,22 15,30 9,30 11,20 10,14 6,21 3,19"),
    cloth,
    (x, y) => lit(x, y),
  );
  icon.outline();
  icon
    .blit(newIcon().ball(16, 5.5, 5.5, 5, trim, orb).outline(), 0, 0)
    .ball(16, 5.5, 3.2, 2.6, "navy", (a, b) => (a + b < -0.5 ? 6 : 2));
  icon
    .rect(12, 13, 8, 5, trim, (i, j) => (i + j < 3 ? 6 : j > 3 ? 2 : 4))
    .rect(13, 15, 2, 2, light, 6)
    .rect(17, 15, 2, 1, "red", 4);
  for (const x of [9, 18]) icon.rect(x, 27, 6, 3, trim, (i, j) => (j > 1 ? 1 : i < 2 ? 5 : 3));
  return icon.rect(11, 20, 10, 2, trim, (i) => (i < 4 ? 4 : 2));
}

/** Plates over a dark suit with glowing gaps. */
export function hardShell(metal: Paint, light: Paint): Surface {
  const icon = newIcon();
  icon.poly(corners("8,8 24,8 25,16 22,31 10,31 7,16"), "night", 2).outline();
  // Lays one outlined plate on the suit; change shifts all its levels. The two lower plates lie
  // too far down for the bright corner, so they use 5, 4 and 2, and the middle one, with -1, uses
  // 4, 3 and 1.
  const plate = (text: string, change = 0) =>
    icon.blit(
      newIcon()
        .poly(corners(text), metal, (x, y) => (x + y < 22 ? 6 : x < 15 ? 5 : x < 20 ? 4 : 2) + change)
        .outline(),
      0,
      0,
    );
  plate("9,7 23,7 24,14 21,19 11,19 8,14");
  plate("11,20 21,20 20,24 12,24", -1);
  plate("11,25 21,25 23,31 9,31");
  pauldrons(icon, metal, light);
  // The helmet follows the shoulders so that it covers their inner edges.
  icon
    .blit(
      newIcon()
        .ball(16, 6, 6.5, 3.8, "panel", (a, b) => (a + b < 0 ? 5 : 3))
        .outline(),
      0,
      0,
    )
    .ball(16, 6, 4, 1.9, "night", 0);
  icon.line(11, 13, 14, 15, light, 5).line(21, 13, 18, 15, light, 4).rect(13, 28, 6, 1, light, 5);
  return icon.blit(
    newIcon()
      .ball(16, 14.5, 2.8, 2.8, light, (a, b) => (a + b < 0.2 ? 6 : 5))
      .outline({ lit: 2, dark: 1 }),
    0,
    0,
  );
}

/** A sweater with a hood and a front pocket. */
export function hoodie(cloth: Paint): Surface {
  const icon = cutOut(cloth, { hem: 27 });
  // Hood and body use the same cloth and are outlined together; the dark face opening comes later
  // and gets no edge.
  icon.ball(16, 5, 7.5, 5, cloth, (a, b) => (a + b < -0.3 ? 5 : 4)).outline();
  icon.ball(16, 6, 4.6, 3, "night", 1).line(14, 9, 14, 15, "bone", 6).line(18, 9, 18, 14, "bone", 5);
  return icon
    .poly(corners("12,18 20,18 23,25 9,25"), cloth, (x, y) => (y < 19 || x < 11 ? 1 : 3))
    .rect(8, 25, 16, 2, cloth, (i) => (i % 2 ? 2 : 3));
}

/** A long, smooth coat with clasps and a hood. */
export function raincoat(cloth: Paint): Surface {
  const icon = cutOut(cloth, { hem: 30, flare: 2 });
  icon.poly(corners("10,8 16,0 22,8 19,10 13,10"), cloth, (x) => (x < 15 ? 6 : 4)).outline();
  icon.ball(16, 6.5, 3, 2.8, "night", 1).line(16, 10, 16, 29, cloth, 2);
  for (const y of [12, 17, 22]) icon.rect(15, y, 4, 2, "night", (_, j) => (j ? 1 : 4));
  return icon.line(10, 11, 8, 27, cloth, 6).line(21, 20, 22, 27, cloth, 1);
}

/** Strips of cloth wound around each other. */
export function wraps(cloth: Paint): Surface {
  // The pattern repeats every nine steps of x + 2y, so the strips slant two pixels per row. At x =
  // 10, row 12 gives 34 % 9 = 7 and level 4, while row 13 gives 0 and the dark gap of level 1.
  const bands: Fold = (x, y) => ((x + y * 2) % 9 < 2 ? 1 : (x + y * 2) % 9 < 5 ? lit(x, y) : lit(x, y) - 1);
  const icon = neckline(cutOut(cloth, { hem: 27, flare: 1, fold: bands }), "umber").outline();
  // Loose ends hang below the hem at row 27.
  icon.poly(corners("9,27 12,27 11,31 9,30"), cloth, 3).poly(corners("18,27 22,27 22,31"), cloth, 2);
  return icon
    .rect(8, 17, 16, 3, "rust", (i, j) => (j === 2 ? 1 : i < 6 ? 5 : 3))
    .rect(18, 19, 2, 6, "rust", 3);
}

/** A long coat with lapels and pockets. `patch` is the color of a patch. */
export function longCoat(cloth: Paint, lapel: Paint, patch?: Paint): Surface {
  const icon = neckline(cutOut(cloth, { hem: 30, flare: 2 }), "cream", 9).outline();
  icon.poly(corners("11,3 15,12 12,13 9,5"), lapel, 5).poly(corners("21,3 17,12 20,13 23,5"), lapel, 3);
  icon.line(16, 12, 16, 29, cloth, 0);
  for (const y of [15, 20]) icon.rect(18, y, 1, 1, "gold", 6);
  icon
    .rect(9, 21, 5, 4, cloth, (_, j) => (j === 0 ? 1 : 5))
    .rect(19, 21, 4, 4, cloth, (_, j) => (j === 0 ? 0 : 3));
  // Exactly one of two details appears: the patch near the hem, or a breast pocket in the lapel
  // paint with a blue mark above it.
  return patch
    ? icon.rect(8, 26, 4, 4, patch, (i, j) => (i + j < 2 ? 5 : 3))
    : icon.rect(10, 15, 4, 3, lapel, 6).rect(11, 14, 1, 3, "blue", 3);
}

/** One piece from collar to cuff, with a zip and a badge. */
export function jumpsuit(cloth: Paint, trim: Paint): Surface {
  const icon = newIcon();
  icon.poly(
    corners("10,3 22,3 29,17 25,19 22,13 21,18 23,30 17,30 16,20 15,30 9,30 11,18 10,13 7,19 3,17"),
    cloth,
    lit,
  );
  neckline(icon, trim, 3).outline();
  icon.line(16, 6, 16, 18, "steel", 6).rect(11, 17, 11, 2, trim, (i) => (i < 4 ? 5 : 3));
  icon.rect(18, 8, 3, 3, trim, 5).line(9, 5, 5, 15, trim, 5).line(23, 5, 27, 15, trim, 3);
  return icon.rect(9, 28, 6, 2, trim, 3).rect(17, 28, 6, 2, trim, 2);
}

/** A short, quilted coat with fur around the hood. */
export function parka(cloth: Paint): Surface {
  // Every sixth row is a dark seam with a brighter row right below it, which makes the bands look
  // padded. At x = 16, rows 12, 13 and 14 get 2, 5 and 4; subtracting -1 is what brightens the
  // middle one.
  const bands: Fold = (x, y) => lit(x, y) - (y % 6 === 0 ? 2 : y % 6 === 1 ? -1 : 0);
  const icon = cutOut(cloth, { hem: 28, flare: 1, fold: bands }).outline();
  // The fur is a full ellipse with slanted dark tufts. The smaller dark ellipse drawn next leaves
  // it visible only as a ring.
  icon.blit(
    newIcon()
      .ball(16, 7, 8, 6, "cream", (a, b) => (Math.round(a * 8 + b * 5) % 3 === 0 ? 3 : a + b < 0 ? 6 : 4))
      .outline(),
    0,
    0,
  );
  return icon
    .ball(16, 7, 4.6, 3.6, "night", 1)
    .line(16, 13, 16, 27, "night", 2)
    .rect(10, 21, 4, 1, "night", 1)
    .rect(19, 21, 4, 1, "night", 1);
}

/** One sheet with a hole for the head. */
export function poncho(cloth: Paint, stripe?: Paint): Surface {
  const icon = newIcon();
  icon.poly(corners("11,3 21,3 31,22 22,26 16,30 10,26 1,22"), cloth, (x, y) => {
    // Follows creases that drop 0.4 rows for each column away from the middle. The crease through
    // x = 16 on row 14 passes x = 26 on row 18, and both pixels are one level darker than their
    // surroundings.
    const band = y - Math.abs(x - 16) * 0.4;
    return (x < 9 ? 5 : x < 16 ? 4 : x < 23 ? 3 : 2) - (band % 7 < 1 ? 1 : 0);
  });
  icon.outline();
  if (stripe) {
    for (let x = 4; x < 29; x++) {
      // The stripe is lowest in the middle, like the hem: its thin line lies on row 21 at x = 16
      // and on row 18 at x = 4, with a wider line above it.
      const y = Math.round(21 - Math.abs(x - 16) * 0.25);
      icon.rect(x, y - 4, 1, 2, stripe, x < 16 ? 5 : 3).rect(x, y, 1, 1, stripe, 4);
    }
  }
  return icon.ball(16, 5, 4, 2.6, "night", 1);
}

/** A cloak that is open below its clasp, optionally torn. */
export function mantle(cloth: Paint, clasp: Paint, torn = false, lining = cloth): Surface {
  const icon = newIcon();
  // The points run from right to left because they continue the polygon after its right shoulder;
  // the opposite order would make the edges cross.
  const hem = torn ? "27,27 24,25 22,30 19,26 17,29 13,25 11,30 8,26 4,28" : "28,28 4,28";
  // Folds fan out because x is divided by a half-width that grows with y. On row 5, x = 20 gives
  // index 6, and so does x = 23 on row 25, both level 2. The clamp keeps pixels at the edge within
  // the eight entries.
  icon.poly(
    corners(`11,5 21,5 ${hem}`),
    cloth,
    (x, y) =>
      [5, 4, 4, 3, 4, 3, 2, 2][Math.max(0, Math.min(7, Math.floor(((x - 16) / (5 + y * 0.28) + 1) * 4)))]!,
  );
  icon
    .poly(corners("9,7 12,1 20,1 23,7 20,11 12,11"), cloth, (x, y) =>
      y < 3 ? 5 : x < 14 ? 5 : x < 19 ? 4 : 2,
    )
    .outline();
  icon.ball(16, 6.5, 4, 3.4, "night", 1);
  for (const x of [9, 23]) icon.line(x, 15, x + (x - 16) * 0.4, 25, cloth, 1);
  // The opening shows the lining. Since this defaults to the cloth itself, the darker levels alone
  // must set it apart.
  icon.poly(corners("16,12 21,26 16,24 11,26"), lining, (x, y) => (x < 14 ? 1 : y > 22 ? 3 : 2));
  icon.line(16, 12, 11, 26, cloth, 6).line(16, 12, 21, 26, cloth, 0);
  // The clasp comes last to cover the point where both front edges meet.
  return icon.blit(newIcon().ball(16, 12, 2.6, 2.6, clasp, orb).outline(), 0, 0);
}

/** A cloak of invisibility. */
export function drape(cloth: Paint, light: Paint): Surface {
  const icon = mantle(cloth, light);
  for (let y = 14; y < 27; y++)
    for (let x = 5; x < 28; x++)
      if (icon.solid(x, y) && (x + y * 3) % 8 < 2) icon.put(x, y, light, x < 16 ? 4 : 2);
  return glint(icon, 9, 20);
}
