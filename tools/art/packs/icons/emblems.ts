/*
 * Holds small pixel patterns by motif and puts one in the lower right corner of an icon. In a
 * pattern, a digit is a level of the emblem's paint and a dot leaves the pixel empty. All patterns
 * are 7 × 7 pixels, which the fixed position relies on.
 */
import type { Paint } from "../../drawing/paints";
import { newIcon } from "../../icons/brushes";
import type { Surface } from "../../terrain/surface";

/**
 * Small symbols that distinguish items of the same kind, such as the contents of a potion or the element of a blade.
 */
const EMBLEMS: Readonly<Record<string, readonly [paint: Paint, rows: readonly string[]]>> = {
  down: ["ruby", ["..555..", "..565..", "..565..", "5566655", ".56665.", "..565..", "...5..."]],
  droplet: ["#9cbc44", ["...5...", "..555..", "..565..", ".56555.", ".56554.", ".55544.", "..444.."]],
  flame: ["fire", ["...3...", "..33..3", "3.343.3", "3344433", "3455543", "3456543", ".34543."]],
  frost: ["cyan", ["...5...", ".5.5.5.", "..565..", "5566655", "..565..", ".5.5.5.", "...5..."]],
  leaf: ["clover", ["....555", "..55554", ".555544", ".555454", ".554544", "5.5444.", "5......"]],
  light: ["gold", ["...6...", ".5.6.5.", "..666..", "6666666", "..666..", ".5.6.5.", "...6..."]],
  shadow: ["violet", ["..555..", ".5544..", "554....", "554....", "5554..5", ".555555", "..5555."]],
  skull: ["bone", [".55555.", "5555554", "5115114", "5515514", ".55554.", ".51514.", "......."]],
  spark: ["gold", ["...555.", "..565..", ".5655..", "5666655", "..5665.", "..565..", ".55...."]],
  up: ["clover", ["...5...", "..565..", ".56665.", "5566655", "..565..", "..565..", "..555.."]],
  wind: ["steel", ["..555..", ".....5.", "555555.", ".......", "5555555", "......5", "...555."]],
};

/** Adds an emblem with a dark outline in the corner that diagonal objects leave empty. */
export function withEmblem(icon: Surface, motif: string): Surface {
  // Must come before the lookup, because this motif has no pattern and would cause the error
  // below.
  if (motif === "none") return icon;
  const emblem = EMBLEMS[motif];
  if (!emblem) throw new Error(`Unknown emblem "${motif}".`);
  const [paint, rows] = emblem;
  // The emblem is drawn on an empty icon of its own, so that the outline follows its shape and not
  // that of the item.
  const sign = newIcon().stamp(23, 23, rows, paint);
  // The emblem covers 23 to 29, so its outline lies between 22 and 30.
  for (let y = 22; y < 32; y++) {
    for (let x = 22; x < 32; x++) {
      const near =
        sign.solid(x - 1, y) || sign.solid(x + 1, y) || sign.solid(x, y - 1) || sign.solid(x, y + 1);
      // Darkens empty pixels that touch the emblem on a side, not diagonally. The first row of the
      // arrow down fills 25 to 27 at height 23, so the same three pixels at height 22 become dark.
      if (near && !sign.solid(x, y)) icon.put(x, y, "night", 0);
    }
  }
  return icon.blit(sign, 0, 0);
}
