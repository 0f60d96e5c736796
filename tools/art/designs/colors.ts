import { type ColorValue, fromHex, type Rgba } from "@halvane/shared/pixels/colors";
import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { colorRamp } from "../drawing/paints";
import { INK, RAMPS, type RampName } from "../drawing/palette";

/** The materials of a drawing whose colours a design chooses. */
export type OwnRamp = Extract<RampName, `own-${string}`>;

export interface DesignColors {
  readonly materials: Partial<Readonly<Record<OwnRamp, ColorValue>>>;
  readonly outline: string;
}

/** A colour as it lies in memory, for a whole pixel at a time. */
const packed = (color: Rgba) => new Uint32Array(new Uint8Array(color).buffer)[0]!;

/** Gives a drawing its colours. The drawing itself stays as it is, for the next colours. */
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
