import Phaser from "phaser";
import { addDrawnTexture, createDrawing } from "../assets/drawn-texture";

/** One color stop of a round picture: `at` is 0 in the middle and 1 at the edge. */
type Step = readonly [at: number, opacity: number];

/** Draws a soft disc when it is first needed. It is shown at any size, so its edge must be smooth. */
export function softDisc(
  scene: Phaser.Scene,
  key: string,
  size: number,
  steps: readonly Step[],
  color = 0xffffff,
): string {
  if (scene.textures.exists(key)) return key;
  const drawing = createDrawing(size, size, (context) => {
    const middle = size / 2;
    const shades = context.createRadialGradient(middle, middle, 0, middle, middle, middle);
    const channels = `${color >> 16} ${(color >> 8) & 255} ${color & 255}`;
    for (const [at, opacity] of steps) shades.addColorStop(at, `rgb(${channels} / ${opacity})`);
    context.fillStyle = shades;
    context.fillRect(0, 0, size, size);
  });
  addDrawnTexture(scene, key, drawing).setFilter(Phaser.Textures.FilterMode.LINEAR);
  return key;
}
