import type { Asset, AssetMetadata } from "../model/assets";
import { ORIGINAL_LICENSE_ID } from "./original-license";

/** Tags of the pictures in their current drawing. */
export const CURRENT_ART_TAGS: readonly string[] = ["renaissance", "original-imagegen"];

/** What a drawing program tells of a file that it has written. */
export interface PictureFacts {
  readonly width: number;
  readonly height: number;
  readonly sha256: string;
}

/** The record of a picture file that the editor's own programs draw. */
export function originalPicture(
  file: Pick<Asset, "id" | "name" | "category" | "path" | "tags">,
  metadata: AssetMetadata,
): Asset {
  return {
    ...file,
    type: "image",
    favorite: false,
    source: "original",
    metadata: { mimeType: "image/png", pixelArt: true, licenseId: ORIGINAL_LICENSE_ID, ...metadata },
  };
}
