import type { VisualTheme } from "../../model/visual-theme";
import type { CheckedProject } from "../checked-project";
import type { Issues } from "../issue";
import { checkAssetReference } from "./asset-reference";

export function* checkVisualTheme({ visualTheme, records }: CheckedProject): Issues {
  for (const [part, assetId] of themeImages(visualTheme)) {
    yield* checkAssetReference(records.assets, assetId, `GUI Theme: ${visualTheme?.name}`, part);
  }
}

/** The images that a theme names, each with the field that names it, without its "AssetId". */
export function themeImages(theme: VisualTheme | undefined): [part: string, assetId: string][] {
  return Object.entries(theme ?? {})
    .filter(([field, value]) => field.endsWith("AssetId") && typeof value === "string")
    .map(([field, value]) => [field.slice(0, -"AssetId".length), value as string]);
}
