/*
 * Paints documents, books and screens as flat sheets or boxes with layers on top. The sheet is
 * outlined first, and print, pictures and marks follow without contours. Separate objects such as
 * rolls, clips and seals are outlined on their own surface and copied in. Null in a callback opens
 * gaps: rounded corners, spaces between letters or the holes of a gear. The book covers sit above
 * and to the left of their pages, so the page edges show on the right and below.
 */
import type { Paint } from "../drawing/paints";
import { corners } from "../terrain/corners";
import type { Surface } from "../terrain/surface";
import { newIcon, orb } from "./brushes";

/** Books, letters, maps and screens. */

/** A map with a route and a cross, rolled at both ends. */
export function oldMap(paper: Paint): Surface {
  const icon = newIcon();
  // The remainder draws slanted creases outside the bright corner: 12,15 gives 39 % 13 = 0 and
  // level 4, while 10,12 gives 6 and level 5.
  icon
    .poly(corners("4,7 27,4 29,24 6,28"), "sand", (x, y) => (x + y < 20 ? 6 : (x * 2 + y) % 13 < 2 ? 4 : 5))
    .outline();
  // The rolls are laid over both ends of the sheet, with their own outline to lift them off it.
  // Falling levels from left to right make them look round.
  icon.blit(
    newIcon()
      .poly(corners("2,5 8,4 9,28 4,30"), paper, (x) => (x < 4 ? 5 : x < 6 ? 4 : 2))
      .outline(),
    0,
    0,
  );
  icon.blit(
    newIcon()
      .poly(corners("25,2 30,2 31,25 27,26"), paper, (x) => (x < 27 ? 5 : x < 29 ? 3 : 2))
      .outline(),
    0,
    0,
  );
  // The points serve as the upper left corners of short dashes, leading from 11,23 up towards the
  // cross.
  for (const [x, y] of corners("11,23 13,20 16,19 18,16 17,13")) icon.rect(x, y, 2, 1, "red", 3);
  icon.stamp(18, 7, ["3...3", ".3.3.", "..3..", ".3.3.", "3...3"], "red");
  return icon.stamp(11, 9, ["..2..", ".222.", "22222"], "pine").line(20, 21, 24, 20, "water", 3, 2);
}

/** A folded page with columns, a headline and a picture. */
export function newspaper(paper: Paint): Surface {
  const icon = newIcon();
  // This darker sheet is the back page; the front page covers most of it and leaves a strip on the
  // right.
  icon.poly(corners("6,4 29,3 30,26 8,28"), paper, 3).outline();
  icon.blit(
    newIcon()
      .poly(corners("2,5 25,4 26,28 4,30"), paper, (x, y) => (x < 5 ? 6 : y > 26 ? 4 : 5))
      .outline(),
    0,
    0,
  );
  // Every fifth column of the headline stays empty, so the bar looks like blocks of letters.
  icon
    .rect(6, 8, 17, 3, "night", (i) => (i % 5 === 4 ? null : 2))
    .rect(6, 13, 8, 7, "panel", (i, j) => (j > 4 ? 2 : i > 2 && i < 6 && j > 1 ? 5 : 3));
  for (const [x, y, width] of [
    [16, 13, 7],
    [16, 15, 7],
    [16, 17, 6],
    [16, 19, 7],
    [7, 22, 7],
    [7, 24, 6],
    [16, 21, 7],
    [16, 23, 5],
    [7, 26, 7],
  ] as const)
    icon.rect(x, y, width, 1, paper, 1);
  return icon;
}

/** An envelope with a stamp and a window. */
export function post(paper: Paint): Surface {
  const icon = newIcon();
  icon.rect(2, 8, 28, 19, paper, (i, j) => (i === 0 || j === 0 ? 6 : i > 22 || j > 15 ? 4 : 5)).outline();
  icon
    .rect(5, 18, 13, 6, "cyan", (i, j) => (j === 0 || i === 0 ? 2 : 5))
    .rect(7, 20, 8, 1, "night", 2)
    .rect(7, 22, 6, 1, "night", 2);
  // Border pixels with an odd sum are left empty, which gives the stamp its perforated edge: 0,1
  // shows the paper, 0,0 is red. Inside, the sum merely selects the level.
  icon
    .rect(22, 10, 6, 7, "red", (i, j) =>
      (i + j) % 2 && (i === 0 || j === 0 || i === 5 || j === 6) ? null : i + j < 6 ? 5 : 4,
    )
    .rect(5, 11, 8, 2, "blue", 3);
  return icon.line(15, 11, 20, 12, paper, 2).line(15, 14, 20, 15, paper, 2);
}

