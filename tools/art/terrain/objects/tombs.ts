/*
 * Draws the stone monuments of a graveyard, each on a new surface of its own. Large blocks come
 * first, then carvings and ornaments, then the outline, and last the shadow on the ground.
 */
import { corners } from "../corners";
import { Surface } from "../surface";

/** A headstone or a cross, with grass at its foot. */
export function grave(shape: "headstone" | "cross" = "headstone") {
  const thing = new Surface(32, 48);
  if (shape === "headstone") {
    thing.rect(7, 16, 18, 26, "stone", (i) => (i < 2 ? 5 : i > 14 ? 2 : 3));
    // Null leaves the slab below as it is, so only the upper part of the ball is drawn and forms
    // the round top.
    thing.ball(16, 17, 9, 9, "stone", (a, b) => (b > 0.1 ? null : a + b < -0.8 ? 5 : a > 0.6 ? 2 : 4));
    thing.rect(14, 15, 3, 11, "stone", (i) => (i ? 1 : 0));
    thing.rect(11, 18, 9, 3, "stone", 1);
    for (const y of [30, 33]) thing.rect(11, y, 10, 1, "stone", 1);
  } else {
    thing.rect(13, 8, 7, 34, "stone", (i) => [5, 4, 4, 3, 3, 2, 1][i]);
    thing.rect(5, 15, 23, 7, "stone", (_i, j) => [5, 4, 4, 3, 3, 2, 1][j]);
  }
  // Both shapes share this base, which covers their feet.
  thing.rect(5, 39, 23, 5, "stone", (_i, j) => [5, 4, 3, 2, 1][j]);
  thing.stamp(21, 27, ["2.", ".2", "2.", ".2"], "stone");
  thing.outline();
  // The grass comes after the outline so that its blades get none.
  thing.stamp(3, 41, ["4..5", ".44.", "2121"], "turf");
  thing.stamp(24, 41, ["4..5", ".44.", "2121"], "turf");
  return thing.contact(18, 43, 14, 4);
}

/** A stone coffin with a sword on its lid. */
export function tomb() {
  const thing = new Surface(64, 96);
  thing.rect(9, 62, 46, 24, "stone", (i, j) =>
    j < 2 ? 1 : i % 15 === 0 ? 1 : i % 15 === 1 ? 4 : i > 38 ? 2 : 3,
  );
  thing.poly(corners("14,8 50,8 59,18 59,60 5,60 5,18"), "stone", (x, y) =>
    x < 9 || y < 11 ? 6 : x > 54 ? 3 : 5,
  );
  // The inner field is dark at the left and top, where the lid's border is light, so it looks
  // sunken.
  thing.poly(corners("17,12 47,12 54,20 54,56 10,56 10,20"), "stone", (x, y) => (x < 12 || y < 14 ? 2 : 4));
  thing.rect(5, 59, 54, 6, "stone", (_i, j) => [6, 5, 4, 3, 2, 0][j]);
  thing.rect(30, 18, 5, 34, "steel", (i) => [6, 5, 2, 4, 3][i]);
  thing.poly(corners("29,50 35,50 32,55"), "steel", 4);
  // The guard crosses the blade six rows below its start, which leaves a short grip above it.
  thing.rect(22, 24, 21, 4, "gold", (_i, j) => [5, 4, 3, 1][j]);
  thing.ball(32.5, 17, 3, 3, "gold", (a) => (a < 0 ? 5 : 3));
  thing.rect(5, 84, 54, 5, "stone", (_i, j) => [5, 4, 3, 2, 0][j]);
  return thing.outline().contact(35, 88, 31, 6);
}
