import type { Asset } from "../../../model/assets";
import { ORIGINAL_LICENSE_ID } from "../../original-license";

/** Creates the asset record of a sound file made by the project's own programs. */
export function originalAudio(
  file: Pick<Asset, "id" | "name" | "category" | "path" | "tags">,
  durationSeconds: number,
): Asset {
  return {
    ...file,
    type: "audio",
    favorite: false,
    source: "original",
    metadata: {
      mimeType: "audio/wav",
      durationSeconds,
      licenseId: ORIGINAL_LICENSE_ID,
      role: "audio",
    },
  };
}
