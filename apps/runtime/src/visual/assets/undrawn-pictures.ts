import type Phaser from "phaser";

type Textures = Phaser.Textures.TextureManager;

interface UndrawnPicture {
  image: HTMLImageElement;
  hasFrames: boolean;
}

/** Key → the loaded picture that has no texture yet. Undefined for a texture that is drawn in code. */
const undrawnPictures = new WeakMap<Textures, Map<string, UndrawnPicture | undefined>>();

/**
 * Registers a texture without making it: `add` makes it when it is first read. Until then, the key already counts as
 * loaded.
 */
export function addTextureLater(
  textures: Textures,
  key: string,
  picture: UndrawnPicture | undefined,
  add: () => void,
): void {
  const list = textures.list as Record<string, Phaser.Textures.Texture>;
  const undrawn = undrawnPictures.get(textures) ?? new Map<string, UndrawnPicture | undefined>();
  undrawnPictures.set(textures, undrawn.set(key, picture));
  Object.defineProperty(list, key, {
    configurable: true,
    enumerable: true,
    get() {
      undrawn.delete(key);
      delete list[key];
      add();
      return list[key];
    },
  });
}

/**
 * Makes textures for pictures that are needed soon, one per frame. Decoding them when they are drawn would interrupt
 * the game.
 */
export async function prepareTextures(textures: Textures, keys: Iterable<string>): Promise<void> {
  const undrawnImage = (key: string) => undrawnPictures.get(textures)?.get(key)?.image;
  for (const key of keys) {
    const image = undrawnImage(key);
    if (!image) continue;
    await new Promise(requestAnimationFrame);
    // Decode right before use, because browsers soon drop decoded pictures.
    await image.decode().catch(() => {});
    // Meanwhile, the picture may have been drawn or the game may have ended.
    if (undrawnImage(key)) textures.get(key);
  }
}

/**
 * Returns a loaded picture to copy from, without making a texture: a tileset's sheet would make the largest texture
 * of all.
 */
export function pictureOf(textures: Textures, key: string): CanvasImageSource | undefined {
  const undrawn = undrawnPictures.get(textures)?.get(key)?.image;
  if (undrawn || !textures.exists(key)) return undrawn;
  return textures.get(key).getSourceImage() as CanvasImageSource;
}

/** Returns a loaded picture that has neither a texture nor frames. */
export function undrawnPictureWithoutFrames(textures: Textures, key: string): HTMLImageElement | undefined {
  const undrawn = undrawnPictures.get(textures)?.get(key);
  return undrawn?.hasFrames ? undefined : undrawn?.image;
}

/** Call this before the game ends. Otherwise Phaser would make the missing textures only to destroy them. */
export function forgetUndrawnPictures(textures: Textures): void {
  const list = textures.list as Record<string, unknown>;
  for (const key of undrawnPictures.get(textures)?.keys() ?? []) delete list[key];
  undrawnPictures.delete(textures);
}
