/*
 * Draws each piece of furniture on a new surface and returns it, often putting together stamps
 * from the neighboring modules. Later calls paint over earlier ones, so the order of the calls is
 * the order of depth. Details added after `outline` get no outline of their own. The rugs work
 * differently: `rug` colors pixel by pixel from a function that gives the depth inside the edge.
 */
import { corners } from "../corners";
import { Surface } from "../surface";
import { beam, door, stones } from "./facade";
import { candle, hearth } from "./fires";
import { shelf, stool } from "./furniture";
import { box, drum } from "./shapes";

/** Furniture and rugs for rooms. */

export function doorway(): Surface {
  const result = new Surface(32, 64);
  door(result, 4, 20, { width: 24, height: 40 });
  return result.outline();
}

export function counter(): Surface {
  const result = new Surface(128, 64);
  box(result, 3, 22, 122, 14, 22, "oak", { boards: 20, base: 4 });
  for (let x = 9; x < 118; x += 20) {
    // Dark at the top and left, light at the right and bottom: the reverse of a raised face, so
    // the panels look sunken.
    result.rect(x, 42, 13, 12, "oak", (i, j) => (i === 0 || j === 0 ? 2 : i === 12 || j === 11 ? 6 : 3));
  }
  result.outline();
  result.ball(20, 24, 8, 4, "bone", (_, b) => (b < 0 ? 6 : 4));
  for (const [x, ramp] of [
    [40, "cyan"],
    [52, "ruby"],
    [64, "violet"],
  ] as const) {
    result.ball(x, 24, 5, 5, ramp, (a, b) => (a + b < -0.5 ? 6 : a + b > 0.6 ? 2 : 4));
    result.rect(x - 2, 15, 4, 5, "steel", (i) => [6, 5, 4, 3][i]);
  }
  result
    .rect(86, 18, 20, 9, "gold", (i, j) => (j === 0 ? 5 : i > 16 || j > 6 ? 2 : 3))
    .rect(90, 14, 12, 4, "gold", 4);
  return result.floorShadow(6, 58, 120, 5);
}

export function councilTable(): Surface {
  const result = new Surface(128, 96);
  for (const x of [22, 54, 86]) result.blit(stool("red"), x - 8, 0).blit(stool("red"), x - 8, 62);
  // The table has a surface of its own, so that it is outlined without the stools and then covers
  // the parts of them that reach behind it.
  const table = new Surface(128, 96);
  for (const x of [10, 110]) table.rect(x, 58, 8, 18, "oak", (i) => [6, 5, 5, 4, 4, 3, 2, 1][i]);
  table.rect(4, 24, 120, 34, "oak", (i, j) => (j === 0 || i === 0 ? 6 : j % 8 === 7 ? 3 : i > 112 ? 4 : 5));
  table.rect(4, 58, 120, 7, "oak", (_, j) => [6, 4, 3, 3, 3, 2, 1][j]);
  table.outline();
  table.rect(42, 30, 40, 20, "bone", (i, j) => (i === 39 || j === 19 ? 3 : 5));
  table
    .line(48, 44, 60, 36, "red", 3)
    .line(60, 36, 74, 41, "red", 3)
    .stamp(72, 38, ["3.3", ".3.", "3.3"], "red");
  table.stamp(46, 34, [".44.", "4444", ".44."], "leaf").rect(62, 44, 12, 2, "water", 4);
  result.blit(table, 0, 0).blit(candle(), 6, 18).blit(candle(1), 90, 18);
  return result.floorShadow(12, 70, 112, 6);
}

const MEDALLION_SPACING = 20;
/** The distance from a medallion's center to the rug's edge. With less, the border would cut the medallion. */
const MEDALLION_ROOM = 13;

/**
 * Draws a rug in one piece, so that its border is continuous. `medallion` is the center of any of its medallions, from
 * which all others are spaced.
 */
function rug(
  width: number,
  height: number,
  medallion: { x: number; y: number },
  inside: (x: number, y: number) => number,
): Surface {
  const result = new Surface(width, height);
  const nearest = (position: number, from: number) =>
    from + Math.round((position - from) / MEDALLION_SPACING) * MEDALLION_SPACING;
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      // Measured at the pixel's center. A negative depth is outside the rug, and the pixel stays
      // unpainted.
      const depth = inside(x + 0.5, y + 0.5);
      if (depth < 0) continue;
      const center = { x: nearest(x, medallion.x), y: nearest(y, medallion.y) };
      // Tests the medallion's center rather than this pixel, so a medallion is drawn whole or not
      // at all. The border takes a depth of 8.5 and a medallion reaches 4 from its center, which
      // fits into 13. In `redRug`, the center at x = 30 has a depth of 24.5 and stays, while the
      // one at x = 10 has 4.5 and is dropped.
      const hasRoom = inside(center.x + 0.5, center.y + 0.5) >= MEDALLION_ROOM;
      const diamond = hasRoom ? Math.abs(x - center.x) + Math.abs(y - center.y) : Number.POSITIVE_INFINITY;
      // The bands go from the edge inward, and each test relies on the ones before it. On the
      // straight sides of `redRug`, where depths are 0.5, 1.5 and so on, they are 1, 2, 4 and 1
      // pixels wide.
      if (depth < 1) result.put(x, y, "red", 0);
      else if (depth < 3) result.put(x, y, "gold", 3);
      else if (depth < 7) result.put(x, y, "red", (x + y) % 8 < 3 && depth > 4 && depth < 6 ? 4 : 1);
      else if (depth < 8.5) result.put(x, y, "gold", 2);
      else
        result.put(
          x,
          y,
          diamond === 4 ? "gold" : "red",
          diamond === 4 ? 2 : diamond < 2 ? 4 : diamond < 4 ? 3 : 2,
        );
    }
  }
  return result;
}

