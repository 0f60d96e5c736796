/*
 * Builds shop furniture as Surface values. The counter and the racks come from shared builders,
 * which get the wares as a callback or as lists, while the other pieces are painted here directly.
 * Small goods get canvases and outlines of their own and are blitted from back to front. Standing
 * pieces painted here end with a floor shadow, and the hanging one goes through onWall instead.
 */
import { corners } from "../corners";
import { counter } from "../objects/counters";
import { goods, rack } from "../objects/racks";
import { box, drum } from "../objects/shapes";
import type { Surface } from "../surface";
import { canvas, onWall } from "./canvas";

/** Furniture of Niko's shop. */

const tall = (thing: Surface) => canvas(3).blit(thing, 0, 96 - thing.h);

/** The counter with scales, a book and a jar of sweets. */
export const shopFront = () =>
  tall(
    counter({ top: "wood", front: "leaf", doors: 4 }, (things) => {
      things.rect(26, 4, 3, 18, "gold", (i) => 5 - i).rect(20, 21, 15, 3, "gold", (_, j) => 5 - j);
      // The beam spans columns 12 to 42 with the post in its middle, at 27. The pans at 14 and 40
      // are both 13 from it, so the scales balance.
      things.rect(12, 6, 31, 2, "gold", (_, j) => 5 - j * 2);
      for (const x of [14, 40])
        things
          .line(x, 8, x - 4, 14, "gold", 3)
          .line(x, 8, x + 4, 14, "gold", 3)
          .ball(x, 15, 6, 2.6, "gold", 5);
      things.rect(52, 17, 18, 9, "bone", (i, j) => (i === 9 ? 2 : j === 8 ? 3 : 6));
      for (const x of [54, 63]) things.rect(x, 19, 5, 1, "ink", 1).rect(x, 22, 4, 1, "ink", 1);
      // One level per column: the 6 in column 1 is a streak of light on the glass. The width must
      // match the ten entries.
      things.rect(76, 10, 10, 14, "cyan", (i, j) => (j < 2 ? 6 : [4, 6, 4, 4, 4, 4, 3, 3, 2, 1][i]));
      for (const [x, y, ramp] of [
        [78, 19, "ruby"],
        [81, 20, "gold"],
        [79, 16, "pink"],
        [82, 16, "leaf"],
      ] as const)
        things.rect(x, y, 3, 3, ramp, 4);
      // Drawn after the jar because it covers the jar's top row, and one column wider than the jar
      // on either side.
      things.rect(75, 8, 12, 3, "wood", (_, j) => 5 - j);
    }),
  );

export const jarRack = () =>
  rack("wood", goods(["jar", "can", "bottle", "jar"], ["cyan", "ruby", "gold", "leaf", "violet", "bone"]), {
    boards: 4,
    seed: 4,
  });

export const toolShelves = () =>
  rack("wood", goods(["box", "bundle", "box", "bundle", "book"], ["sand", "rust", "blue", "straw", "red"]), {
    boards: 3,
    seed: 11,
  });

/** Onions, a ham and a lantern from one pole under the ceiling. */
export function hangingFood(): Surface {
  const result = canvas(2);
  result.rect(2, 36, 60, 4, "oak", (_, j) => [6, 5, 3, 1][j]);
  for (const x of [5, 55]) result.rect(x, 32, 4, 9, "steel", (i) => 5 - i);
  for (const x of [14, 50]) {
    result.rect(x, 40, 1, 26, "straw", 4);
    // Onions swing 2 left and 3 right of the string in turn. They are 6 rows apart with a radius
    // of 4, so each overlaps the one above.
    for (const [step, y] of [46, 52, 58, 64].entries())
      result.ball(x + (step % 2 ? 3 : -2), y, 4, 4, "ember", (a, b) =>
        a + b < -0.4 ? 5 : a + b > 0.6 ? 2 : 4,
      );
  }
  result.rect(32, 40, 1, 7, "straw", 4);
  result.ball(32, 57, 8, 10, "pink", (a, b) => (a + b < -0.5 ? 5 : a + b > 0.6 ? 1 : b < -0.6 ? 5 : 3));
  result.rect(31, 66, 3, 7, "bone", (i) => 6 - i);
  return onWall(result);
}

