import { createImage, type ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { INK } from "./palette";
import { alphaAt, pastePicture, setPixel } from "./picture";

/**
 * Adds an outline of one pixel, so that light colors stand out from light ground. The upper side, toward the light,
 * has the color `lit`.
 */
export function withOutline(image: ImageBuffer, color = INK, lit = color): ImageBuffer {
  const rimmed = createImage(image.width, image.height);
  for (let y = 0; y < image.height; y++) {
    for (let x = 0; x < image.width; x++) {
      const isAbove = alphaAt(image, x, y + 1) > 0;
      const touches =
        isAbove || alphaAt(image, x, y - 1) || alphaAt(image, x - 1, y) || alphaAt(image, x + 1, y);
      if (touches) setPixel(rimmed, x, y, isAbove ? lit : color);
    }
  }
  pastePicture(rimmed, image, 0, 0);
  return rimmed;
}
