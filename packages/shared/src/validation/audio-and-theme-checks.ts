import { checkAssetReference } from "./asset-reference";
import type { CheckedProject } from "./checked-project";
import type { Issues } from "./issue";
import { themeImages } from "./theme-images";

export function* checkAudioEntries({ audio, records }: CheckedProject): Issues {
  for (const { name, assetId } of audio) {
    yield* checkAssetReference(records.assets, assetId, `Audio: ${name}`, "Audio source");
  }
}

export function* checkVisualTheme({ visualTheme, records }: CheckedProject): Issues {
  for (const [part, assetId] of themeImages(visualTheme)) {
    yield* checkAssetReference(records.assets, assetId, `GUI Theme: ${visualTheme?.name}`, part);
  }
}