/** A table with equal rations. */
export function rationTable(): Surface {
  const result = canvas(3);
  box(result, 3, 52, 90, 15, 21, "wood", { boards: 15 });
  result.rect(16, 51, 64, 17, "red", (i, j) =>
    j > 14 ? 5 : i === 0 || i === 63 ? 5 : (i + j) % 8 < 1 ? 4 : 3,
  );
  result.outline();
  // The last loaf lies higher and between the others, so it must stay last to rest on top of them.
  for (const [x, y] of corners("13,54 25,55 19,49")) {
    const loaf = canvas(3);
    loaf.ball(x, y, 8, 4.8, "rust", (a, b) => (a + b < -0.5 ? 5 : b > 0.4 ? 2 : 4)).outline();
    for (const cut of [-4, 0, 4]) loaf.line(x + cut - 1, y - 2, x + cut + 1, y + 1, "sand", 6);
    result.blit(loaf, 0, 0);
  }
  const kettle = canvas(3);
  drum(kettle, 48, 44, 12, 13, 4, "steel");
  // The contents are painted after the outline, so no dark line separates them from the rim. The
  // same holds for the handle, which is added just before the blit.
  kettle
    .ball(48, 44, 13, 4.6, "steel", (a, b) => (a + b < 0 ? 6 : 4))
    .outline()
    .ball(48, 44, 10, 3, "ember", 3);
  result.blit(kettle.line(53, 43, 59, 32, "wood", 5, 2), 0, 0);
  // The first two parcels fill columns 65 to 74 and 75 to 84. The third covers 70 to 79 and
  // overlaps their top two rows, so it has to come last.
  for (const [x, y] of corners("70,59 80,59 75,52")) {
    const parcel = canvas(3);
    parcel.rect(x - 5, y - 7, 10, 9, "sand", (i, j) => (i === 0 || j === 0 ? 5 : i === 9 || j === 8 ? 1 : 4));
    parcel.rect(x - 1, y - 7, 2, 9, "ruby", 4).rect(x - 5, y - 4, 10, 1, "ruby", 4);
    result.blit(parcel.outline({ lit: 2, dark: 1 }), 0, 0);
  }
  return result.floorShadow(8, 87, 86, 6, 2);
}

export function produceBins(): Surface {
  const result = canvas(3);
  box(result, 3, 66, 90, 4, 19, "wood", { boards: 30 });
  for (const [index, x] of [4, 34, 64].entries()) {
    result.rect(x, 44, 28, 25, "wood", (i, j) =>
      i === 0 || j === 0 ? 6 : i === 27 || j > 22 ? 1 : j > 19 ? 4 : 2,
    );
    // Needs one ramp per bin: a fourth x position without a fourth name would give undefined,
    // which the assertion hides from the compiler.
    const ramp = (["ember", "leaf", "pink"] as const)[index]!;
    // Rows go from back to front, so nearer balls cover those behind; the middle row is shifted by
    // one pixel to break the grid.
    for (let row = 0; row < 3; row++)
      for (let column = 0; column < 4; column++)
        result.ball(x + 5 + column * 6 + (row % 2), 49 + row * 6, 3.6, 3.4, ramp, (a, b) =>
          a + b < -0.5 ? 5 : a + b > 0.7 ? 1 : 3,
        );
    result
      .rect(x + 8, 73, 12, 7, "bone", (i, j) => (i === 11 || j === 6 ? 3 : 6))
      .rect(x + 10, 76, 7, 1, "ink", 2);
  }
  return result.outline().floorShadow(7, 89, 86, 5, 2);
}
