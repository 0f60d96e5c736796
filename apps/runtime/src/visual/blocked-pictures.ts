import Phaser from "phaser";
import { createDrawing } from "./assets/drawn-texture";

const SIZE = 32;
const WHITE = "__WHITE";

/**
 * Phaser's built-in pictures are data URLs, which some sites' security policies (CSP) block. Phaser would wait for
 * them forever, so this draws replacements.
 */
export function replaceBlockedPictures({ textures }: Phaser.Game): void {
  textures.on(Phaser.Textures.Events.ERROR, (key: string) => {
    const drawing = createDrawing(SIZE, SIZE);
    drawing.fillStyle = key === WHITE ? "#fff" : "transparent";
    drawing.fillRect(0, 0, SIZE, SIZE);
    textures.addImage(key, drawing.canvas as unknown as HTMLImageElement);
  });
}
