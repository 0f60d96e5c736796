/*
 * Draws faces that stand in for the usual features. `drawPortrait` calls a mask after the head and
 * its marks, and then leaves out eyes, mouth, nose, brows and ear. Both masks therefore draw onto
 * a finished head and go from large surfaces to fine lines.
 */
import type { RampName } from "../../drawing/palette";
import type { Worn } from "./portrait";
import { outline, oval, places } from "./shapes";

export const skullFace =
  (bone: RampName, spark: RampName): Worn =>
  (card) => {
    card.shape(outline("36,68 42,76 40,86 48,80"), bone, { line: null, tone: 1 });
    card.shape(outline("84,66 80,78 76,88 70,80"), bone, { line: null, tone: 1 });
    for (const [x, width] of [
      [46, 7.6],
      [70, 9.4],
    ] as const) {
      card.shape(oval(x, 63, width, 9.4, 0.1), "ink", { tone: 1, line: 0 });
      // The spark has to follow the socket or it would vanish. It sits one pixel left of and below
      // the socket's middle.
      card.shape(oval(x - 1, 64, 2.4, 2.6), spark, {
        line: null,
        tone: (px, py) => (Math.hypot(px - x + 1, py - 64) < 1.3 ? 6 : 4),
      });
      card.line(places(`${x - width},53 ${x},50 ${x + width},54`), bone, 5);
    }
    card.shape(outline("57,70! 53,79! 57,77 62,79!"), "ink", { tone: 1, line: 0 });
    card.shape(outline("44,84! 72,84! 70,93! 47,93!"), bone, { tone: 5, line: 1 });
    // Draws six gaps, from x 48 to 68, over the plate of teeth. The ink line after them splits the
    // plate into an upper and a lower row.
    for (let x = 48; x < 71; x += 4) card.line(places(`${x},84 ${x},93`), bone, 1);
    card.line(places("45,88 71,88"), "ink", 1);
    card.line(places("74,30 70,40 75,46 71,52"), bone, 1);
  };

/** A machine's face with plates and seams. The eyes come from the headgear. */
export const machineFace =
  (metal: RampName, light: RampName): Worn =>
  (card) => {
    // A dark line with a bright one just right of it reads as a groove.
    card.line(places("62,16 61,50"), metal, 1).line(places("63,16 62,50"), metal, 5);
    card.line(places("40,76 52,80 76,80 84,74"), metal, 1, 2);
    for (const y of [84, 87]) card.line(places(`50,${y} 66,${y}`), "ink", 1, 1);
    for (const [x, y] of [
      [42, 46],
      [82, 46],
      [78, 84],
    ] as const)
      card.shape(oval(x, y, 1.7, 1.7), metal, { tone: 5, line: 1 });
    card
      .shape(oval(90, 62, 5, 7), metal, { tone: 2 })
      .shape(oval(90, 62, 2, 3), light, { tone: 4, line: null });
  };
