/*
 * Turns the description of one scenery object into a tile for each of its cells and two stamps
 * made of those tiles. The cells are laid out first; shape, foot row and explicit cell lists then
 * decide which are drawn in front of characters and which block the way. `stampedPart` derives the
 * offered stamp from the whole one, and the tiles take their recommended layer from the offered
 * stamp where it contains them.
 */
import type { Point } from "../../../../model/identifiers";
import type { MapStamp } from "../../../../model/map-stamps";
import type { CollisionKind, TileDefinition } from "../../../../model/tilesets";
import type { SceneryObject } from "../../scenery-specs";
import { signAt, stampedPart } from "./stamped-part";

/** Low objects: characters are always drawn in front of them. */
const LOW_SHAPES: ReadonlySet<SceneryObject["shape"]> = new Set([
  "rock",
  "stump",
  "table",
  "bed",
  "chest",
  "stairs",
  "spikes",
  "rubble-pile",
  "fence",
]);
const NATURAL_SHAPES: ReadonlySet<SceneryObject["shape"]> = new Set(["tree", "bush", "rock", "stump"]);

/** Collision kinds set by a character in `stamped`. They override the object's own kind. */
const KINDS: Readonly<Record<string, CollisionKind>> = { _: "passable", "=": "bridge", "#": "blocked" };

interface PlannedScenery {
  /** One tile per cell, row by row. */
  pieces: TileDefinition[];
  /** The whole object, for the pack's own maps. */
  stamp: MapStamp;
  /** The part that authors can place. */
  offered: MapStamp;
}

export function planSceneryObject(
  object: SceneryObject,
  tilesetId: string,
  firstTileId: number,
): PlannedScenery {
  // Goes row by row: with a width of 3, index 4 becomes x 1, y 1. The same index sets the tile id,
  // so with a first id of 10 this cell gets tile 14.
  const places = Array.from({ length: object.width * object.height }, (_, index) => ({
    x: index % object.width,
    y: Math.floor(index / object.width),
  }));
  const cells = places.map((place, index) => ({
    ...place,
    layer: isInFront(object, place) ? ("foreground" as const) : ("details" as const),
    tileId: firstTileId + index,
  }));
  const stamp: MapStamp = {
    id: `stamp-${tilesetId.replace("tileset-", "")}-${object.id}`,
    name: object.name,
    ...(object.seenAs !== undefined && { displayName: object.seenAs }),
    category: NATURAL_SHAPES.has(object.shape) ? "Nature" : "Furnishings",
    tilesetId,
    width: object.width,
    height: object.height,
    cells,
    collisionCells: places.filter((place) => blocksWay(object, place)),
    events: [],
    tags: ["renaissance", "scenery", object.id],
  };
  const offered = stampedPart(stamp, object);
  const pieces = cells.map(({ x, y, layer, tileId }): TileDefinition => {
    // Matched by tile id, because `stampedPart` shifts y when it drops rows at the top. A cell
    // that it leaves out has no match and keeps its layer from the whole object.
    const placed = offered.cells.find((cell) => cell.tileId === tileId);
    return {
      id: tileId,
      name: `${object.seenAs ?? object.name} ${x + 1},${y + 1}`,
      color: "#61766c",
      atlasIndex: tileId,
      collision: false,
      collisionKind: KINDS[signAt(object, { x, y })] ?? object.collisionKind,
      terrain: object.id,
      category: "Scenery pieces",
      layerRecommendation: placed?.layer ?? layer,
      movementCost: object.movementCost,
      region: 0,
      damage: object.damage,
      tags: ["renaissance", object.id],
    };
  });
  return { pieces, stamp, offered };
}

const lists = (cells: readonly Point[] | undefined, { x, y }: Point) =>
  cells?.some((cell) => cell.x === x && cell.y === y) ?? false;

/** The tops of tall objects are drawn in front of characters. */
function isInFront(object: SceneryObject, place: Point): boolean {
  const isFoot = place.y === object.height - 1;
  // An object one cell high consists of its foot row, so none of it is drawn in front.
  return !isFoot && !LOW_SHAPES.has(object.shape) && !lists(object.detailCells, place);
}

function blocksWay(object: SceneryObject, place: Point): boolean {
  // A given list replaces the rule below, including `object.collision`. An empty list blocks
  // nothing.
  if (object.collisionCells) return lists(object.collisionCells, place);
  const isFoot = place.y === object.height - 1;
  // Only the trunk of a tree blocks: column 1 of a tree 3 wide. This is the column that lands on
  // `footX` when the piece is placed.
  const isTrunk = object.shape !== "tree" || place.x === Math.floor(object.width / 2);
  return object.collision && isFoot && isTrunk;
}
