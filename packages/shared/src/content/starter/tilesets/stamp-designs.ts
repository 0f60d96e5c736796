import type { LayerRole } from "../../../model/tilesets";
import designs from "../pictures/stamp-designs.json";

/**
 * One stamp from the drawing program. In `cells`, "f" is in front of characters, "d" is behind them and "." is empty;
 * in `solid`, "x" blocks.
 */
export interface ArtStampDesign {
  key: string;
  name: string;
  category: string;
  cells: string[];
  solid: string[];
}

const rowsOf = (text: string) => text.split(" ");

export const ART_STAMP_DESIGNS: readonly ArtStampDesign[] = designs.map((design) => ({
  ...design,
  cells: rowsOf(design.cells),
  solid: rowsOf(design.solid),
}));

export interface ArtStampCell {
  design: ArtStampDesign;
  x: number;
  y: number;
  layer: LayerRole;
  solid: boolean;
  /** The cell's number within its design, starting at 1. */
  number: number;
}

const LAYERS: Readonly<Record<string, LayerRole>> = { f: "foreground", d: "details" };

/** The drawn cells of all designs, in the order of their tile ids. */
export function artStampCells(): ArtStampCell[] {
  return ART_STAMP_DESIGNS.flatMap((design) => {
    let number = 0;
    return design.cells.flatMap((row, y) =>
      [...row].flatMap((letter, x) => {
        const layer = LAYERS[letter];
        if (!layer) return [];
        number += 1;
        return [{ design, x, y, layer, solid: design.solid[y]![x] === "x", number }];
      }),
    );
  });
}
