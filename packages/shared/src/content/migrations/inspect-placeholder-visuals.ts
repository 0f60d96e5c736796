/*
 * Reports which assets, tilesets and sample title of a project come from earlier versions, without
 * changing the project. The migrated ids and the changes start empty.
 */
import type { ProjectBundle } from "../../model/bundle";
import { DEFAULT_SAMPLE_TITLE } from "../../model/engine";
import { isKnownLegacyAsset, isKnownPlaceholderAsset } from "./legacy-assets";
import { hasLegacyBasicTileset } from "./legacy-palette";
import { isLegacyBundledSample } from "./legacy-sample";
import type { PlaceholderVisualReport } from "./visual-report";

/** Finds the art of earlier versions in a project. */
export function inspectPlaceholderVisuals(bundle: ProjectBundle): PlaceholderVisualReport {
  const { assets, tilesets, manifest } = bundle;
  const detected = assets.filter(isKnownLegacyAsset);
  // These carry the placeholder tag, but their id and path match no known placeholder, so they are
  // listed as preserved.
  const unknown = assets.filter(
    (asset) => asset.tags.includes("placeholder") && !isKnownPlaceholderAsset(asset),
  );
  // The sample's current title is also in the legacy list, so it must be excluded here.
  return {
    detectedPlaceholderAssetIds: detected.map(({ id }) => id),
    migratedPlaceholderAssetIds: [],
    preservedAssetIds: unknown.map(({ id }) => id),
    changes: [],
    canMigrate:
      detected.length > 0 ||
      hasLegacyBasicTileset(tilesets) ||
      (isLegacyBundledSample(bundle) && manifest.gameTitle !== DEFAULT_SAMPLE_TITLE),
  };
}
