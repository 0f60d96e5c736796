import type { LayerRole } from "../../../model/tilesets";
import designs from "../pictures/stamp-designs.json";

/**
 * One stamp drawing as the drawing program cut it. In `cells` "f" is a cell above the figures, "d" one
 * beneath them and "." an empty one; in `solid` "x" blocks the way.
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
  /** Counts the cells of one design from 1. */
  number: number;
}

const LAYERS: Readonly<Record<string, LayerRole>> = { f: "foreground", d: "details" };

/** The drawn cells of all designs; a cell's place in this list numbers its tile. */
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
