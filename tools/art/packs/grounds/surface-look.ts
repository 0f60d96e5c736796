import type { Paint } from "../../drawing/paints";
import type { ContourStyle } from "../../terrain/contour";
import type { Surface } from "../../terrain/surface";
import type { WallLook } from "../../terrain/wall-tiles";

/** Returns the color ramp of one of the pack's materials. */
type PaintOf = (materialId: string) => Paint;

interface Ground {
  readonly texture: Surface;
  readonly paint: Paint;
}

export interface Edge {
  /**
   * Soft edges are shared with the ground around them. Other edges stay within their own cells, so that any ground
   * can be next to them. Without a `radius`, they have the same curves as soft edges.
   */
  readonly outline: "soft" | { readonly inset: number; readonly radius?: number };
  readonly style: (outside: Ground, inside: Ground) => ContourStyle;
}

/** The look of one material. Its color comes from the pack's record. */
type SurfaceLook =
  | {
      /** A seamless texture of 64 × 64 pixels. */
      readonly texture: (paint: Paint, paintOf: PaintOf) => Surface;
      readonly edge?: Edge;
    }
  | { readonly wall: (paint: Paint, paintOf: PaintOf) => WallLook };

/** Looks by material id, without the pack's prefix. */
export type SurfaceLooks = Readonly<Record<string, SurfaceLook>>;
