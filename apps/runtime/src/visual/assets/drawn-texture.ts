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

/** Hands a finished drawing to the graphics card; one that changes afterwards needs `drawAgain`. */
export function addDrawnTexture(
  scene: Phaser.Scene,
  key: string,
  { canvas }: CanvasRenderingContext2D,
): Phaser.Textures.Texture {
  // The engine takes any picture that it can draw. Its own textures for drawings keep a copy of every pixel.
  const texture = scene.textures.addImage(key, canvas as unknown as HTMLImageElement);
  if (!texture) throw new Error(`The game has two textures named "${key}".`);
  return texture;
}

export function drawAgain(texture: Phaser.Textures.Texture): void {
  for (const source of texture.source) source.update();
}
