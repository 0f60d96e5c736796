import type { Rgba } from "@halvane/shared/pixels/colors";
import type { RampName } from "../../drawing/palette";
import type { Solid } from "../solid/solids";
import type { Frame, Vector } from "../solid/vectors";

export interface PartOptions {
  /** Parts of one group get no line between them unless there is a deep step. */
  readonly group?: string;
  /** How softly the solids melt into each other. */
  readonly blend?: number;
  /** Names another ramp for some places: trims, stripes, soles. */
  readonly paint?: (x: number, y: number, z: number) => RampName | undefined;
  /** Shades the part as if it bulged round a centre, so that hair locks don't break up the light. */
  readonly round?: { readonly center: Vector; readonly share: number };
  /** Light added in places: strands, folds, scratches. */
  readonly grain?: (x: number, y: number, z: number) => number;
  /** Light values where the ramp changes its tone. */
  readonly steps?: readonly [number, number, number, number];
  /** Smooths the tones into big patches. */
  readonly isCalm?: boolean;
  /** Above 1, thin things such as blades win their pixels against what lies around them. */
  readonly weight?: number;
  /** One tone instead of shading; such parts neither get nor throw shadows. */
  readonly flatTone?: number;
  readonly light?: number;
  readonly hasNoOutline?: boolean;
}

/** A few solids of one material that move together. */
export interface Part extends PartOptions {
  readonly id: string;
  readonly frame: Frame;
  readonly ramp: RampName;
  readonly solids: readonly Solid[];
}

/** Pixels placed by hand, such as faces. Letters name colours; other characters leave the picture alone. */
export interface Stamp {
  readonly x: number;
  readonly y: number;
  readonly rows: readonly string[];
  readonly colors: Readonly<Record<string, Rgba | undefined>>;
  /** Drawn only where one of these parts is seen. */
  readonly onParts: readonly string[];
}

export interface View {
  readonly width: number;
  readonly height: number;
  /** Where the figure's origin, the ground between its feet, falls. */
  readonly originX: number;
  readonly originY: number;
  /** Enlarges the model, not the pixels: lines stay one pixel thick. */
  readonly zoom: number;
}
