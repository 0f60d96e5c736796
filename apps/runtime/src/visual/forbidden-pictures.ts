import Phaser from "phaser";
import { createDrawing } from "./assets/drawn-texture";

const SIZE = 32;
const WHITE = "__WHITE";

/**
 * The engine's own pictures are data in its script, and the policy of some sites forbids to show such: it would wait for
 * them for ever. Drawn ones take their place.
 */
export function drawForbiddenPictures({ textures }: Phaser.Game): void {
  textures.on(Phaser.Textures.Events.ERROR, (key: string) => {
    const drawing = createDrawing(SIZE, SIZE);
    drawing.fillStyle = key === WHITE ? "#fff" : "transparent";
    drawing.fillRect(0, 0, SIZE, SIZE);
    textures.addImage(key, drawing.canvas as unknown as HTMLImageElement);
  });
}
