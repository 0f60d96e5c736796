import { type ColorValue, fromHex, type Rgba } from "@halvane/shared/pixels/colors";
import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { colorRamp } from "../drawing/paints";
import { INK, RAMPS, type RampName } from "../drawing/palette";

/** Placeholder ramps that are replaced with the colors of a design. */
export type OwnRamp = Extract<RampName, `own-${string}`>;

export interface DesignColors {
  readonly materials: Partial<Readonly<Record<OwnRamp, ColorValue>>>;
  readonly outline: string;
}

/** A color as a 32-bit integer in memory order, to set a whole pixel at once. */
const packed = (color: Rgba) => new Uint32Array(new Uint8Array(color).buffer)[0]!;

/** Replaces a drawing's placeholders with colors. Returns a copy, so that the drawing can be colored again. */
export function colorDrawing(drawing: ImageBuffer, { materials, outline }: DesignColors): ImageBuffer {
  const colors = new Map([[packed(INK), packed(fromHex(outline))]]);
  for (const [ramp, color] of Object.entries(materials) as [OwnRamp, ColorValue][]) {
    colorRamp(color, fromHex(outline)).forEach((level, index) => {
      colors.set(packed(RAMPS[ramp][index]!), packed(level));
    });
  }
  const data = new Uint8ClampedArray(drawing.data);
  const pixels = new Uint32Array(data.buffer);
  pixels.forEach((pixel, index) => {
    if (pixel !== 0) pixels[index] = colors.get(pixel) ?? pixel;
  });
  return { ...drawing, data };
}
