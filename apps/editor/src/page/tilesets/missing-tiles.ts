import { geometryOf, tileRect } from "@halvane/shared/maps/sheet-geometry";
import type { GameMap } from "@halvane/shared/model/maps";
import type { Tileset } from "@halvane/shared/model/tilesets";

interface Size {
  width: number;
  height: number;
}

/** The maps that show tiles of the tileset which lie beyond its sheet. */
export function mapsShowingMore(maps: readonly GameMap[], tileset: Tileset, sheet: Size): GameMap[] {
  const geometry = geometryOf(tileset);
  const missing = new Set<number>();
  for (const { id, atlasIndex } of tileset.tiles) {
    const { x, y, width, height } = tileRect(geometry, atlasIndex ?? id);
    if (x + width > sheet.width || y + height > sheet.height) missing.add(id);
  }
  if (missing.size === 0) return [];
  return maps.filter(
    ({ tilesetId, layers }) =>
      tilesetId === tileset.id && layers.some(({ data }) => data.some((tileId) => missing.has(tileId))),
  );
}
