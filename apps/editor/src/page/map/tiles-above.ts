import { type Cell, EMPTY_TILE, mapIndex } from "@halvane/shared/maps/cells";
import { layersFromBelow, roleOf } from "@halvane/shared/maps/layers";
import { tilesetLookup } from "@halvane/shared/maps/tileset-lookup";
import type { GameMap, TileLayer } from "@halvane/shared/model/maps";
import type { TileDefinition, Tileset } from "@halvane/shared/model/tilesets";
import type { TilePictures } from "./drawing/tile-pictures";
import { joinsByBrushOnly, wholePiece } from "./palette/terrain-brushes";

interface PlacedTile {
  tile: TileDefinition;
  on: TileLayer;
}

/** The visible tiles in a cell above the layer, lowest first. */
export function tilesAbove(map: GameMap, tileset: Tileset, layer: TileLayer, { x, y }: Cell): PlacedTile[] {
  const { tiles } = tilesetLookup(tileset);
  const layers = layersFromBelow(map);
  return layers.slice(layers.indexOf(layer) + 1).flatMap((on) => {
    const tile = tiles[on.data[mapIndex(map, x, y)] ?? EMPTY_TILE];
    return tile && on.visible ? { tile, on } : [];
  });
}

/** Whether a roof, a treetop or the upper part of tall furniture hides characters in a cell. */
export const isCovered = (map: GameMap, { x, y }: Cell): boolean =>
  map.layers.some(
    (layer) => layer.visible && roleOf(layer) === "foreground" && layer.data[mapIndex(map, x, y)]! >= 0,
  );

/**
 * The tile that hides the layer in a cell. A fence or tree has gaps and doesn't count. A wall does, although its ends can
 * be narrower than the cell.
 */
export function coverOf(
  map: GameMap,
  pictures: TilePictures,
  layer: TileLayer,
  cell: Cell,
): PlacedTile | undefined {
  const { groups } = tilesetLookup(pictures.tileset);
  return tilesAbove(map, pictures.tileset, layer, cell).findLast(({ tile, on }) => {
    const whole = joinsByBrushOnly(tile) ? wholePiece(groups.get(tile.autotileGroup!)!) : undefined;
    return on.opacity === 1 && pictures.pictureOf((whole ?? tile).id, 0, 0)?.opaque;
  });
}
