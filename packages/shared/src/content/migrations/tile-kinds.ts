import type { TileDefinition, Tileset } from "../../model/tilesets";
import { tilesWithoutEdges } from "../starter/tilesets/starter-tilesets";
import { TILESET_SPECS } from "../starter/tilesets/tileset-specs";

/**
 * Projects hold copies of the shipped tilesets. In those of earlier versions a rug is "blocked" and the foot of a tree
 * "passable": nothing went by that until painting began to mark cells. Tiles whose kind is still as it came take
 * today's. The tileset is as a file tells it, unchecked.
 */
export function withTodaysKinds(stored: unknown): unknown {
  const tileset = Object(stored) as Partial<Tileset>;
  const { id, tiles } = tileset;
  const word = TILESET_SPECS.find(([candidate]) => id === `tileset-${candidate}`)?.[0];
  if (word === undefined || !Array.isArray(tiles)) return stored;

  const [plain, stamped] = tilesWithoutEdges(word);
  const tileOf = ({ id }: TileDefinition) => Object(tiles[id]) as Partial<TileDefinition>;
  // An author may open some of the solid tiles that stamps have today, never all.
  const isEarlier = stamped.every((today) => tileOf(today).collisionKind === "passable");
  const renewed = [...tiles];
  for (const today of [...plain, ...stamped]) {
    const { name, collisionKind: kind, movementCost: cost } = tileOf(today);
    const isAsItCame =
      (kind === "blocked" && cost === 100) || (isEarlier && kind === "passable" && cost === 1);
    if (name !== today.name || kind === today.collisionKind || !isAsItCame) continue;
    const { collision, collisionKind, movementCost } = today;
    renewed[today.id] = { ...tiles[today.id]!, collision, collisionKind, movementCost };
  }
  return { ...tileset, tiles: renewed };
}
