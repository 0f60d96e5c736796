/*
 * Draws panels, buttons and gauges in the colors of a piece's palette. Panels and buttons take the
 * same route: paints from `framePaints`, rings and corners from `frameStyle`, and the result from
 * `drawFrame`, with a different set of rings and a different middle. Gauges use only the paints
 * and build their own body around the rectangle that holds the fill.
 */
import type { GenreThemePiece } from "@halvane/shared/content/packs/planning/theme";
import type { HexPaint, Paint } from "../../drawing/paints";
import { Surface } from "../../terrain/surface";
import type { Genre } from "../genre";
import { drawFrame, framePaints, frameStyle } from "./frames";

/** The pieces of an interface theme, except for the title picture. */

/** A panel with a plain background for text. */
export function drawPanel(piece: GenreThemePiece, genre: Genre): Surface {
  const paints = framePaints(piece);
  const { rings, corner } = frameStyle(piece.frame, genre);
  const spoken = piece.piece === "dialogue";
  // Dialogue boxes have an additional line in the accent color.
  return drawFrame(piece, paints, rings, corner, () => [paints.panel, 3], spoken ? "accent" : undefined);
}

/** A button with a thin frame and light from above. */
export function drawButton(piece: GenreThemePiece, genre: Genre): Surface {
  const paints = framePaints(piece);
  const { thinRings, thinCorner } = frameStyle(piece.frame, genre);
  const face = piece.selected ? paints.accent : paints.frame;
  // `y` counts from the outer edge of the button, so the frame covers the first of the brighter
  // rows. At a height of 50, rows 0 to 13 are brighter when selected, and 0 to 14 otherwise.
  const middle = (_x: number, y: number): readonly [Paint, number] => {
    const share = y / piece.height;
    return [face, piece.selected ? (share < 0.28 ? 2 : 1) : share < 0.3 ? 2 : 1];
  };
  return drawFrame(piece, paints, thinRings, thinCorner, middle, piece.selected ? "accent" : undefined);
}

/**
 * The rectangle of the fill inside the gauge. `x` is also the length of the cap at either end, so
 * the caps fit exactly if the gauge is `width` plus twice `x` wide.
 */
interface Bounds {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

/**
 * Levels from the top of the fill to its bottom, spread over however many rows it has: 6 rows take
 * entries 0, 2, 4, 7, 9 and 11. The fill needs at least two rows, because its height less one is
 * the divisor.
 */
const SHEEN = [6, 5, 4, 4, 3, 3, 3, 2, 2, 2, 1, 1];

/** A full gauge. The game crops its fill to the current value. */
export function drawGauge(piece: GenreThemePiece, genre: Genre, bounds: Bounds): Surface {
  const { width, height, fill } = piece;
  const { frame, accent, ink } = framePaints(piece);
  const gauge = new Surface(width, height);
  const [right, below] = [bounds.x + bounds.width, bounds.y + bounds.height];
  gauge.rect(bounds.x - 2, 0, bounds.width + 4, height, frame, (_, j) =>
    j === 0 || j === height - 1 ? 0 : j < bounds.y ? 5 : 2,
  );
  // One pixel larger than the fill on each side, so an outline remains when the fill is painted
  // over it at the end.
  gauge.rect(bounds.x - 1, bounds.y - 1, bounds.width + 2, bounds.height + 2, ink, 1);
  for (const side of [-1, 1]) {
    const edge = side < 0 ? bounds.x - 1 : right;
    // `out` counts away from the fill, so the same code draws both caps as mirror images.
    for (let out = 0; out < bounds.x; out++) {
      const x = side < 0 ? edge - out : edge + out;
      // Number of rows trimmed at top and bottom. In fantasy the last four columns lose 1, 2, 3
      // and 4 rows, which rounds the tip. In the post-apocalyptic genre notches appear from column
      // 7 on, and otherwise the last three columns are trimmed.
      const slope =
        genre === "fantasy"
          ? Math.max(0, out - bounds.x + 5)
          : genre === "post-apocalyptic"
            ? [0, 1, 0, 0, 1, 0, 0, 2][out % 8]! * (out > 6 ? 1 : 0)
            : Math.max(0, out - bounds.x + 4);
      for (let y = slope; y < height - slope; y++) {
        const rim = y === slope || y === height - 1 - slope || out === bounds.x - 1;
        gauge.put(
          x,
          y,
          frame,
          rim ? 0 : y < slope + 3 ? 5 : y > height - slope - 4 ? 2 : out % 7 === 6 ? 2 : 4,
        );
      }
    }
    const stud = Math.round(edge + side * (bounds.x / 2));
    gauge.ball(stud + 0.5, height / 2, 2.6, 2.6, accent, (a, b) => (a + b < -0.2 ? 6 : 4));
  }
  const paint = fill as HexPaint;
  gauge.rect(
    bounds.x,
    bounds.y,
    bounds.width,
    bounds.height,
    paint,
    (_, j) => SHEEN[Math.round((j / (below - bounds.y - 1)) * (SHEEN.length - 1))],
  );
  return gauge;
}
