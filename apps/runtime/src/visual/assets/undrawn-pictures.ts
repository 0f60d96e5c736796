import type Phaser from "phaser";

type Textures = Phaser.Textures.TextureManager;

/** Key → the loaded picture that has no texture yet; nothing for one that is still to be drawn. */
const undrawnPictures = new WeakMap<Textures, Map<string, HTMLImageElement | undefined>>();

/** The key counts as loaded at once; whoever first reads the texture makes it. */
export function addTextureLater(
  textures: Textures,
  key: string,
  image: HTMLImageElement | undefined,
  add: () => void,
): void {
  const list = textures.list as Record<string, Phaser.Textures.Texture>;
  const undrawn = undrawnPictures.get(textures) ?? new Map<string, HTMLImageElement | undefined>();
  undrawnPictures.set(textures, undrawn.set(key, image));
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

/** Makes textures of pictures that will be drawn soon, one a frame: decoding them only then would hold the game up. */
export async function prepareTextures(textures: Textures, keys: Iterable<string>): Promise<void> {
  const undrawnImage = (key: string) => undrawnPictures.get(textures)?.get(key);
  for (const key of keys) {
    const image = undrawnImage(key);
    if (!image) continue;
    await new Promise(requestAnimationFrame);
    // Browsers soon forget what they have decoded.
    await image.decode().catch(() => {});
    // It may have been drawn meanwhile, or the game has ended.
    if (undrawnImage(key)) textures.get(key);
  }
}

/** A loaded picture to copy from. It gets no texture for that: a tileset's sheet would be the largest of all. */
export function pictureOf(textures: Textures, key: string): CanvasImageSource | undefined {
  const undrawn = undrawnPictures.get(textures)?.get(key);
  if (undrawn || !textures.exists(key)) return undrawn;
  return textures.get(key).getSourceImage() as CanvasImageSource;
}

/** Before the game ends: it puts all its textures away, and must not make the missing ones for it. */
export function forgetUndrawnPictures(textures: Textures): void {
  const list = textures.list as Record<string, unknown>;
  for (const key of undrawnPictures.get(textures)?.keys() ?? []) delete list[key];
  undrawnPictures.delete(textures);
}
