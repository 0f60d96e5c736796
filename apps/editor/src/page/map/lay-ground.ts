import { defaultFloor } from "@halvane/shared/content/packs/default-floor";
import { EMPTY_TILE } from "@halvane/shared/maps/cells";
import { updateCollisionForTiles } from "@halvane/shared/maps/collision-for-tiles";
import { geometryOf, sheetCapacity } from "@halvane/shared/maps/sheet-geometry";
import { blendGround, fillBlendGround } from "@halvane/shared/maps/terrain/materials";
import { tilesetLookup } from "@halvane/shared/maps/tileset-lookup";
import type { Asset } from "@halvane/shared/model/assets";
import type { GameMap } from "@halvane/shared/model/maps";
import { memoize } from "@halvane/shared/model/memoize";
import type { Tileset } from "@halvane/shared/model/tilesets";
import { joinsByBrushOnly, wholePiece } from "./palette/terrain-brushes";

/**
 * Covers a new map with the ground that the tileset's terrain blends into. If an author has replaced the tileset's
 * sheet with a smaller one that lacks this ground, or the tileset has no such terrain, the first tile covers the map.
 */
export function layGround(map: GameMap, tileset: Tileset, sheet: Asset | undefined): GameMap {
  const laid = fillBlendGround(map, tileset, groundOf(tileset));
  if (laid !== map && showsTiles(sheet, tileset, laid.layers[0]!.data)) return laid;
  const [ground, ...others] = map.layers;
  const coveredWith = (tileId: number) => {
    const data = new Array<number>(ground!.data.length).fill(tileId);
    return { ...map, layers: [{ ...ground!, data }, ...others] };
  };
  // Water blocks the hero here as it does when it is painted.
  return updateCollisionForTiles(coveredWith(EMPTY_TILE), coveredWith(firstTile(tileset)), tileset);
}

/** The ground tile of a new map. It is selected for painting until the author chooses a different tile. */
export function groundTile(tileset: Tileset, sheet: Asset | undefined): number {
  const ground = variantsOfGround(tileset);
  return ground && showsTiles(sheet, tileset, ground) ? ground[0]! : firstTile(tileset);
}

/** The tileset's first tile. If it belongs to an autotile group, the group's tile without edges. */
function firstTile(tileset: Tileset): number {
  const first = tileset.tiles[0]!;
  const pieces = joinsByBrushOnly(first) ? tilesetLookup(tileset).groups.get(first.autotileGroup!)! : [];
  return (wholePiece(pieces) ?? first).id;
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
