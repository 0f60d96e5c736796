import { type ColorValue, fromHex, type Rgba, toRgba } from "@halvane/shared/pixels/colors";
import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { INK, RAMPS, type RampName } from "../drawing/palette";

/** The materials of a drawing whose colours a design chooses. */
export type OwnRamp = Extract<RampName, `own-${string}`>;

export interface DesignColors {
  readonly materials: Partial<Readonly<Record<OwnRamp, ColorValue>>>;
  readonly outline: string;
}

const VIOLET: Rgba = [58, 30, 92, 255];
const SUNLIGHT: Rgba = [255, 236, 160, 255];

const blend = (from: Rgba, to: Rgba, share: number): Rgba => [
  Math.round(from[0] + (to[0] - from[0]) * share),
  Math.round(from[1] + (to[1] - from[1]) * share),
  Math.round(from[2] + (to[2] - from[2]) * share),
  255,
];

/** The seven levels of one colour; as in the palette, shades drift to violet and lights to yellow. */
function materialRamp(color: ColorValue, outline: string): readonly Rgba[] {
  const [red, green, blue] = toRgba(color);
  const base: Rgba = [red, green, blue, 255];
  // Dark colours keep their hue when they catch the light; adding the same to every channel would turn them grey.
  const lit = (factor: number, plus: number): Rgba => [
    Math.min(255, base[0] * factor + plus),
    Math.min(255, base[1] * factor + plus),
    Math.min(255, base[2] * factor + plus),
    255,
  ];
  const deep = blend(lit(0.5, 0), VIOLET, 0.24);
  return [
    blend(deep, fromHex(outline), 0.72),
    deep,
    blend(lit(0.74, 0), VIOLET, 0.12),
    base,
    blend(lit(1.28, 12), SUNLIGHT, 0.12),
    blend(lit(1.44, 22), SUNLIGHT, 0.26),
    blend(lit(1.5, 24), SUNLIGHT, 0.5),
  ];
}

/** A colour as it lies in memory, for a whole pixel at a time. */
const packed = (color: Rgba) => new Uint32Array(new Uint8Array(color).buffer)[0]!;

/** Gives a drawing its colours. The drawing itself stays as it is, for the next colours. */
export function colorDrawing(drawing: ImageBuffer, { materials, outline }: DesignColors): ImageBuffer {
  const colors = new Map([[packed(INK), packed(fromHex(outline))]]);
  for (const [ramp, color] of Object.entries(materials) as [OwnRamp, ColorValue][]) {
    materialRamp(color, outline).forEach((level, index) => {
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