/** A torn poster with a fist, a line of text and a nail hole. */
export function handbill(paper: Paint, ink: Paint): Surface {
  const icon = newIcon();
  // The uneven corners on the right and at the bottom form the torn edge. Creases come from the
  // remainder: 10,5 gives 35 % 17 = 1 and level 4.
  icon
    .poly(corners("4,3 27,2 28,12 26,15 28,24 24,30 19,28 13,30 5,28"), paper, (x, y) =>
      x < 7 ? 6 : (x * 3 + y) % 17 < 2 ? 4 : 5,
    )
    .outline();
  icon.rect(8, 5, 16, 3, ink, (i) => (i % 6 === 5 ? null : 3));
  icon.stamp(
    10,
    10,
    [
      "..55.55.55..",
      ".5545545545.",
      ".5545545545.",
      ".55555555555",
      ".55555555544",
      "..555555544.",
      "...5555544..",
      "...555544...",
      "...555544...",
    ],
    ink,
  );
  return icon.rect(8, 21, 15, 1, paper, 1).rect(9, 23, 12, 1, paper, 1).rect(15, 3, 2, 1, "night", 1);
}

/** Folded paper with a wax or tape seal, and a warning stripe. */
export function sealed(paper: Paint, seal: Paint): Surface {
  const icon = newIcon();
  icon.rect(3, 6, 26, 22, "wood", (i, j) => (i === 0 || j === 0 ? 6 : i > 19 ? 3 : 4)).outline();
  icon
    .poly(corners("4,7 28,7 16,18"), "wood", (_x, y) => (y < 9 ? 6 : 5))
    .line(4, 8, 16, 18, "wood", 1)
    .line(28, 8, 16, 18, "wood", 1);
  // The stripe crosses the flap and its creases, and the seal is placed on top of it afterwards,
  // so this order must stay.
  icon.poly(corners("4,22 28,15 28,19 4,26"), paper, (x) => (x < 12 ? 3 : 2));
  return icon
    .blit(newIcon().ball(16, 17, 5, 5, seal, orb).outline(), 0, 0)
    .stamp(14, 15, ["1.1", ".1.", "1.1"], seal);
}

/** A board with a clip and a checklist. */
export function clipboard(board: Paint, tick: Paint): Surface {
  const icon = newIcon();
  icon.rect(4, 4, 24, 27, board, (i, j) => (i < 3 ? 5 : i > 20 || j > 24 ? 2 : 4)).outline();
  icon.rect(7, 7, 18, 21, "bone", (i, j) => (i > 14 || j > 18 ? 4 : 6));
  // The first two rows are painted for columns 3 to 8 alone, which makes a narrow grip above a
  // clip twelve pixels wide.
  icon.blit(
    newIcon()
      .rect(10, 1, 12, 6, "steel", (i, j) => (j < 2 && (i < 3 || i > 8) ? null : j < 3 ? 6 : i < 5 ? 4 : 3))
      .outline(),
    0,
    0,
  );
  // `entries()` supplies the row number along with its y. Rows 0 and 1 get a check mark and row 2
  // an empty box; the middle line of text is one pixel shorter.
  for (const [row, y] of [10, 15, 20].entries()) {
    icon.rect(14, y + 1, row === 1 ? 8 : 9, 1, "bone", 1).rect(14, y + 3, 6, 1, "bone", 2);
    icon.stamp(9, y, row < 2 ? ["...3", "3.3.", ".3.."] : ["333.", "3.3.", "333."], tick);
  }
  return icon;
}

