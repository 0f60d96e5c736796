import type { GenrePack } from "@halvane/shared/content/packs/pack-record";
import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";

/** Draw functions of the starter pictures, by asset id. */
export type PictureFamily = Readonly<Record<string, () => ImageBuffer>>;

/** A picture that a pack's records refer to. */
export interface PackPicture {
  readonly assetId: string;
  /** The path in the asset record: "assets/icons/fantasy-iron-sword.png". */
  readonly path: string;
  /** All data that the drawing depends on. A change redraws the picture. */
  readonly record: unknown;
  readonly draw: () => ImageBuffer;
}

/** The function that modules in `packs/` export as `picturesOf`. */
export type PicturesOfPack = (pack: GenrePack) => PackPicture[];
