import type { Cell } from "@halvane/shared/maps/cells";
import { chooseVariant, neighbourMask } from "@halvane/shared/maps/terrain/autotile-masks";
import { tilesetLookup } from "@halvane/shared/maps/tileset-lookup";
import type { MapStamp } from "@halvane/shared/model/map-stamps";
import type { GameMap } from "@halvane/shared/model/maps";
import type { Tileset } from "@halvane/shared/model/tilesets";

/**
 * Returns the room with walls that continue beyond the map's border, as after the terrain brush. Otherwise, players would
 * see a strip of floor outside the house. The front wall ends at the border, because it has a door.
 */
export function joinBorder(room: MapStamp, map: GameMap, corner: Cell, tileset: Tileset): MapStamp {
  const { tiles, groups } = tilesetLookup(tileset);
  const isOutside = { connects: (x: number, y: number) => x < 0 || x >= map.width || y < 0 };
  const cells = room.cells.map((cell) => {
    const { autotileGroup, autotileMask } = tiles[cell.tileId] ?? {};
    const outside = neighbourMask(isOutside, corner.x + cell.x, corner.y + cell.y);
    if (!outside || !autotileGroup || autotileMask === undefined) return cell;
    const joined = chooseVariant(groups.get(autotileGroup)!, autotileMask | outside)!;
    return { ...cell, tileId: joined.id };
  });
  return { ...room, cells };
}
