import type { Paint } from "../../drawing/paints";
import type { ContourStyle } from "../../terrain/contour";
import type { Surface } from "../../terrain/surface";
import type { WallLook } from "../../terrain/wall-tiles";

/** The ramp of the pack's own colour for one of its materials. */
type PaintOf = (materialId: string) => Paint;

interface Ground {
  readonly texture: Surface;
  readonly paint: Paint;
}

export interface Edge {
  /**
   * Soft edges are shared with the ground around them; the others keep within their own cells, so that any ground may
   * lie beside them. Without a radius their outline is as soft.
   */
  readonly outline: "soft" | { readonly inset: number; readonly radius?: number };
  readonly style: (outside: Ground, inside: Ground) => ContourStyle;
}

/** What one material of a pack looks like. Its colour comes from the pack's record. */
type SurfaceLook =
  | {
      /** A picture of 64 by 64 pixels that joins up with itself. */
      readonly texture: (paint: Paint, paintOf: PaintOf) => Surface;
      readonly edge?: Edge;
    }
  | { readonly wall: (paint: Paint, paintOf: PaintOf) => WallLook };

/** By material id without the pack's own. */
export type SurfaceLooks = Readonly<Record<string, SurfaceLook>>;