/** A handheld device with a lit screen. */
export function slate(metal: Paint, light: Paint, wave = false): Surface {
  const icon = newIcon();
  // Adding the distances to the nearest side and the nearest end rounds the corners: pixels with a
  // sum below 2 stay empty.
  icon
    .rect(5, 1, 22, 30, metal, (i, j) =>
      Math.min(i, 21 - i) + Math.min(j, 29 - j) < 2 ? null : i < 2 ? 6 : i > 18 ? 2 : j > 25 ? 3 : 4,
    )
    .outline();
  icon.rect(8, 5, 16, 20, "navy", (i, j) => (i + j < 8 ? 2 : 1));
  // The wave consists of 14 bars whose size follows a sine. At x 0 the bar starts at row 13 and is
  // 2 high; at x 1 the sine is about 0.89, so it starts at row 9 and is 8 high. Without `wave`,
  // five lines of text appear, the first one brighter.
  if (wave)
    for (let x = 0; x < 14; x++)
      icon.rect(
        9 + x,
        13 - Math.round(Math.abs(Math.sin(x * 1.1)) * 4),
        1,
        2 + Math.round(Math.abs(Math.sin(x * 1.1)) * 7),
        light,
        x % 2 ? 5 : 4,
      );
  else
    for (const [y, width] of [
      [8, 12],
      [10, 9],
      [13, 12],
      [15, 7],
      [17, 11],
    ] as const)
      icon.rect(10, y, width, 1, light, y === 8 ? 6 : 4);
  icon.rect(10, 21, 5, 2, light, 5).rect(17, 21, 3, 2, "ember", 4);
  return icon.ball(16, 28, 1.6, 1.6, "night", 1);
}

export function phone(paint: Paint): Surface {
  const icon = newIcon();
  icon
    .rect(8, 1, 16, 30, paint, (i, j) =>
      Math.min(i, 15 - i) + Math.min(j, 29 - j) < 2 ? null : i < 2 ? 5 : 2,
    )
    .outline();
  icon
    .rect(10, 4, 12, 23, "blue", (i, j) => (i + j < 10 ? 5 : i + j < 20 ? 4 : 3))
    .rect(12, 6, 8, 2, "bone", 6);
  // Six tiles sit four pixels apart in two rows, with two more at the foot of the screen.
  for (const [x, y, tile] of [
    [11, 12, "red"],
    [15, 12, "gold"],
    [19, 12, "clover"],
    [11, 16, "bone"],
    [15, 16, "violet"],
    [19, 16, "ember"],
    [11, 23, "clover"],
    [19, 23, "red"],
  ] as const)
    icon.rect(x, y, 2, 2, tile, 5);
  return icon.rect(14, 28, 4, 1, "steel", 4);
}

/** A plain, worn book with a ribbon. `sign` draws its cover. */
export function notebook(cover: Paint, ribbon: Paint, sign: readonly string[], ink: Paint = "gold"): Surface {
  const icon = newIcon();
  // The checkered levels suggest page edges, and are limited to the right and bottom, where the
  // cover leaves them visible.
  icon.rect(7, 5, 21, 25, "bone", (i, j) => (j > 22 || i > 18 ? ((i + j) % 2 ? 3 : 5) : 4));
  // The first four columns are the spine and the fifth is a dark groove beside it; the remaining
  // tests shade the front.
  icon
    .rect(4, 3, 21, 25, cover, (i, j) =>
      i < 4 ? 2 : i === 4 ? 1 : i + j < 14 ? 5 : i > 17 || j > 21 ? 3 : 4,
    )
    .outline();
  icon.rect(20, 3, 3, 25, ribbon, (i) => [5, 4, 2][i]);
  // Centres the sign around 14,15, so a 5 by 5 one starts at 11,12. As its width is read from the
  // first row, `sign` needs at least one row.
  return icon.stamp(14 - Math.ceil(sign[0]!.length / 2), 15 - Math.ceil(sign.length / 2), sign, ink);
}

