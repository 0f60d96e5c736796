import type { CheckedProject } from "../checked-project";
import type { Issues } from "../issue";
import { checkAssetReference } from "./asset-reference";

export function* checkAudioEntries({ audio, records }: CheckedProject): Issues {
  for (const { name, assetId } of audio) {
    yield* checkAssetReference(records.assets, assetId, `Audio: ${name}`, "Audio source");
  }
}
