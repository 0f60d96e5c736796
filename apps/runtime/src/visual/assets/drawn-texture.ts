import type Phaser from "phaser";

/**
 * Creates a canvas for a texture. Its pixels stay in main memory, because reading them back from the graphics card is
 * slow.
 */
export function createDrawing(width: number, height: number): CanvasRenderingContext2D {
  const canvas = document.createElement("canvas");
  canvas.width = width;
  canvas.height = height;
  const context = canvas.getContext("2d", { willReadFrequently: true });
  if (!context) throw new Error("The browser can't create a canvas to draw the game.");
  context.imageSmoothingEnabled = false;
  return context;
}

/** Makes a texture from a finished drawing. If the drawing changes later, call `drawAgain`. */
export function addDrawnTexture(
  scene: Phaser.Scene,
  key: string,
  { canvas }: CanvasRenderingContext2D,
): Phaser.Textures.Texture {
  // Phaser accepts a canvas here, whatever the type says. Its own canvas textures keep a copy of every pixel.
  const texture = scene.textures.addImage(key, canvas as unknown as HTMLImageElement);
  if (!texture) throw new Error(`The game has two textures named "${key}".`);
  return texture;
}

export function drawAgain(texture: Phaser.Textures.Texture): void {
  for (const source of texture.source) source.update();
}