export function redRug(): Surface {
  // The depth is the distance to the nearest of the four sides. The rug fills columns 6 to 153,
  // and the fringes below join it on both sides.
  const result = rug(160, 128, { x: 70, y: 63 }, (x, y) => Math.min(x - 6, 154 - x, y - 4, 122 - y));
  for (let y = 6; y < 122; y += 3) {
    result.rect(2, y, 4, 1, "gold", 4).rect(154, y, 4, 1, "gold", 3);
  }
  return result;
}

export function roundRug(): Surface {
  // The depth is 0 on the ellipse and 48 at its center. One step of depth is thus 1.25 pixels
  // sideways but about 0.9 up and down, which makes the border wider at the left and right.
  // Medallion centers at 54 and 74 lie evenly around the middle at 64, where the emblem goes.
  const result = rug(
    128,
    96,
    { x: 54, y: 48 },
    (x, y) => (1 - Math.hypot((x - 64) / 60, (y - 48) / 44)) * 48,
  );
  result.ball(64, 48, 16, 12, "gold", (a, b) => (Math.hypot(a, b) > 0.8 ? 3 : null));
  return result.stamp(58, 43, ["....55....", "..55445...", "5544444455", "..54444...", "...4..4..."], "gold");
}

export function clinicBed(): Surface {
  const result = new Surface(64, 96);
  // The bed is painted from head to foot, each layer over the end of the one before: the mattress
  // starts at row 26, above the headboard's last row, 29.
  result.rect(10, 8, 44, 22, "steel", (i, j) => (i < 4 || i > 39 || j < 4 ? 5 : j % 7 < 3 ? 4 : 1));
  result.rect(11, 26, 42, 56, "bone", (i) => (i > 38 ? 4 : 5));
  result.rect(15, 28, 34, 13, "bone", (i, j) => (j < 2 ? 6 : j > 10 || i > 31 ? 3 : 5));
  result.rect(10, 46, 44, 34, "leaf", (i, j) => (j < 5 ? 5 : i > 40 ? 2 : j % 11 === 10 ? 3 : 4));
  result.rect(10, 78, 44, 9, "steel", (_, j) => [6, 5, 4, 4, 3, 3, 2, 1, 0][j]);
  for (const x of [9, 50]) result.rect(x, 72, 5, 20, "steel", (i) => [5, 5, 4, 3, 1][i]);
  return result.outline().floorShadow(12, 84, 48, 10);
}

export function medicineCabinet(): Surface {
  const result = new Surface(64, 96);
  result.blit(shelf(64, 12), 0, 10);
  // Both doors are one rectangle, with column 27 as the dark seam. It falls at x = 31, the middle
  // of the cross and of the two handles.
  result.rect(4, 56, 56, 30, "plaster", (i, j) =>
    i === 0 || j === 0 ? 6 : i === 55 || j === 29 ? 2 : i === 27 ? 1 : 4,
  );
  result.rect(30, 62, 3, 12, "ruby", 3).rect(25, 66, 13, 4, "ruby", 3);
  for (const x of [22, 39]) result.rect(x, 76, 2, 5, "gold", 4);
  return result.outline();
}

export function forgeHearth(): Surface {
  const result = new Surface(96, 96);
  result.blit(hearth(2), 0, 0);
  const anvil = new Surface(40, 32);
  anvil.rect(10, 18, 18, 12, "oak", (i, j) => (j < 2 ? 5 : i > 14 ? 2 : 4));
  anvil.poly(corners("2,6 34,6 38,9 30,13 26,19 12,19 10,13 4,11"), "steel", (_, y) =>
    y < 8 ? 6 : y < 12 ? 4 : 2,
  );
  // Outlined on its own before it is placed, so that its edge also shows in front of the hearth.
  result.blit(anvil.outline(), 0, 62);
  return result;
}

/** A wall niche with shelves, for stamps of two by three cells. */
export function bookcase(): Surface {
  return new Surface(64, 96).blit(shelf(64, 1), 0, 10);
}

export function column(): Surface {
  const result = new Surface(64, 128);
  stones(result, 20, 30, 24, 82, "stone", 9);
  // Darkens the right five columns of the shaft, 39 to 43. It changes levels that are already
  // there, so it has to follow `stones`.
  for (let y = 30; y < 112; y++) for (let x = 0; x < 5; x++) result.add(43 - x, y, -1);
  for (const [y, half] of [
    [104, 18],
    [18, 17],
  ] as const) {
    drum(result, 32, y, half, 10, 4, "stone");
    result.ball(32, y, half, 4, "stone", (a, b) => (a + b < 0 ? 6 : 5));
  }
  beam(result, 22, 30, 20, 3, "stone");
  return result.outline().contact(36, 117, 21, 6);
}
