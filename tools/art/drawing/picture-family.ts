import type { GenrePack } from "@halvane/shared/content/packs/pack-record";
import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";

/** The pictures of the starter art set by asset id, each drawn when it is asked for. */
export type PictureFamily = Readonly<Record<string, () => ImageBuffer>>;

/** A picture that a pack's records ask for. */
export interface PackPicture {
  readonly assetId: string;
  /** As the asset record names it: "assets/icons/fantasy-iron-sword.png". */
  readonly path: string;
  /** All data that the drawing follows. The picture is drawn again when it changes. */
  readonly record: unknown;
  readonly draw: () => ImageBuffer;
}

/** What a module in `packs/` exports as `picturesOf`. */
export type PicturesOfPack = (pack: GenrePack) => PackPicture[];