/** A spiral-bound book with a picture on its cover. */
export function manual(cover: Paint): Surface {
  const icon = newIcon();
  icon.rect(6, 2, 22, 28, cover, (i, j) => (j < 9 ? (i < 7 ? 6 : 5) : i > 18 ? 3 : 4)).outline();
  icon
    .rect(9, 14, 16, 12, "bone", (i, j) => (i + j < 18 ? 6 : 4))
    .rect(10, 5, 13, 2, "bone", 6)
    .rect(10, 8, 8, 1, "bone", 5);
  // Draws a gear. The centre stays empty up to 0.36 of the radius. Beyond 0.76 the angle is split
  // into eight sectors and the odd ones are left out, so four teeth remain with the page showing
  // between them.
  icon.ball(17, 20, 4.5, 4.5, "panel", (a, b) =>
    Math.hypot(a, b) < 0.36 ||
    (Math.hypot(a, b) > 0.76 && Math.floor((Math.atan2(b, a) / Math.PI + 1) * 4) % 2)
      ? null
      : 3,
  );
  // Nine rings, three rows apart, straddle the cover's left edge at x 6.
  for (let y = 4; y < 29; y += 3) icon.rect(3, y, 6, 2, "steel", (i, j) => (j ? 2 : i < 3 ? 6 : 4));
  return icon;
}

/** A locked book with a skull on its cover. */
export function grimoire(cover: Paint): Surface {
  const icon = newIcon();
  icon
    .rect(7, 5, 21, 25, "bone", (i, j) => ((i + j) % 2 ? 2 : 4))
    .rect(3, 2, 23, 26, cover, (i, j) => (i < 4 ? 2 : i + j < 12 ? 4 : i > 18 || j > 22 ? 2 : 3))
    .outline();
  // The corner pieces are five pixels wide and high, so their starting points 21 and 23 make them
  // end flush with the cover at column 25 and row 27.
  for (const [x, y] of corners("3,2 21,2 3,23 21,23"))
    icon.rect(x, y, 5, 5, "gold", (i, j) => (i + j < 4 ? 5 : 3));
  icon.blit(newIcon().ball(15, 14, 7, 6, "bone", orb).rect(11, 17, 8, 5, "bone", 4).outline(), 0, 0);
  // The dark sockets go first and the red eyes on top, leaving a border one pixel wide around
  // them.
  icon
    .rect(10, 12, 4, 4, "night", 0)
    .rect(16, 12, 4, 4, "night", 0)
    .rect(14, 17, 2, 2, "night", 0)
    .rect(11, 13, 2, 2, "ruby", 5)
    .rect(17, 13, 2, 2, "ruby", 5);
  for (const x of [12, 14, 16]) icon.rect(x, 20, 1, 2, "night", 0);
  // The clasp starts on the cover and reaches past the page edges, which makes the book look shut.
  return icon.rect(24, 12, 6, 5, "gold", (i, j) => (i + j < 4 ? 6 : 3)).rect(27, 14, 1, 2, "night", 0);
}

/** An old picture book with a sailing boat on its cover. */
export function pictureBook(cover: Paint): Surface {
  const icon = newIcon();
  icon
    .rect(7, 5, 22, 24, "bone", (i, j) => ((i + j) % 2 ? 3 : 5))
    .rect(3, 3, 23, 24, cover, (i) => (i < 3 ? 2 : 4))
    .outline();
  // The picture is layered from back to front: the sky fills the whole frame, then come sun, sea
  // and beach, whose first row replaces the last row of the sea. Wave crests follow the remainder:
  // i 1 and j 2 give 7 % 7 = 0 and level 5.
  icon
    .rect(7, 5, 17, 19, "cyan", (_, j) => (j < 5 ? 4 : 5))
    .ball(20, 9, 3, 3, "gold", 5)
    .rect(7, 14, 17, 7, "blue", (i, j) => (j === 0 ? 5 : (i + j * 3) % 7 < 2 ? 5 : 3))
    .rect(7, 20, 17, 4, "sand", (i, j) => (j === 0 ? 6 : i < 9 ? 5 : 4));
  // The boat follows the sea so that its hull covers the water. A free column between the sails
  // stands in for the mast.
  icon
    .poly(corners("13,7 13,14 8,14"), "bone", 6)
    .poly(corners("14,8 14,14 18,14"), "red", 4)
    .poly(corners("8,15 18,15 16,18 10,18"), "oak", 3);
  return icon.rect(24, 4, 2, 3, "night", 1).stamp(3, 22, ["11.", "111", "111"], "night");
}
