import type { Rgba } from "@halvane/shared/pixels/colors";
import type { RampName } from "../../drawing/palette";
import type { Solid } from "../solid/solids";
import type { Frame, Vector } from "../solid/vectors";

export interface PartOptions {
  /** Parts of the same group have no line between them, except at a large depth difference. */
  readonly group?: string;
  /** Radius within which the solids blend into each other (smooth union). */
  readonly blend?: number;
  /** Returns a different ramp for some positions: trims, stripes, soles. */
  readonly paint?: (x: number, y: number, z: number) => RampName | undefined;
  /** Shades the part as if it were a ball around this center, so that locks of hair have even light. */
  readonly round?: { readonly center: Vector; readonly share: number };
  /** Additional light by position: strands, folds, scratches. */
  readonly grain?: (x: number, y: number, z: number) => number;
  /** The light values at which the tone changes. */
  readonly steps?: readonly [number, number, number, number];
  /** Smooths the tones into larger areas. */
  readonly isCalm?: boolean;
  /** Values above 1 enlarge thin parts such as blades, which would otherwise have gaps. */
  readonly weight?: number;
  /** A single tone instead of shading. Such parts neither cast nor receive shadows. */
  readonly flatTone?: number;
  readonly light?: number;
  readonly hasNoOutline?: boolean;
}

/** Solids of the same material that move together. */
export interface Part extends PartOptions {
  readonly id: string;
  readonly frame: Frame;
  readonly ramp: RampName;
  readonly solids: readonly Solid[];
}

/** Pixels drawn by hand, such as faces. Letters are colors; other characters are transparent. */
export interface Stamp {
  readonly x: number;
  readonly y: number;
  readonly rows: readonly string[];
  readonly colors: Readonly<Record<string, Rgba | undefined>>;
  /** Only visible on these parts. */
  readonly onParts: readonly string[];
}

export interface View {
  readonly width: number;
  readonly height: number;
  /** The pixel of the figure's origin, the ground between its feet. */
  readonly originX: number;
  readonly originY: number;
  /** Scales the model, not the pixels: lines stay one pixel wide. */
  readonly zoom: number;
}
