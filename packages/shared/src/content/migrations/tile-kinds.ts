import type { TileDefinition, Tileset } from "../../model/tilesets";
import { PACK_ENVIRONMENTS, sceneryOn } from "../packs/environments";
import { planSceneryObject } from "../packs/planning/scenery/plan-scenery-object";
import { tilesWithoutEdges } from "../starter/tilesets/starter-tilesets";
import { TILESET_SPECS, type TilesetWord } from "../starter/tilesets/tileset-specs";

/** Movement cost of shipped "blocked" tiles. It doesn't change when an author chooses a different collision kind. */
const SOLID_COST = 100;

/** A tile as read from the file, not validated yet. */
type StoredTile = Partial<TileDefinition> | null;

/**
 * Updates the collision kinds in a project's copy of a shipped tileset. In earlier versions, a rug was "blocked" and
 * the foot of a tree "passable". This had no effect then, because painting a tile didn't change the cell's collision.
 * Kinds that the author has chosen stay.
 */
export function withCurrentCollisionKinds(stored: unknown): unknown {
  const tileset = Object(stored) as Partial<Tileset>;
  const { id, tiles } = tileset;
  if (typeof id !== "string" || !Array.isArray(tiles)) return stored;
  const word = TILESET_SPECS.find(([candidate]) => id === `tileset-${candidate}`)?.[0];
  const renewed = word ? renewedStarterTiles(word, tiles) : renewedPieces(id, tiles);
  return { ...tileset, tiles: renewed };
}

function renewedStarterTiles(word: TilesetWord, tiles: readonly StoredTile[]): readonly StoredTile[] {
  const [plain, stamped] = tilesWithoutEdges(word);
  const hasWall = (some: readonly TileDefinition[]) =>
    some.some(({ id }) => tiles[id]?.movementCost === SOLID_COST);
  // Two kinds of copies need no update. If a stamp tile blocks, the copy is current. If no tile blocks, the author
  // has made all of them passable at once.
  if (hasWall(stamped) || !hasWall(plain)) return tiles;
  const renewed = [...tiles];
  for (const { id, name, collision, collisionKind, movementCost } of [...plain, ...stamped]) {
    const { name: storedName, collisionKind: kind, movementCost: cost } = tiles[id] ?? {};
    const isAsItCame = kind === "blocked" ? cost === SOLID_COST : kind === "passable" && cost === 1;
    if (storedName !== name || !isAsItCame) continue;
    renewed[id] = { ...tiles[id], collision, collisionKind, movementCost };
  }
  return renewed;
}

/**
 * In the genre packs, only flat pieces were "blocked" by mistake, with `collision` false. If the author chose
 * "blocked", `collision` is true.
 */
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
    const isAsItCame = tile?.collisionKind === "blocked" && tile.collision === false;
    const kind = isAsItCame && kinds.get(tile.name ?? "");
    return kind ? { ...tile, collisionKind: kind } : tile;
  });
}
