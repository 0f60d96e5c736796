import { EMPTY_TILE } from "@halvane/shared/maps/cells";
import { updateCollisionForTiles } from "@halvane/shared/maps/collision-for-tiles";
import { createMap } from "@halvane/shared/maps/create-map";
import { plainTile } from "@halvane/shared/maps/plain-tiles";
import { tilesetLookup } from "@halvane/shared/maps/tileset-lookup";
import type { MapStamp } from "@halvane/shared/model/map-stamps";
import type { TileDefinition, Tileset } from "@halvane/shared/model/tilesets";
import { type CopiedPiece, pastePiece } from "./copied-piece";

/** Tiles of different objects can have the same name, but not the same terrain. */
const keyOf = ({ name, terrain }: TileDefinition) => `${terrain} ${name}`;

/** Whether the tileset shows the author's own picture. Its tiles are numbered until the author names them. */
const isOwn = ({ tiles }: Tileset) =>
  tiles.filter(({ id, name }) => name === plainTile(id).name).length >= tiles.length / 2;

/**
 * Returns the piece with the tiles of another tileset, or undefined if that one has none of them. The tilesets of a genre
 * pack contain the same trees, houses and furniture with the same names, but with different ids. Missing tiles are left
 * out and block nothing. Between two of the author's own tilesets, such as summer and winter, the ids stay. `stamps` are
 * those of the other tileset.
 */
export function pieceForTileset(
  piece: CopiedPiece,
  from: Tileset,
  to: Tileset,
  stamps: readonly MapStamp[],
): CopiedPiece | undefined {
  if (from === to || (isOwn(from) && isOwn(to))) return piece;
  const sameIds = tilesetLookup(to).tiles;
  const namesakes = new Map(to.tiles.map((tile) => [keyOf(tile), tile]));
  const ids = new Map(
    from.tiles.map((tile) => {
      const [key, sameId] = [keyOf(tile), sameIds[tile.id]];
      return [tile.id, (sameId && keyOf(sameId) === key ? sameId : namesakes.get(key))?.id];
    }),
  );
  const idThere = (tileId: number) => ids.get(tileId) ?? EMPTY_TILE;
  const translate = <T extends { tileId: number }>(tiles: readonly T[]) =>
    tiles.map((tile) => ({ ...tile, tileId: idThere(tile.tileId) })).filter(({ tileId }) => tileId >= 0);

  const { width, height, layers } = piece.cells;
  if (!Object.values(layers).some((tiles) => tiles.some((tileId) => idThere(tileId) >= 0))) return undefined;
  const copied = pastePiece({ ...createMap("", width, height), layers: [] }, piece, 0, 0);
  const known = copied.layers.map((layer) => ({
    ...layer,
    data: layer.data.map((tileId) => (idThere(tileId) < 0 ? EMPTY_TILE : tileId)),
  }));
  const { collision } = updateCollisionForTiles(copied, { ...copied, layers: known }, from);
  const translated = Object.entries(layers).map(([layerId, tiles]) => [layerId, tiles.map(idThere)]);
  const cells = { ...piece.cells, layers: Object.fromEntries(translated), collision };
  const stamp = piece.stamp && stampFor(piece.stamp, translate(piece.stamp.cells), to, stamps);
  return { ...piece, cells, overhang: translate(piece.overhang ?? []), ...(stamp && { stamp }) };
}

/** The stamp gets the id of its counterpart, so that it's recognized when it is pasted twice. */
function stampFor(
  stamp: MapStamp,
  cells: MapStamp["cells"],
  { id: tilesetId }: Tileset,
  stamps: readonly MapStamp[],
): MapStamp {
  const counterpart = stamps.find((other) => other.cells.some(({ tileId }) => tileId === cells[0]?.tileId));
  return { ...stamp, id: counterpart?.id ?? stamp.id, tilesetId, cells };
}
