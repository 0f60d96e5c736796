/*
 * Puts a scene's pieces on a map in a fixed order: terrace houses first, then the scene's lists of
 * pieces, then the cells to uncover or close, and last the regions that make roofs fade. Each
 * placement names a stamp, which is looked up by tag, reworked for its layer and anchored by its
 * foot cell. Each step takes the map that the one before returned. Layer data is changed in place
 * along the way, so the work starts from copied layers. An unknown name or a piece that crosses
 * the map edge throws.
 */
import { mapIndex } from "../../../../maps/cells";
import { placeMapStamp } from "../../../../maps/stamp-placement";
import type { MapStamp } from "../../../../model/map-stamps";
import type { GameMap } from "../../../../model/maps";
import type { LayerRole, TileDefinition } from "../../../../model/tilesets";
import type { MapScene, SceneryPlacement, Terrace } from "../../scenery-specs";
import type { GenreEnvironmentPlan } from "../environment/plan-environment";
import { lowerWall } from "./join-walls";

/** Opacity of a piece while a character is behind it. */
const FADED = 0.35;

/**
 * The stamp is already reworked for its list, so its layers, height and collision can differ from
 * those of the stamp in the plan.
 */
interface PlacedThing {
  readonly placement: SceneryPlacement;
  readonly stamp: MapStamp;
}

/** Places the scene's houses, furniture and other pieces on a map with finished grounds. */
export function placePieces(
  map: GameMap,
  { sceneryStamps, tileset }: GenreEnvironmentPlan,
  packId: string,
  scene: MapScene,
): GameMap {
  const {
    terrace,
    scenery,
    groundCover = [],
    tops = [],
    doorLeaves = [],
    overhead = [],
    mounted = [],
  } = scene;
  const find = ({ name }: SceneryPlacement) => {
    const stamp = sceneryStamps.find(({ tags }) => tags.includes(`${packId}-${name}`));
    if (!stamp) throw new Error(`${map.id}: unknown scenery ${name}`);
    return stamp;
  };
  // The order of the lists is the order of placement. Overhead pieces lose their lowest row first
  // and then go to the foreground, because `inFront` replaces the layer that `topOf` sets.
  const pieces: readonly (readonly [readonly SceneryPlacement[], (stamp: MapStamp) => MapStamp])[] = [
    [scenery, (stamp) => stamp],
    [groundCover, (stamp) => stamp],
    [tops, topOf],
    [doorLeaves, behindPeople],
    [overhead, (stamp) => inFront(topOf(stamp))],
    [mounted, inFront],
  ];
  const things = pieces.flatMap(([placements, asPlaced]) =>
    placements.map((placement) => ({ placement, stamp: asPlaced(find(placement)) })),
  );
  // `lowerWall` writes into the layers, and uncovered cells need the original ones.
  const copy = { ...map, layers: map.layers.map((layer) => ({ ...layer, data: [...layer.data] })) };
  const furnishedMap = things.reduce(
    (furnished, thing) => placeScenery(furnished, tileset.tiles, thing),
    terrace ? placeTerrace(copy, terrace, find) : copy,
  );
  // Comes after all placement, so that each layer gets back its value from `map`. The cell's
  // collision stays as the pieces left it.
  for (const [x, y] of scene.uncovered ?? []) {
    const index = mapIndex(map, x, y);
    for (const { id, data } of furnishedMap.layers) {
      data[index] = map.layers.find((layer) => layer.id === id)!.data[index]!;
    }
  }
  // Comes after the terrace steps are opened, so a cell in both lists ends up blocked.
  for (const [x, y] of scene.closed ?? []) furnishedMap.collision[mapIndex(map, x, y)] = true;
  return withFadingPieces(
    furnishedMap,
    things.filter(({ placement }) => scene.fadingPieces?.includes(placement.name)),
  );
}

/** Makes the foreground of these pieces fade while a character is behind or below it. */
function withFadingPieces(map: GameMap, things: readonly PlacedThing[]): GameMap {
  const regions = [...map.regions];
  // Each piece gets its own region, numbered from 1, even if several share a name. Where
  // foregrounds overlap, the later piece takes the cell.
  const roofRegions = things.map(({ stamp, placement }, index) => {
    const [left, top] = cornerOf(map, stamp, placement);
    const regionId = index + 1;
    for (const { x, y, layer } of stamp.cells) {
      if (layer === "foreground") regions[mapIndex(map, left + x, top + y)] = regionId;
    }
    return { regionId, fadeOpacity: FADED };
  });
  return { ...map, regions, roofRegions };
}

const allOn = (layer: LayerRole, stamp: MapStamp): MapStamp => ({
  ...stamp,
  cells: stamp.cells.map((cell) => ({ ...cell, layer })),
  collisionCells: [],
});
const inFront = (stamp: MapStamp) => allOn("foreground", stamp);
const behindPeople = (stamp: MapStamp) => allOn("details", stamp);

/**
 * Blocks each cell that the house draws, not only its foot row.
 */
const closedHouse = (stamp: MapStamp): MapStamp => ({
  ...behindPeople(stamp),
  collisionCells: stamp.cells.map(({ x, y }) => ({ x, y })),
});

/**
 * The lower height matters to `cornerOf`: a piece 3 high keeps rows 0 and 1, and row 1 lands on
 * `footY`.
 */
const topOf = (stamp: MapStamp): MapStamp =>
  behindPeople({
    ...stamp,
    height: stamp.height - 1,
    cells: stamp.cells.filter(({ y }) => y < stamp.height - 1),
  });

/** The top left cell of a piece. Throws if the piece isn't completely on the map. */
function cornerOf(
  map: GameMap,
  { width, height }: MapStamp,
  { name, footX, footY }: SceneryPlacement,
): readonly [left: number, top: number] {
  // A piece 3 wide and 2 high with its foot at 5,7 starts at left 5 - 1 = 4 and top 7 - 2 + 1 = 6.
  // With an even width, the extra column is left of the foot.
  const left = footX - Math.floor(width / 2);
  const top = footY - height + 1;
  if (left < 0 || top < 0 || left + width > map.width || top + height > map.height) {
    throw new Error(`${map.id}: clipped scenery ${name} at ${footX},${footY}`);
  }
  return [left, top];
}

function placeTerrace(
  map: GameMap,
  { houses, steps }: Terrace,
  find: (placement: SceneryPlacement) => MapStamp,
): GameMap {
  const street = houses.reduce((placed, placement) => {
    const house = closedHouse(find(placement));
    return placeMapStamp(placed, house, ...cornerOf(placed, house, placement)).map;
  }, map);
  // Must follow the last house, because a house blocks all its cells and would close a step again.
  for (const [x, y] of steps) street.collision[mapIndex(street, x, y)] = false;
  return street;
}

/** Places scenery, which can block cells but never unblocks them. */
function placeScenery(
  map: GameMap,
  tiles: readonly TileDefinition[],
  { stamp, placement }: PlacedThing,
): GameMap {
  const [left, top] = cornerOf(map, stamp, placement);
  for (const { x, y, layer } of stamp.cells) {
    lowerWall(map, tiles, layer, mapIndex(map, left + x, top + y));
  }
  const placed = placeMapStamp(map, stamp, left, top).map;
  return { ...placed, collision: placed.collision.map((blocked, index) => blocked || map.collision[index]!) };
}
