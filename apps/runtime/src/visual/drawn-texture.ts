import type Phaser from "phaser";

/**
 * A texture to draw into. Its canvas stays in the processor's memory: reading one back from the graphics card
 * at every upload would hold the game up.
 */
export function createDrawnTexture(
  scene: Phaser.Scene,
  key: string,
  width: number,
  height: number,
): Phaser.Textures.CanvasTexture {
  const canvas = document.createElement("canvas");
  canvas.width = width;
  canvas.height = height;
  const context = canvas.getContext("2d", { willReadFrequently: true });
  const texture = context && scene.textures.addCanvas(key, canvas);
  if (!texture) throw new Error("The game cannot be drawn: the browser makes no more textures.");
  context.imageSmoothingEnabled = false;
  return texture;
}
