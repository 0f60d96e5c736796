/*
 * Composes each piece on a canvas of one or three cells and returns it finished. Parts that need
 * their own outline, such as the book or a spear, are drawn on a second canvas of the same size
 * and blitted at 0, 0, so both share one set of coordinates. The chains and the crest go through
 * onWall for outline and shadow, while the other pieces end with a shadow on the floor. Shading in
 * poly works with canvas coordinates, in rect with offsets from the corner.
 */
import { corners } from "../corners";
import { stones } from "../objects/facade";
import { candle } from "../objects/fires";
import { banner } from "../objects/street";
import type { Surface } from "../surface";
import { canvas, onWall } from "./canvas";

/** Furniture of the catacombs, where the Warden has kept everything in order. */

/** The watch book, open at today's page. */
export function watchBook(): Surface {
  const result = canvas(1);
  result.rect(9, 60, 14, 26, "stone", (i, j) => (i === 0 || j === 0 ? 5 : i > 11 ? 1 : 3));
  result.rect(5, 84, 22, 5, "stone", (_, j) => [5, 4, 3, 2, 0][j]);
  result.poly(corners("2,49 30,49 28,60 4,60"), "stone", (_, y) => (y < 51 ? 6 : y > 58 ? 2 : 4)).outline();
  const book = canvas(1);
  // Columns 15 and 16 are the dark fold. The left page is one level brighter than the right one.
  book.poly(corners("4,48 16,50 28,48 27,57 16,59 5,57"), "bone", (x) =>
    x === 15 || x === 16 ? 2 : x < 16 ? 6 : 5,
  );
  for (const y of [51, 53, 55]) book.rect(7, y, 6, 1, "ink", 2).rect(19, y, 6, 1, "ink", 2);
  return result
    .blit(book.outline({ lit: 3, dark: 1 }), 0, 0)
    .blit(candle().crop(8, 6, 16, 24), 16, 28)
    .contact(18, 88, 12, 3);
}

/** A shelf with blankets and supplies for the next watch. */
export function reliefShelf(): Surface {
  const result = canvas(3);
  for (const x of [3, 87]) result.rect(x, 24, 6, 65, "wood", (i) => [6, 5, 4, 3, 2, 1][i]);
  result.rect(9, 28, 78, 56, "night", 1);
  const colors = ["sand", "blue", "moor", "bone", "rust"] as const;
  // y is the top of a board. Crates fill the rows from y - 12 to y - 1 and so stand on it; two
  // rolls of five rows each reach up to y - 10.
  for (const [shelf, y] of [46, 65, 84].entries()) {
    for (let place = 0; place < 5; place++) {
      const x = 11 + place * 15;
      // Steps of two through five colours give the five places of a shelf different colours, and
      // the next shelf starts one colour later. Shelf 0 runs sand, moor, rust, blue, bone. Where a
      // crate stands, the colour goes unused.
      const paint = colors[(place * 2 + shelf) % 5]!;
      // Crates move from shelf to shelf: places 0 and 3, then place 2, then places 1 and 4.
      if ((place + shelf) % 3 === 0)
        result
          .rect(x, y - 12, 13, 12, "wood", (i, j) => (i === 0 || j === 0 ? 6 : i === 12 || j === 11 ? 1 : 4))
          .rect(x + 5, y - 9, 3, 7, "ruby", 4)
          .rect(x + 3, y - 7, 7, 3, "ruby", 4);
      else
        for (let roll = 0; roll < 2; roll++)
          result.rect(x, y - 5 - roll * 5, 13, 5, paint, (i, j) =>
            i === 0 ? 5 : j === 0 ? 5 : j === 4 ? 1 : 3,
          );
    }
    result.rect(5, y, 86, 5, "wood", (_, j) => [6, 5, 3, 2, 0][j]);
  }
  result.rect(2, 22, 92, 6, "wood", (_, j) => [6, 5, 4, 4, 2, 0][j]);
  return result.outline().floorShadow(6, 89, 88, 5, 2);
}

export function wallChains(): Surface {
  const result = canvas(1);
  for (const [x, length] of [
    [7, 34],
    [22, 26],
  ] as const) {
    // null leaves the inside of the ring empty, so the wall shows through.
    result.ball(x + 1.5, 38, 4, 4, "steel", (a, b) => (Math.hypot(a, b) > 0.5 ? (a + b < 0 ? 4 : 2) : null));
    // Links follow every five pixels and alternate between a front view, when link is a multiple
    // of ten, and a narrow side view. A length of 34 gives seven links, 26 gives six.
    for (let link = 0; link < length; link += 5)
      result.stamp(x, 41 + link, link % 10 ? [".4.", ".3.", ".2."] : ["434", "4.2", "4.2", "322"], "steel");
    result.ball(x + 1.5, 43 + length, 4.5, 3.5, "steel", (a, b) =>
      Math.hypot(a, b) > 0.55 ? (b < 0 ? 3 : 1) : null,
    );
  }
  return onWall(result);
}

