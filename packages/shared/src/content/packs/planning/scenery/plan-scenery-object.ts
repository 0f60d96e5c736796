import type { Point } from "../../../../model/identifiers";
import type { MapStamp } from "../../../../model/map-stamps";
import type { TileDefinition } from "../../../../model/tilesets";
import type { SceneryObject } from "../../scenery-specs";

/** What people stand in front of with every cell, never behind. */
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

/** Cuts a scenery object into one tile for each of its cells, row by row, and the stamp that lays them out. */
export function planSceneryObject(
  object: SceneryObject,
  tilesetId: string,
  firstTileId: number,
): { pieces: TileDefinition[]; stamp: MapStamp } {
  const places = Array.from({ length: object.width * object.height }, (_, index) => ({
    x: index % object.width,
    y: Math.floor(index / object.width),
  }));
  const cells = places.map((place, index) => ({
    ...place,
    layer: isInFront(object, place) ? ("foreground" as const) : ("details" as const),
    tileId: firstTileId + index,
  }));
  const pieces = cells.map(
    ({ x, y, layer, tileId }): TileDefinition => ({
      id: tileId,
      name: `${object.seenAs ?? object.name} ${x + 1},${y + 1}`,
      color: "#61766c",
      atlasIndex: tileId,
      collision: false,
      collisionKind: object.collisionKind,
      terrain: object.id,
      category: "Scenery pieces",
      layerRecommendation: layer,
      movementCost: object.movementCost,
      region: 0,
      damage: object.damage,
      tags: ["renaissance", object.id],
    }),
  );
  return {
    pieces,
    stamp: {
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
    },
  };
}

const lists = (cells: readonly Point[] | undefined, { x, y }: Point) =>
  cells?.some((cell) => cell.x === x && cell.y === y) ?? false;

/** Tops of tall things hide who walks behind them. */
function isInFront(object: SceneryObject, place: Point): boolean {
  const isFoot = place.y === object.height - 1;
  return !isFoot && !LOW_SHAPES.has(object.shape) && !lists(object.detailCells, place);
}

function blocksWay(object: SceneryObject, place: Point): boolean {
  if (object.collisionCells) return lists(object.collisionCells, place);
  const isFoot = place.y === object.height - 1;
  const isTrunk = object.shape !== "tree" || place.x === Math.floor(object.width / 2);
  return object.collision && isFoot && isTrunk;
}
