/*
 * Checks the images and tiles of tilesets, and whether pixel art is shown with a suitable filter.
 * The check of a tileset's image depends on the asset table and runs each time, while the check of
 * its tiles reads nothing but the tileset and is cached with it.
 */
import type { Tileset } from "../../model/tilesets";
import { type AssetTable, checkAssetReference } from "../assets/asset-reference";
import type { CheckedProject } from "../checked-project";
import { error, type Issues, warning } from "../issue";
import type { ValidationIssue } from "../validate-project";

export function* checkPixelArtScaling({ assets, manifest }: CheckedProject): Issues {
  const hasPixelArt = assets.some((asset) => asset.tags.includes("starter-art") && asset.metadata.pixelArt);
  if (!hasPixelArt || manifest.settings.display.scalingMode === "nearest") return;
  yield warning(
    "pixel-art-scaling",
    "Project Settings / Display",
    "Pixel-art assets are configured with bilinear filtering.",
    "Use nearest-neighbor filtering for crisp pixels.",
  );
}

export function* checkTilesets({ tilesets, records, memory }: CheckedProject): Issues {
  for (const tileset of tilesets) {
    yield* checkImage(tileset, records.assets);
    // The tileset is the only input, so this result stays valid until an edit replaces the tileset
    // object.
    yield* memory.getOrCompute(checkTiles, tileset);
  }
}

function* checkImage({ id, name, assetId }: Tileset, assets: AssetTable): Issues {
  const location = `Tilesets / ${name}`;
  yield* checkAssetReference(assets, assetId, location, "Tileset image");
  // An id without an asset gets this warning as well, because its role is then undefined. An empty
  // id doesn't.
  if (assetId && assets.get(assetId)?.metadata.role !== "tileset") {
    yield warning(
      `tileset-role:${id}`,
      location,
      "The selected image is not marked as a tileset.",
      "Assign a tileset asset or correct the asset role.",
    );
  }
}

function checkTiles({ id, name, tiles }: Tileset): ValidationIssue[] {
  const issues: ValidationIssue[] = [];
  const tileIds = new Set<number>();
  for (const tile of tiles) {
    if (tileIds.has(tile.id)) {
      issues.push(
        error(
          `duplicate-tile:${id}:${tile.id}`,
          `Tilesets / ${name}`,
          `Tile identifier ${tile.id} is used more than once.`,
          "Assign each tile a unique numeric identifier.",
        ),
      );
    }
    tileIds.add(tile.id);
  }
  // This needs a second pass, because a frame may refer to a tile further down the list. If tile 3
  // has the frames 3 and 4, the id 4 may not have been added yet when the first pass reaches tile
  // 3.
  for (const tile of tiles) {
    for (const frameTileId of tile.animation?.frameTileIds ?? []) {
      if (tileIds.has(frameTileId)) continue;
      issues.push(
        error(
          `animated-tile-frame:${id}:${tile.id}:${frameTileId}`,
          `Tilesets / ${name} / ${tile.name}`,
          `Animated tile frame ${frameTileId} does not exist.`,
          "Choose an existing tile frame.",
        ),
      );
    }
  }
  return issues;
}
