import type Phaser from "phaser";

/** In each direction. */
const PLACES_LOOKED_AT = 9;
const OPAQUE = 250;

/** Whether nothing is seen through the picture. A frame, or drops on a window pane, leave its middle free. */
export function isWholePicture({ texture, name, width, height }: Phaser.Textures.Frame): boolean {
  const steps = Array.from({ length: PLACES_LOOKED_AT }, (_, step) => (step + 0.5) / PLACES_LOOKED_AT);
  const alphaAt = (x: number, y: number) =>
    texture.manager.getPixelAlpha(Math.floor(x * width), Math.floor(y * height), texture.key, name);
  return steps.every((y) => steps.every((x) => (alphaAt(x, y) ?? 0) >= OPAQUE));
}
