import type { TileDefinition, Tileset } from "../../model/tilesets";
import { PACK_ENVIRONMENTS, sceneryOn } from "../packs/environments";
import { planSceneryObject } from "../packs/planning/scenery/plan-scenery-object";
import { tilesWithoutEdges } from "../starter/tilesets/starter-tilesets";
import { TILESET_SPECS, type TilesetWord } from "../starter/tilesets/tileset-specs";

/** As a file tells it, unchecked. */
type StoredTile = Partial<TileDefinition> | null;

/**
 * Projects hold copies of the shipped tilesets. In those of earlier versions a rug is "blocked" and the foot of a tree
 * "passable": nothing went by that until painting began to mark cells. Tiles whose kind is still as it came take
 * today's.
 */
export function withTodaysKinds(stored: unknown): unknown {
  const tileset = Object(stored) as Partial<Tileset>;
  const { id, tiles } = tileset;
  if (typeof id !== "string" || !Array.isArray(tiles)) return stored;
  const word = TILESET_SPECS.find(([candidate]) => id === `tileset-${candidate}`)?.[0];
  const renewed = word ? renewedStarterTiles(word, tiles) : renewedPieces(id, tiles);
  return { ...tileset, tiles: renewed };
}

function renewedStarterTiles(word: TilesetWord, tiles: readonly StoredTile[]): StoredTile[] {
  const [plain, stamped] = tilesWithoutEdges(word);
  // An author may open some of the solid tiles that stamps have today, never all.
  const isEarlier = stamped.every(({ id }) => tiles[id]?.collisionKind === "passable");
  const renewed = [...tiles];
  for (const today of [...plain, ...stamped]) {
    const { name, collisionKind: kind, movementCost: cost } = tiles[today.id] ?? {};
    const isAsItCame =
      (kind === "blocked" && cost === 100) || (isEarlier && kind === "passable" && cost === 1);
    if (name !== today.name || kind === today.collisionKind || !isAsItCame) continue;
    const { collision, collisionKind, movementCost } = today;
    renewed[today.id] = { ...tiles[today.id], collision, collisionKind, movementCost };
  }
  return renewed;
}

/** Of the genre packs only what lies flat has changed. Who calls such a tile "blocked" himself sets its flag, too. */
function renewedPieces(tilesetId: string, tiles: readonly StoredTile[]): readonly StoredTile[] {
  const environment = PACK_ENVIRONMENTS.find(({ id }) => tilesetId.startsWith(`tileset-${id}-`));
  if (!environment) return tiles;
  const flat = sceneryOn(tilesetId, environment).filter(({ stamped }) => stamped !== undefined);
  const kinds = new Map(
    flat.flatMap((object) =>
      planSceneryObject(object, tilesetId, 0).pieces.map(({ name, collisionKind }) => [name, collisionKind]),
    ),
  );
  return tiles.map((tile) => {
    const kind = tile?.collision === false && kinds.get(tile.name ?? "");
    return kind && tile.category === "Scenery pieces" ? { ...tile, collisionKind: kind } : tile;
  });
}
