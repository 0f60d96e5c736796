import Phaser from "phaser";
import { addDrawnTexture, createDrawing } from "./assets/drawn-texture";

const SIZE = 32;
const WHITE = "__WHITE";

/**
 * Phaser's built-in pictures are data URLs, which some sites' security policies (CSP) block. Phaser would wait for
 * them forever, so this draws replacements.
 */
export function replaceBlockedPictures({ textures }: Phaser.Game): void {
  textures.on(Phaser.Textures.Events.ERROR, (key: string) => {
    const drawing = createDrawing(SIZE, SIZE, (context) => {
      context.fillStyle = key === WHITE ? "#fff" : "transparent";
      context.fillRect(0, 0, SIZE, SIZE);
    });
    addDrawnTexture({ textures }, key, drawing);
  });
}
