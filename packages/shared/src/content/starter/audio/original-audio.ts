import type { Asset } from "../../../model/assets";
import { ORIGINAL_LICENSE_ID } from "../../original-license";

/** The record of a sound file that the editor itself plays. */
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
