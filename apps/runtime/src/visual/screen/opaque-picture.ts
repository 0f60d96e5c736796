import type Phaser from "phaser";

/** The number of sample points in each direction. */
const SAMPLES = 9;
const OPAQUE = 250;

/**
 * Whether the picture is fully opaque. It is sampled all over, because a frame, for example, is only transparent in
 * the middle.
 */
export function isOpaquePicture({ texture, name, width, height }: Phaser.Textures.Frame): boolean {
  const steps = Array.from({ length: SAMPLES }, (_, step) => (step + 0.5) / SAMPLES);
  const alphaAt = (x: number, y: number) =>
    texture.manager.getPixelAlpha(Math.floor(x * width), Math.floor(y * height), texture.key, name);
  return steps.every((y) => steps.every((x) => (alphaAt(x, y) ?? 0) >= OPAQUE));
}
