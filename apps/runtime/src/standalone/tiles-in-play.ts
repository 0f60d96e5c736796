import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { Tileset } from "@halvane/shared/model/tilesets";

/** The tileset without the tiles that its maps never show: most of a shipped set's thousands. */
export function withTilesInPlay(tileset: Tileset, bundle: ProjectBundle): Tileset {
  const shown = new Set(tileIdsOfEvents(bundle));
  for (const map of bundle.maps) {
    if (map.tilesetId !== tileset.id) continue;
    for (const layer of map.layers) for (const tileId of layer.data) shown.add(tileId);
  }
  // Moving tiles show the pictures of others, of which none moves on its own.
  const steps = tileset.tiles.flatMap((tile) => (shown.has(tile.id) && tile.animation?.frameTileIds) || []);
  for (const tileId of steps) shown.add(tileId);
  const tiles = tileset.tiles.filter((tile) => shown.has(tile.id));
  // A tileset is never empty.
  return { ...tileset, tiles: tiles.length > 0 ? tiles : tileset.tiles.slice(0, 1) };
}

/** Events can put any tile on any map. */
function tileIdsOfEvents({ maps, commonEvents, database, plugins }: ProjectBundle): number[] {
  const found: number[] = [];
  const waiting: unknown[] = [maps.map((map) => map.events), commonEvents, database, plugins];
  while (waiting.length > 0) {
    const value = waiting.pop();
    if (typeof value !== "object" || value === null) continue;
    if ("tileId" in value && typeof value.tileId === "number") found.push(value.tileId);
    for (const part of Object.values(value)) waiting.push(part);
  }
  return found;
}
