/*
 * Builds wall pieces and standing furniture from layered shapes. The board and the banner end in
 * onWall, which adds outline and shadow. The tablet, the benches and the lectern call outline
 * themselves, before small details such as lettering or emblems, so these keep their plain edges.
 * The lists of levels hold one value per row or column of their rectangle and must change along
 * with its size.
 */
import { corners } from "../corners";
import { candle } from "../objects/fires";
import { box } from "../objects/shapes";
import { banner } from "../objects/street";
import type { Surface } from "../surface";
import { canvas, onWall } from "./canvas";

/** Furniture of the meeting hall. */

/** A map of the valley with pins and notes. */
export function planningBoard(): Surface {
  const result = canvas(3);
  result.rect(2, 33, 92, 48, "wood", (i, j) => (i < 2 || j < 2 ? 6 : i > 89 || j > 45 ? 1 : 4));
  result.rect(6, 37, 84, 40, "rust", (i, j) => (j === 0 || i === 0 ? 1 : (i * 7 + j * 3) % 23 === 0 ? 4 : 3));
  result.rect(30, 39, 40, 35, "bone", (i, j) => (i > 37 || j > 32 ? 3 : 5));
  result.outline();
  result.poly(corners("33,43 45,41 48,52 38,56 32,51"), "leaf", (x, y) => ((x + y) % 5 ? 4 : 3));
  result.line(33, 66, 45, 62, "water", 3, 2).line(45, 62, 52, 68, "water", 3, 2);
  result.line(40, 60, 52, 52, "ruby", 3).line(52, 52, 64, 46, "ruby", 3);
  // The marker covers the point at 52, 52 where the two parts of the route meet.
  result.stamp(61, 43, ["3.3", ".3.", "3.3"], "ruby").rect(51, 51, 3, 3, "blue", 3);
  result.rect(57, 58, 5, 4, "red", 4).rect(63, 61, 4, 4, "blue", 4);
  for (const [x, y, height] of [
    [9, 40, 14],
    [10, 58, 15],
    [73, 41, 12],
    [74, 57, 16],
  ] as const) {
    result.rect(x, y, 15, height, "bone", (i, j) => (j === height - 1 || i > 12 ? 3 : 6));
    // Lines of writing start four pixels down and repeat every three, as long as two rows stay
    // free at the bottom. A note of height 12 gets two lines, height 16 gets four.
    for (let line = 4; line < height - 2; line += 3) result.rect(x + 3, y + line, 8, 1, "ink", 2);
    result.rect(x + 6, y, 3, 2, "ruby", 4);
  }
  return onWall(result);
}

/** An oak tablet with the founders' names and candles. */
export function honorTablet(): Surface {
  const result = canvas(3);
  box(result, 6, 64, 84, 9, 17, "oak", { base: 4 });
  result.rect(12, 26, 72, 40, "oak", (i, j) => (i < 3 || j < 3 ? 6 : i > 68 || j > 36 ? 1 : 4));
  result.poly(corners("10,27 48,15 86,27"), "oak", (x, y) => (y < 19 ? 6 : x < 48 ? 5 : 3));
  result.rect(17, 31, 62, 31, "night", (i, j) => (i === 0 || j === 0 ? 0 : 2)).outline();
  for (const [index, x] of [21, 51].entries())
    for (const [row, y] of [35, 43, 51].entries()) {
      // The six widths belong to the left column first, then to the right one: index 1, row 0
      // takes the fourth value, 18.
      const width = [17, 14, 19, 18, 15, 10][index * 3 + row]!;
      // Every fifth column stays empty, which breaks the bar into something like letters.
      result.rect(x, y, width, 3, "gold", (i, j) => (i % 5 === 4 ? null : j === 1 ? 5 : 4));
      // Adds a short second line to all names except the last one, where index + row is 3.
      if (index + row < 3) result.rect(x, y + 5, 9, 1, "gold", 2);
    }
  result.ball(48, 22, 3.6, 3.6, "gold", (a, b) => (a + b < 0 ? 5 : 3));
  for (const [step, x] of [-1, 17, 49, 65].entries()) result.blit(candle(step % 2), x, 43);
  // Digits in the stamp are levels of pink, but 3 and 2 are redirected to leaf, so the flower has
  // a green stem.
  for (const x of [39, 50])
    result.stamp(x, 60, [".5.5.", "55455", ".545.", "..3..", ".232."], "pink", {
      3: ["leaf", 4],
      2: ["leaf", 3],
    });
  return result.floorShadow(10, 90, 80, 5, 2);
}

/**
 * Moves the cloth 30 pixels down, to the height of the wall. onWall then gives it outline and
 * shadow.
 */
export const wallBanner = (): Surface => onWall(canvas(1).blit(banner("red"), 0, 30));

/** Benches seen from behind, because they face the table. */
export function bench(): Surface {
  const result = canvas(3);
  result.rect(5, 54, 86, 9, "wood", (i, j) => (j === 0 ? 6 : i > 82 ? 3 : j > 6 ? 3 : 5));
  // The posts come after the upper board and stand in front of it, two pixels higher. The lower
  // boards follow later and cover the posts.
  for (const x of [8, 45, 83]) result.rect(x, 52, 5, 36, "wood", (i) => [6, 5, 4, 2, 1][i]);
  // The right end is one level darker. The lowest value in the list is 1, so the result doesn't
  // fall below 0.
  result.rect(5, 66, 86, 8, "wood", (i, j) => [5, 4, 4, 3, 3, 3, 2, 1][j]! - (i > 82 ? 1 : 0));
  result.rect(3, 74, 90, 5, "wood", (_, j) => [4, 3, 2, 1, 0][j]);
  return result.outline().floorShadow(8, 86, 84, 6, 2);
}

export function lectern(): Surface {
  const result = canvas(1);
  result.rect(9, 58, 14, 28, "oak", (i, j) => (i === 0 || j === 0 ? 6 : i > 11 ? 2 : 4));
  result.rect(5, 85, 22, 4, "oak", (_, j) => [6, 4, 3, 1][j]);
  result.poly(corners("3,50 29,50 27,60 5,60"), "oak", (_, y) => (y < 52 ? 6 : y > 58 ? 2 : 5)).outline();
  result.rect(8, 51, 13, 7, "bone", (i, j) => (i === 6 ? 3 : j === 6 ? 3 : 6));
  // The bell is drawn apart so that it gets its own, softer outline where it overlaps the desk.
  const bell = canvas(1);
  bell
    .ball(25, 48, 4, 5, "gold", (a, b) => (b > 0.5 ? null : a + b < -0.3 ? 6 : 4))
    .rect(21, 49, 9, 2, "gold", 3);
  result.stamp(12, 64, ["..5..", "55555", ".555.", ".5.5."], "gold");
  return result.blit(bell.outline({ lit: 2, dark: 1 }), 0, 0).contact(18, 88, 12, 3);
}
