import type Phaser from "phaser";

/**
 * Creates a canvas for a texture. Its pixels stay in main memory, because reading them back from the graphics card is
 * slow. A reset of the graphics card still clears it: `draw` then runs again.
 */
export function createDrawing(
  width: number,
  height: number,
  draw?: (context: CanvasRenderingContext2D) => void,
): CanvasRenderingContext2D {
  const canvas = document.createElement("canvas");
  canvas.width = width;
  canvas.height = height;
  const context = canvas.getContext("2d", { willReadFrequently: true });
  if (!context) throw new Error("The browser can't create a canvas to draw the game.");
  const start = () => {
    context.imageSmoothingEnabled = false;
    draw?.(context);
  };
  start();
  canvas.addEventListener("contextrestored", start);
  return context;
}

/** Makes a texture from a finished drawing. If the drawing changes later, call `drawAgain`. */
export function addDrawnTexture(
  { textures }: Pick<Phaser.Scene, "textures">,
  key: string,
  { canvas }: CanvasRenderingContext2D,
): Phaser.Textures.Texture {
  // Phaser accepts a canvas here, whatever the type says. Its own canvas textures keep a copy of every pixel.
  const texture = textures.addImage(key, canvas as unknown as HTMLImageElement);
  if (!texture) throw new Error(`The game has two textures named "${key}".`);
  canvas.addEventListener("contextrestored", () => drawAgain(texture));
  return texture;
}

export function drawAgain(texture: Phaser.Textures.Texture): void {
  for (const source of texture.source) {
    source.update();
    // The update has reset the filter to the game's default.
    source.setFilter(source.scaleMode);
  }
}
