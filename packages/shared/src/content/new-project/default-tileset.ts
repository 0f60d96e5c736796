/*
 * Supplies the tileset that a new project's first map starts with. Its default id is the one that
 * createFirstMap asks for, so the two must stay equal.
 */
import { PROJECT_SCHEMA_VERSION } from "../../model/engine";
import type { TileDefinition, Tileset } from "../../model/tilesets";

/**
 * Starts from a passable tile with cost 1 and no damage. `rest` is spread last and so overrides
 * these defaults: Water turns collision on and raises the cost to 4.
 */
function tile(
  id: number,
  name: string,
  color: string,
  terrain: string,
  tag: string,
  rest: Partial<TileDefinition> = {},
): TileDefinition {
  return {
    id,
    name,
    color,
    collision: false,
    terrain,
    movementCost: 1,
    region: 0,
    damage: 0,
    tags: [tag],
    ...rest,
  };
}

/** Eight tiles without a picture, shown as plain colors. */
export function createDefaultTileset(id = "tileset-basic"): Tileset {
  // The ids are referenced by number: decorateMap paints with 1, 2 and 7, so reordering them
  // changes what new maps show.
  return {
    schemaVersion: PROJECT_SCHEMA_VERSION,
    id,
    name: "Basic Palette",
    tileWidth: 16,
    tileHeight: 16,
    margin: 0,
    spacing: 0,
    columns: 4,
    tiles: [
      tile(0, "Grass", "#4f8f4f", "grass", "field"),
      tile(1, "Path", "#b69b65", "path", "field", { movementCost: 0.9 }),
      tile(2, "Water", "#3977a8", "water", "water", { collision: true, movementCost: 4, region: 1 }),
      tile(3, "Stone Wall", "#59606b", "wall", "wall", { collision: true, movementCost: 100, region: 2 }),
      tile(4, "Wood Floor", "#9b663d", "floor", "interior"),
      tile(5, "Dungeon Floor", "#444753", "floor", "dungeon"),
      tile(6, "Hazard", "#b84936", "hazard", "hazard", { region: 3, damage: 5 }),
      tile(7, "Flowers", "#d6a7cf", "grass", "decoration", { movementCost: 1.1 }),
    ],
  };
}
