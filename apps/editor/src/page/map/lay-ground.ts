import { openGround } from "@halvane/shared/content/packs/open-ground";
import { geometryOf, sheetCapacity } from "@halvane/shared/maps/sheet-geometry";
import { joiningGround, layJoiningGround } from "@halvane/shared/maps/terrain/materials";
import type { Asset } from "@halvane/shared/model/assets";
import type { GameMap } from "@halvane/shared/model/maps";
import type { Tileset } from "@halvane/shared/model/tilesets";

/**
 * Lays the ground of a new map with what the tileset's brushes join to. A smaller sheet that an author has put in the
 * place of the tileset's own may lack that ground: then the map keeps the first tile.
 */
export function layGround(map: GameMap, tileset: Tileset, sheet: Asset | undefined): GameMap {
  const laid = layJoiningGround(map, tileset, groundOf(tileset));
  return showsTiles(sheet, tileset, laid.layers[0]!.data) ? laid : map;
}

/** The tile of that ground: what one paints with until another is chosen. */
export function groundTile(tileset: Tileset, sheet: Asset | undefined): number {
  const ground = joiningGround(tileset, groundOf(tileset));
  return ground && showsTiles(sheet, tileset, ground) ? ground[0]! : tileset.tiles[0]!.id;
}

/** That of the picture, which a tileset may have from another one. */
const groundOf = ({ id, assetId = "" }: Tileset) =>
  openGround(assetId.replace("asset-", "")) ?? openGround(id);

function showsTiles(sheet: Asset | undefined, tileset: Tileset, tileIds: readonly number[]): boolean {
  const { width, height } = sheet?.metadata ?? {};
  if (!width || !height) return true;
  const { total } = sheetCapacity(geometryOf(tileset), width, height);
  const places = new Map(tileset.tiles.map(({ id, atlasIndex }) => [id, atlasIndex ?? id]));
  return tileIds.every((id) => places.get(id)! < total);
}
