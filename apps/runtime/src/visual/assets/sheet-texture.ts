import type Phaser from "phaser";
import { SPACED, spacedSheet } from "./spaced-sheet";
import { addTextureLater } from "./undrawn-pictures";

export interface FrameSize {
  frameWidth: number;
  frameHeight: number;
  /** As many as fit the picture, unless the record tells. */
  columns?: number | undefined;
  /** Its frames get room around them. */
  spaced?: boolean;
}

/**
 * The picture becomes a texture when it is first drawn. A project holds hundreds of sheets and shows a few: handing all
 * of them to the graphics card would take seconds and its memory.
 */
export function addPictureLater(
  textures: Phaser.Textures.TextureManager,
  key: string,
  image: HTMLImageElement,
  frames?: FrameSize,
): void {
  addTextureLater(textures, key, image, () => {
    if (frames) addSheet(textures, key, image, frames);
    else textures.addImage(key, image);
  });
}

export function addSheet(
  textures: Phaser.Textures.TextureManager,
  key: string,
  image: HTMLImageElement,
  frames: FrameSize,
): void {
  const { frameWidth, columns, spaced } = frames;
  const { renderer } = textures.game;
  const longestSide = "gl" in renderer ? renderer.getMaxTextureSize() : Number.POSITIVE_INFINITY;
  const roomy = spaced && spacedSheet(image, frames, longestSide);
  const sheet = roomy
    ? // The engine takes any picture that it can draw.
      textures.addSpriteSheet(key, roomy as unknown as HTMLImageElement, { ...frames, ...SPACED })
    : textures.addSpriteSheet(key, image, frames);
  if (sheet && columns) numberAsDeclared(sheet, columns, Math.floor(image.width / frameWidth));
}

/** The engine numbers cells by the picture's width. Clips, and the editor, go by the columns that the record has. */
function numberAsDeclared(sheet: Phaser.Textures.Texture, declared: number, inPicture: number): void {
  if (declared === inPicture) return;
  const cells: Phaser.Textures.Frame[] = [];
  while (sheet.has(String(cells.length))) cells.push(sheet.get(String(cells.length)));
  const places = cells.map(({ cutX, cutY }) => [cutX, cutY] as const);
  cells.forEach((frame, cell) => {
    const column = cell % declared;
    const place = places[Math.floor(cell / declared) * inPicture + column];
    if (place && column < inPicture) frame.setSize(frame.width, frame.height, ...place);
  });
}
