import { type ColorValue, fromHex, type Rgba, toRgba } from "@halvane/shared/pixels/colors";
import { INK, RAMPS, type Ramp, type RampName } from "./palette";

/**
 * A hex color from a record. With the prefix "ground", its levels have less contrast, so that characters and objects
 * stand out.
 */
export type HexPaint = `#${string}` | `ground #${string}`;
/** A material to draw with: a color ramp of the palette, or a color from which a ramp is created. */
export type Paint = RampName | HexPaint;

const VIOLET: Rgba = [58, 30, 92, 255];
const SUNLIGHT: Rgba = [255, 236, 160, 255];

const blend = (from: Rgba, to: Rgba, share: number): Rgba => [
  Math.round(from[0] + (to[0] - from[0]) * share),
  Math.round(from[1] + (to[1] - from[1]) * share),
  Math.round(from[2] + (to[2] - from[2]) * share),
  255,
];

// Changes the brightness but keeps the hue. Only adding to every channel would make dark colors gray.
const lit = ([red, green, blue]: Rgba, factor: number, plus = 0): Rgba => [
  Math.min(255, red * factor + plus),
  Math.min(255, green * factor + plus),
  Math.min(255, blue * factor + plus),
  255,
];

/**
 * Creates a ramp of seven levels from a color. As in the palette, shadows are more violet and highlights more yellow.
 */
export function colorRamp(color: ColorValue, outline: Rgba = INK): Ramp {
  const [red, green, blue] = toRgba(color);
  const base: Rgba = [red, green, blue, 255];
  const deep = blend(lit(base, 0.5), VIOLET, 0.24);
  return [
    blend(deep, outline, 0.72),
    deep,
    blend(lit(base, 0.74), VIOLET, 0.12),
    base,
    blend(lit(base, 1.28, 12), SUNLIGHT, 0.12),
    blend(lit(base, 1.44, 22), SUNLIGHT, 0.26),
    blend(lit(base, 1.5, 24), SUNLIGHT, 0.5),
  ];
}

/** Creates a ramp for grounds, with little contrast between levels 2 and 4. */
function groundRamp(color: ColorValue): Ramp {
  const [red, green, blue] = toRgba(color);
  const base: Rgba = [red, green, blue, 255];
  return [
    blend(lit(base, 0.36), VIOLET, 0.3),
    blend(lit(base, 0.6), VIOLET, 0.18),
    blend(lit(base, 0.84), VIOLET, 0.07),
    base,
    blend(lit(base, 1.08, 5), SUNLIGHT, 0.05),
    blend(lit(base, 1.22, 12), SUNLIGHT, 0.14),
    blend(lit(base, 1.34, 22), SUNLIGHT, 0.32),
  ];
}

const GROUND = "ground ";

export function paintRamp(paint: Paint): Ramp {
  if (paint in RAMPS) return RAMPS[paint as RampName];
  return paint.startsWith(GROUND)
    ? groundRamp(fromHex(paint.slice(GROUND.length)))
    : colorRamp(fromHex(paint));
}
