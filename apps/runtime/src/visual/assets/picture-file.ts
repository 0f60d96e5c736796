import Phaser from "phaser";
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
 * A picture that becomes a texture when it is first drawn. A project holds hundreds of sheets and shows a few:
 * handing all of them to the graphics card would take seconds and its memory.
 */
export class PictureFile extends Phaser.Loader.File {
  readonly #address: string;
  readonly #frames: FrameSize | undefined;
  readonly #image = new Image();

  constructor(loader: Phaser.Loader.LoaderPlugin, key: string, address: string, frames?: FrameSize) {
    super(loader, {
      type: "image",
      cache: loader.textureManager as unknown as Phaser.Cache.BaseCache,
      key,
      url: address,
    });
    this.#address = address;
    this.#frames = frames;
  }

  /** An element shows data addresses too, which the editor's page may not fetch. */
  override load(): void {
    this.state = Phaser.Loader.FILE_LOADING;
    this.#image.onload = () => {
      this.state = Phaser.Loader.FILE_LOADED;
      this.loader.nextFile(this, true);
    };
    const fail = () => {
      this.state = Phaser.Loader.FILE_ERRORED;
      this.loader.nextFile(this, false);
    };
    // A missing file stays missing: one more try bridges a hiccup of the network.
    this.#image.onerror = () => {
      this.#image.onerror = fail;
      this.#image.src = this.#address;
    };
    this.#image.src = this.#address;
  }

  override onProcess(): void {
    this.onProcessComplete();
  }

  override addToCache(): void {
    const textures = this.loader.textureManager;
    const image = this.#image;
    const frames = this.#frames;
    addTextureLater(textures, this.key, image, () => {
      if (frames) addSheet(textures, this.key, image, frames);
      else textures.addImage(this.key, image);
    });
  }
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

/**
 * The engine sets the filter of every new texture, also to the one that it has, and hands the whole picture to the
 * graphics card again for it.
 */
export function uploadPicturesOnce(renderer: Phaser.Renderer.WebGL.WebGLRenderer): void {
  const setFilter = renderer.setTextureFilter;
  renderer.setTextureFilter = (texture, filter) => {
    const wanted = filter === Phaser.Textures.FilterMode.LINEAR ? renderer.gl.LINEAR : renderer.gl.NEAREST;
    const isSet = texture.minFilter === wanted && texture.magFilter === wanted;
    return isSet ? renderer : setFilter.call(renderer, texture, filter);
  };
}
