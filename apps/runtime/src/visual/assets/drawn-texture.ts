import type Phaser from "phaser";

/** Where a texture is drawn. It stays in the processor's memory: the graphics card would hold up every reading. */
export function createDrawing(width: number, height: number): CanvasRenderingContext2D {
  const canvas = document.createElement("canvas");
  canvas.width = width;
  canvas.height = height;
  const context = canvas.getContext("2d", { willReadFrequently: true });
  if (!context) throw new Error("The game cannot be drawn: the browser makes no more pictures.");
  context.imageSmoothingEnabled = false;
  return context;
}

/** Hands a finished drawing to the graphics card; one that changes afterwards needs a `refresh`. */
export function addDrawnTexture(
  scene: Phaser.Scene,
  key: string,
  { canvas }: CanvasRenderingContext2D,
): Phaser.Textures.CanvasTexture {
  const texture = scene.textures.addCanvas(key, canvas);
  if (!texture) throw new Error(`The game has two textures named "${key}".`);
  return texture;
}
