import { defaultFloor } from "@halvane/shared/content/packs/default-floor";
import { geometryOf, sheetCapacity } from "@halvane/shared/maps/sheet-geometry";
import { blendGround, fillBlendGround } from "@halvane/shared/maps/terrain/materials";
import { tilesetLookup } from "@halvane/shared/maps/tileset-lookup";
import type { Asset } from "@halvane/shared/model/assets";
import type { GameMap } from "@halvane/shared/model/maps";
import { memoize } from "@halvane/shared/model/memoize";
import type { Tileset } from "@halvane/shared/model/tilesets";

/**
 * Covers a new map with the ground that the tileset's terrain blends into. If an author has replaced the tileset's
 * sheet with a smaller one that lacks this ground, the map keeps the first tile.
 */
export function layGround(map: GameMap, tileset: Tileset, sheet: Asset | undefined): GameMap {
  const laid = fillBlendGround(map, tileset, groundOf(tileset));
  return showsTiles(sheet, tileset, laid.layers[0]!.data) ? laid : map;
}

/** The ground tile of a new map. It is selected for painting until the author chooses a different tile. */
export function groundTile(tileset: Tileset, sheet: Asset | undefined): number {
  const ground = variantsOfGround(tileset);
  return ground && showsTiles(sheet, tileset, ground) ? ground[0]! : tileset.tiles[0]!.id;
}

/** Cached, because the store needs it after every edit, such as a typed letter. */
const variantsOfGround = memoize((tileset: Tileset) => blendGround(tileset, groundOf(tileset)));

/** Looks up the ground by picture first, because several tilesets may share a picture. */
const groundOf = ({ id, assetId = "" }: Tileset) =>
  defaultFloor(assetId.replace("asset-", "")) ?? defaultFloor(id);

function showsTiles(sheet: Asset | undefined, tileset: Tileset, tileIds: readonly number[]): boolean {
  const { width, height } = sheet?.metadata ?? {};
  if (!width || !height) return true;
  const { total } = sheetCapacity(geometryOf(tileset), width, height);
  const { tiles } = tilesetLookup(tileset);
  return tileIds.every((id) => (tiles[id]?.atlasIndex ?? id) < total);
}
