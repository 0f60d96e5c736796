import type { CheckedProject } from "../checked-project";
import type { Issues } from "../issue";
import { checkAssetReference } from "./asset-reference";

const IMAGE_FIELD = /^(.+)AssetId$/;

export function* checkVisualTheme({ visualTheme, records }: CheckedProject): Issues {
  for (const [field, assetId] of Object.entries(visualTheme ?? {})) {
    const [, part] = IMAGE_FIELD.exec(field) ?? [];
    if (part) yield* checkAssetReference(records.assets, assetId, `GUI Theme: ${visualTheme?.name}`, part);
  }
}
