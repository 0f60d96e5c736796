import type { AnimationClip } from "../../model/animations";
import type { Asset, AssetMetadata } from "../../model/assets";
import { CURRENT_ART_LICENSE_ID } from "../original-license";
import { CURRENT_ART_TAGS, type PictureFacts } from "../original-picture";
import { knightClips } from "./fantasy/knight-clips";
import fantasyPictures from "./fantasy/pictures.json";
import { GAUGE_BOUNDS } from "./gauge-bounds";
import { LARGE_FIGURES, type SheetGrid } from "./large-figures";
import modernPictures from "./modern/pictures.json";
import { themeAssetId } from "./pack-paths";
import postApocPictures from "./post-apoc/pictures.json";
import sciFiPictures from "./sci-fi/pictures.json";

/** Metadata that the drawing programs write with the pictures. */
const PICTURES = new Map<string, PictureFacts>(
  [fantasyPictures, sciFiPictures, modernPictures, postApocPictures].flatMap((table) =>
    Object.entries(table),
  ),
);

/** The fill areas of each pack's health and mana bars, by asset id. */
const BOUNDS_OF_GAUGE = new Map(
  Object.entries(GAUGE_BOUNDS).flatMap(([packId, bounds]) =>
    ["hp-bar", "mp-bar"].map((bar) => [themeAssetId(packId, bar), bounds] as const),
  ),
);

const OPAQUE_ROLES: readonly AssetMetadata["role"][] = ["background", "portrait"];

/**
 * Completes a planned asset record with the metadata of the shipped file. Files without such metadata keep their
 * planned record.
 */
export function finishedAsset(planned: Asset): Asset {
  const grid = LARGE_FIGURES.get(planned.id);
  const metadata = {
    ...planned.metadata,
    ...(grid && { ...grid, ...sizeOf(grid) }),
    ...PICTURES.get(planned.id),
  };
  // Sprite sheets with the standard grid are generated from a design and have their own tags and license.
  if (!metadata.sha256 || (metadata.role === "sprite-sheet" && !grid)) return { ...planned, metadata };
  const gaugeFillBounds = BOUNDS_OF_GAUGE.get(planned.id);
  return {
    ...planned,
    tags: [...planned.tags, ...CURRENT_ART_TAGS],
    metadata: {
      ...metadata,
      ...(gaugeFillBounds && { gaugeFillBounds }),
      transparentExpected: !OPAQUE_ROLES.includes(metadata.role),
      licenseId: CURRENT_ART_LICENSE_ID,
    },
  };
}

const sizeOf = ({ frameWidth, frameHeight, columns, rows }: SheetGrid) => ({
  width: frameWidth * columns,
  height: frameHeight * rows,
});

/** Replaces clips generated from a design with those made for finished sheets. */
export function withFinishedClips(planned: AnimationClip[], assets: readonly Asset[]): AnimationClip[] {
  const present = new Set(assets.map(({ id }) => id));
  const finished = knightClips().filter(({ assetId }) => present.has(assetId));
  const replaced = new Set(finished.map(({ assetId }) => assetId));
  return [...planned.filter(({ assetId }) => !replaced.has(assetId)), ...finished];
}
