/*
 * Goes through the maps of a project in order and yields the issues of each: first its tileset,
 * then its layers and overlays, then its music and pictures, and last its events. The checks are
 * generators that don't depend on each other's findings, so an issue in one doesn't stop the next,
 * and nothing runs until a caller iterates. The scan over the cells goes through the project's
 * memory, because layers can be huge.
 */
import type { GameMap } from "../../model/maps";
import { type AssetTable, checkAssetReference } from "../assets/asset-reference";
import type { CheckedProject } from "../checked-project";
import { checkMapEvents } from "../events/event-checks";
import { error, type Issues, warning } from "../issue";
import { tileIdsOf, unknownTiles } from "./tile-ids";

export function* checkMaps(project: CheckedProject): Issues {
  for (const map of project.maps) {
    yield* checkTileset(map, project);
    yield* checkCells(map, project);
    yield* checkMapAssets(map, project.records.assets);
    yield* checkMapEvents(map, project);
  }
}

function* checkTileset(map: GameMap, { records }: CheckedProject): Issues {
  const tileset = records.tilesets.get(map.tilesetId);
  const location = `Map: ${map.name}`;
  if (!tileset) {
    yield error(
      `map-tileset:${map.id}`,
      location,
      `Tileset "${map.tilesetId}" does not exist.`,
      "Assign an existing tileset to the map.",
    );
  } else if (tileset.tileWidth !== map.tileWidth || tileset.tileHeight !== map.tileHeight) {
    // One differing side is enough: 32×32 cells with 32×48 tiles get the warning.
    const cells = `${map.tileWidth}×${map.tileHeight} cells`;
    const tiles = `${tileset.tileWidth}×${tileset.tileHeight} tiles`;
    yield warning(
      `map-tile-size:${map.id}`,
      location,
      `The map's ${cells} do not match ${tileset.name}'s ${tiles}.`,
      "Set the tileset's tile size to the map's, or sprites on this map will be drawn at the wrong scale.",
    );
  }
}

function* checkCells(map: GameMap, { records, memory }: CheckedProject): Issues {
  // Each layer and both overlays need one entry per cell, so a 20×15 map requires lists of exactly
  // 300.
  const cellCount = map.width * map.height;
  const tileset = records.tilesets.get(map.tilesetId);
  for (const layer of map.layers) {
    const location = `Map: ${map.name} / ${layer.name}`;
    if (layer.data.length !== cellCount) {
      yield error(
        `map-layer-size:${map.id}:${layer.id}`,
        location,
        `Layer has ${layer.data.length} cells but the map requires ${cellCount}.`,
        "Resize the map or repair the layer data.",
      );
    }
    // `checkTileset` has already reported the missing tileset, and there are no ids to compare the
    // cells with. The length check above still runs for the remaining layers.
    if (!tileset) continue;
    const tileIds = tileIdsOf(tileset.tiles, memory);
    // The memory compares inputs by identity, so the result is reused only while the cell list and
    // the id set are the same objects. An unknown id comes once per layer, however many cells have
    // it.
    for (const tileId of memory.getOrCompute(unknownTiles, layer.data, tileIds, memory)) {
      yield error(
        `map-tile:${map.id}:${layer.id}:${tileId}`,
        location,
        `Tile ${tileId} is not defined by the selected tileset.`,
        "Replace the invalid cells or restore the tileset entry.",
      );
    }
  }
  if (map.collision.length !== cellCount || map.regions.length !== cellCount) {
    yield error(
      `map-overlay-size:${map.id}`,
      `Map: ${map.name}`,
      "Collision or region data does not match the map dimensions.",
      "Open Map Properties and apply the current dimensions again.",
    );
  }
}

function* checkMapAssets(map: GameMap, assets: AssetTable): Issues {
  const location = `Map: ${map.name}`;
  yield* checkAssetReference(assets, map.musicAssetId, location, "Music");
  yield* checkAssetReference(assets, map.battleMusicAssetId, location, "Battle music");
  yield* checkAssetReference(assets, map.battleBackgroundAssetId, location, "Battle background");
  for (const { assetId } of map.parallaxLayers) {
    yield* checkAssetReference(assets, assetId, `${location} / Parallax`, "Parallax layer");
  }
}