/** Fallen spears and slabs that were once a barrier. */
export function fallenSpears(): Surface {
  const result = canvas(3);
  stones(result, 8, 66, 26, 18, "slab", 5, { width: 13, height: 9 });
  stones(result, 34, 74, 30, 12, "slab", 6, { width: 15, height: 6 });
  stones(result, 68, 69, 18, 16, "slab", 7, { width: 9, height: 8 });
  for (const [x, y, width] of [
    [8, 64, 26],
    [34, 72, 30],
    [68, 67, 18],
  ] as const)
    result.rect(x, y, width, 3, "slab", (_, j) => 6 - j);
  // The slabs are outlined before the spears arrive. Each spear then brings its own outline and
  // stays readable where it crosses a slab or another spear.
  result.outline();
  for (const [fromX, fromY, toX, toY] of [
    [14, 84, 33, 36],
    [40, 84, 38, 40],
    [58, 84, 78, 44],
    [80, 84, 66, 52],
  ] as const) {
    const spear = canvas(3);
    spear.line(fromX, fromY, toX, toY, "wood", 4, 3);
    // Pushes the point two pixels in the direction of the shaft. The first spear runs from x 14 to
    // 33, so its tip is at 33 + 1 + 2 = 36; the second leans left and ends at 38 + 1 - 2 = 37.
    const lean = Math.sign(toX - fromX) * 2;
    spear.poly(
      [
        [toX - 3, toY + 2],
        [toX + 1 + lean, toY - 12],
        [toX + 6, toY + 2],
      ],
      "iron",
      (x) => (x < toX + 1 ? 5 : 2),
    );
    result.blit(spear.outline(), 0, 0);
  }
  return result.floorShadow(8, 86, 82, 6, 2);
}

/** A torn banner with holes instead of its star. */
export function tornBanner(): Surface {
  const result = canvas(1);
  result.line(11, 88, 17, 12, "wood", 4, 3).outline();
  const cloth = banner("red");
  // Centre and radius of the holes, in coordinates of the cloth before it is moved by 1, 12.
  const holes: [number, number, number][] = [
    [16, 23, 6],
    [8, 38, 3],
    [23, 44, 5],
    [12, 52, 4],
  ];
  for (const [cx, cy, radius] of holes)
    for (let y = -radius; y <= radius; y++)
      for (let x = -radius; x <= radius; x++)
        if (Math.hypot(x, y) < radius - ((x * 3 + y * 5) & 1)) cloth.clear(cx + x, cy + y);
  // The outline has to wait until the holes are cut, so that it follows the torn shape.
  return result.blit(cloth.outline(), 1, 12).contact(14, 89, 11, 3);
}

/** A helmet over two crossed keys, cut into the stone. */
export function wallCrest(): Surface {
  const result = canvas(1);
  result.poly(corners("4,38 28,38 28,62 16,76 4,62"), "stone", (x, y) =>
    y < 40 || x < 6 ? 6 : x > 25 ? 2 : 4,
  );
  result.outline();
  // The keys are drawn after the outline and get none of their own, so they look carved, not laid
  // on top.
  result.line(9, 66, 22, 48, "slab", 1, 2).line(22, 66, 9, 48, "slab", 1, 2);
  result
    .ball(16, 50, 7, 7, "slab", (a, b) => (b > 0.5 ? null : a + b < -0.4 ? 5 : 3))
    .rect(10, 51, 13, 2, "night", 1);
  return onWall(result);
}

/** Names carved into the wall, with a shelf for candles. */
export function nameNiche(): Surface {
  const result = canvas(3);
  result.rect(3, 20, 90, 58, "slab", (i, j) => (i < 3 || j < 3 ? 6 : i > 86 || j > 54 ? 1 : 4));
  result
    .rect(8, 25, 80, 44, "slab", (i, j) => (i === 0 || j === 0 ? 0 : i === 79 || j === 43 ? 5 : 2))
    .outline();
  for (let row = 0; row < 7; row++)
    for (let column = 0; column < 3; column++) {
      // Widths vary from 12 to 20 without a visible pattern; row 1, column 1 gets 12 + 12 % 9 =
      // 15. Columns are 25 apart, so at least five pixels stay free between names.
      const width = 12 + ((row * 5 + column * 7) % 9);
      // Fills 19 of the 21 places. The last row holds a single name, and row > 5 gives it bone
      // instead of gold.
      const written = row * 3 + column < 19;
      if (written)
        result.rect(13 + column * 25, 30 + row * 5, width, 2, row > 5 ? "bone" : "gold", (_, j) =>
          j ? 2 : 4,
        );
    }
  result.rect(0, 76, 96, 7, "stone", (_, j) => [6, 5, 4, 3, 3, 2, 0][j]);
  // index % 2 switches between two forms of the candle, so that neighbours differ.
  for (const [index, x] of [2, 20, 46, 64].entries()) result.blit(candle(index % 2), x, 49);
  return result.floorShadow(4, 83, 90, 9, 3);
}
