import { type Cell, EMPTY_TILE } from "@halvane/shared/maps/cells";
import { roleOf } from "@halvane/shared/maps/layers";
import type { MapStamp } from "@halvane/shared/model/map-stamps";
import type { Tileset } from "@halvane/shared/model/tilesets";
import type { CopiedPiece } from "./copied-piece";

/**
 * Returns the id that a tile has in another tileset, or undefined if that one lacks it. The tilesets of a genre pack
 * contain the same trees, houses and furniture with the same names, but with different ids.
 */
function idsIn(from: Tileset, to: Tileset): (tileId: number) => number | undefined {
  const names = new Map(from.tiles.map(({ id, name }) => [id, name]));
  const ids = new Map(to.tiles.map(({ id, name }) => [name, id]));
  return (tileId) => (tileId < 0 ? EMPTY_TILE : ids.get(names.get(tileId) ?? ""));
}

/** The piece with the ids of another tileset. Undefined if that one lacks some of its tiles. */
export function pieceForTileset(piece: CopiedPiece, from: Tileset, to: Tileset): CopiedPiece | undefined {
  if (from === to) return piece;
  const idThere = idsIn(from, to);
  const layers: Record<string, number[]> = {};
  for (const [layerId, tiles] of Object.entries(piece.cells.layers)) {
    const translated = tiles.map(idThere);
    if (!translated.every((tileId) => tileId !== undefined)) return undefined;
    layers[layerId] = translated;
  }
  return { ...piece, cells: { ...piece.cells, layers } };
}

/**
 * What another tileset has of the piece, as a stamp for each layer, lowest first. Usually this is everything except the
 * ground and the walls. Where the top tile is missing, nothing is blocked.
 */
export function stampsForTileset(piece: CopiedPiece, from: Tileset, to: Tileset): MapStamp[] {
  const idThere = idsIn(from, to);
  const stamps = piece.stamp ? [piece.stamp] : layerStamps(piece);
  const topTiles = new Map(stamps.flatMap(({ cells }) => cells.map((cell) => [keyOf(cell), cell.tileId])));
  return stamps.map((stamp) => ({
    ...stamp,
    tilesetId: to.id,
    cells: stamp.cells.flatMap((cell) => {
      const tileId = idThere(cell.tileId);
      return tileId === undefined ? [] : { ...cell, tileId };
    }),
    collisionCells: stamp.collisionCells.filter(
      (cell) => idThere(topTiles.get(keyOf(cell)) ?? EMPTY_TILE) !== undefined,
    ),
  }));
}

const keyOf = ({ x, y }: Cell) => `${x} ${y}`;

function layerStamps({ cells: { width, height, layers, collision }, ...piece }: CopiedPiece): MapStamp[] {
  const cellAt = (index: number) => ({ x: index % width, y: Math.floor(index / width) });
  return piece.layers.map((layer) => {
    const tiles = layers[layer.id]!;
    return {
      id: `copied-${layer.id}`,
      name: layer.name,
      category: "Copied",
      tilesetId: piece.tilesetId,
      width,
      height,
      cells: tiles.flatMap((tileId, index) =>
        tileId < 0 ? [] : [{ ...cellAt(index), layer: roleOf(layer), tileId }],
      ),
      collisionCells: tiles.flatMap((tileId, index) =>
        tileId >= 0 && collision[index] ? [cellAt(index)] : [],
      ),
      events: [],
      tags: [],
    };
  });
}
