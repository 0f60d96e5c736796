import type Phaser from "phaser";

/** The number of sample points in each direction. */
const PLACES_LOOKED_AT = 9;
const OPAQUE = 250;

/**
 * Whether the picture is fully opaque. It is sampled, because a frame or raindrops on a window are only transparent
 * in the middle.
 */
export function isWholePicture({ texture, name, width, height }: Phaser.Textures.Frame): boolean {
  const steps = Array.from({ length: PLACES_LOOKED_AT }, (_, step) => (step + 0.5) / PLACES_LOOKED_AT);
  const alphaAt = (x: number, y: number) =>
    texture.manager.getPixelAlpha(Math.floor(x * width), Math.floor(y * height), texture.key, name);
  return steps.every((y) => steps.every((x) => (alphaAt(x, y) ?? 0) >= OPAQUE));
}
