import type { Asset, AssetMetadata } from "../model/assets";
import { ORIGINAL_LICENSE_ID } from "./original-license";

/** Tags of the current drawings. */
export const CURRENT_ART_TAGS: readonly string[] = ["renaissance", "original-imagegen"];

/** The metadata that a drawing program writes for each file. */
export interface PictureFacts {
  readonly width: number;
  readonly height: number;
  readonly sha256: string;
}

/** Creates the asset record of a picture drawn by the project's own programs. */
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
