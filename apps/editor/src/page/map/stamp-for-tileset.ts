import { EMPTY_TILE } from "@halvane/shared/maps/cells";
import { roleOf } from "@halvane/shared/maps/layers";
import type { MapStamp, MapStampCell } from "@halvane/shared/model/map-stamps";
import type { Tileset } from "@halvane/shared/model/tilesets";
import type { CopiedPiece } from "./copied-piece";

/**
 * A copied tree or piece of furniture as a stamp for a map's tileset. The tilesets of a genre pack contain the same
 * trees, houses and furniture with the same names, but with different ids. So for another tileset, everything in the
 * piece that it also contains becomes one stamp. Undefined if all tiles have the same ids there.
 */
export function stampForTileset(piece: CopiedPiece, from: Tileset, to: Tileset): MapStamp | undefined {
  if (from.id === to.id) return piece.stamp;
  const names = new Map(from.tiles.map(({ id, name }) => [id, name]));
  const ids = new Map(to.tiles.map(({ id, name }) => [name, id]));
  const idThere = (tileId: number) => ids.get(names.get(tileId) ?? "");
  const isSame = (tileId: number) => tileId < 0 || idThere(tileId) === tileId;
  if (Object.values(piece.cells.layers).every((tiles) => tiles.every(isSame))) return undefined;
  const copied = piece.stamp ?? allAsStamp(piece);
  const cells = copied.cells.flatMap((cell) => {
    const tileId = idThere(cell.tileId);
    return tileId === undefined ? [] : { ...cell, tileId };
  });
  // A wall that is left out doesn't block its cell.
  const topTiles = new Map(copied.cells.map(({ x, y, tileId }) => [`${x} ${y}`, tileId]));
  const collisionCells = copied.collisionCells.filter(
    ({ x, y }) => idThere(topTiles.get(`${x} ${y}`) ?? EMPTY_TILE) !== undefined,
  );
  return { ...copied, tilesetId: to.id, cells, collisionCells };
}

function allAsStamp({ cells: { width, height, layers, collision }, ...piece }: CopiedPiece): MapStamp {
  const cellAt = (index: number) => ({ x: index % width, y: Math.floor(index / width) });
  return {
    id: "copied-piece",
    name: "Copied piece",
    category: "Copied",
    tilesetId: piece.tilesetId,
    width,
    height,
    cells: piece.layers.flatMap((layer) =>
      layers[layer.id]!.flatMap((tileId, index): MapStampCell[] =>
        tileId < 0 ? [] : [{ ...cellAt(index), layer: roleOf(layer), tileId }],
      ),
    ),
    collisionCells: collision.flatMap((isBlocked, index) => (isBlocked ? cellAt(index) : [])),
    events: [],
    tags: [],
  };
}
