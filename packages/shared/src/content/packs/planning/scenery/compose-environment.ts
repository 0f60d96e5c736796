import { EMPTY_TILE, mapIndex } from "../../../../maps/cells";
import { addMapLayer, reorderMapLayer } from "../../../../maps/layers";
import { placeMapStamp } from "../../../../maps/stamp-placement";
import type { MapStamp } from "../../../../model/map-stamps";
import type { GameMap } from "../../../../model/maps";
import type { TileDefinition } from "../../../../model/tilesets";
import { PACK_ENVIRONMENTS } from "../../environments";
import type { GroundPatch, GroundPlan, MapScene, SceneryPlacement, Terrace } from "../../scenery-specs";
import type { GenreEnvironmentPlan } from "../environment/plan-environment";
import { planGenreStamp } from "../stamps";
import { joinWalls, lowerWall } from "./join-walls";

/** Gives a planned map its finished form. A map for which the pack has no scene stays as drawn. */
export function composeGenreEnvironment(map: GameMap, plan: GenreEnvironmentPlan, packId: string): GameMap {
  const scene = PACK_ENVIRONMENTS.find(({ id }) => id === packId)?.scenes[map.id];
  return scene ? composeScene(map, plan, packId, scene) : map;
}

/** Takes the one-cell things of the drawing away and lays out the scene's ground and scenery in their place. */
export function composeScene(
  map: GameMap,
  plan: GenreEnvironmentPlan,
  packId: string,
  scene: MapScene,
): GameMap {
  const { tiles } = plan.tileset;
  const drawn = scene.groundPlan ? layGroundPlan(map, plan, scene.groundPlan) : map;
  const composed = {
    ...inItsLight(drawn, scene),
    layers: drawn.layers.map((layer) => ({ ...layer, data: [...layer.data] })),
    collision: [...drawn.collision],
  };
  if (scene.clearings) clearAreas(composed, tiles, scene.clearings);
  removeCompactScenery(composed, tiles);
  if (scene.joinedWalls) joinWalls(composed, tiles, scene.joinedWalls);
  if (scene.patches) layPatches(composed, tiles, scene.patches);
  const find = ({ name }: SceneryPlacement) => {
    const stamp = plan.sceneryStamps.find(({ tags }) => tags.includes(`${packId}-${name}`));
    if (!stamp) throw new Error(`${map.id}: unknown scenery ${name}`);
    return stamp;
  };
  const pieces = [
    ...[...scene.scenery, ...(scene.groundCover ?? [])].map((placement) => ({
      placement,
      stamp: find(placement),
    })),
    ...(scene.tops ?? []).map((placement) => ({ placement, stamp: topOf(find(placement)) })),
    ...(scene.overhead ?? []).map((placement) => ({ placement, stamp: mounted(topOf(find(placement))) })),
    ...(scene.mounted ?? []).map((placement) => ({ placement, stamp: mounted(find(placement)) })),
  ];
  const furnished = pieces.reduce<GameMap>(
    (current, { placement, stamp }) => placeScenery(current, tiles, stamp, placement),
    scene.terrace ? placeTerrace(composed, scene.terrace, find) : composed,
  );
  return scene.laidFloors ? layFloors(furnished, plan, scene.laidFloors) : furnished;
}

const layGroundPlan = (map: GameMap, plan: GenreEnvironmentPlan, drawn: GroundPlan): GameMap =>
  placeMapStamp(map, drawnOver(map, plan, drawn), 0, 0).map;

function drawnOver(
  { id, name, tilesetId, width }: GameMap,
  plan: GenreEnvironmentPlan,
  { layout, legend }: GroundPlan,
): MapStamp {
  const rows = layout.map((row) => row.padEnd(width));
  const spec = { id, name, category: "Map", tilesetId, layout: rows, legend };
  const { stamp, problems } = planGenreStamp(spec, plan);
  if (problems.length > 0) throw new Error(`${id}: ${problems.join(" ")}`);
  return stamp;
}

function inItsLight(map: GameMap, { lighting, weather, lamps = {} }: MapScene): GameMap {
  const unlit = Object.keys(lamps).find((lamp) => !map.events.some(({ id }) => id === lamp));
  if (unlit) throw new Error(`${map.id}: nothing called ${unlit} can shine`);
  return {
    ...map,
    lighting: { ...map.lighting, ...lighting },
    ...(weather && { weather: { ...weather } }),
    events: map.events.map((event) => {
      const light = lamps[event.id];
      return light ? { ...event, light: { ...light } } : event;
    }),
  };
}

function firstTileOf(map: GameMap, tiles: readonly TileDefinition[], terrain: string): number {
  const tile = tiles.find((candidate) => candidate.terrain === terrain);
  if (!tile) throw new Error(`${map.id}: its tileset has no ${terrain}`);
  return tile.id;
}

function clearAreas(
  map: GameMap,
  tiles: readonly TileDefinition[],
  { terrain, width, height, at }: NonNullable<MapScene["clearings"]>,
): void {
  const ground = firstTileOf(map, tiles, terrain);
  for (const [left, top] of at) {
    for (let cell = 0; cell < width * height; cell += 1) {
      const index = mapIndex(map, left + (cell % width), top + Math.floor(cell / width));
      for (const layer of map.layers) layer.data[index] = layer.role === "ground" ? ground : EMPTY_TILE;
      map.collision[index] = false;
    }
  }
}

/** Where something was taken away, only what remains can block. */
function removeCompactScenery(map: GameMap, tiles: readonly TileDefinition[]): void {
  for (let index = 0; index < map.collision.length; index += 1) {
    const compact = map.layers.filter(({ data }) => tiles[data[index]!]?.category === "Compact scenery");
    if (compact.length === 0) continue;
    for (const { data } of compact) data[index] = EMPTY_TILE;
    map.collision[index] = map.layers.some(({ data }) => tiles[data[index]!]?.collision);
  }
}

/** The patches take the place of whatever was drawn of their ground. */
function layPatches(map: GameMap, tiles: readonly TileDefinition[], patches: readonly GroundPatch[]): void {
  const ground = map.layers.find(({ role }) => role === "ground");
  if (!ground) return;
  const change = (index: number, from: string, to: string) => {
    if (tiles[ground.data[index]!]?.terrain === from) ground.data[index] = firstTileOf(map, tiles, to);
  };
  for (const { terrain, base } of patches) {
    for (let index = 0; index < ground.data.length; index += 1) change(index, terrain, base);
  }
  for (const { terrain, base, at, rows } of patches) {
    for (const [dy, row] of rows.entries()) {
      for (const [dx, mark] of [...row].entries()) {
        const index = mapIndex(map, at[0] + dx, at[1] + dy);
        if (mark === "x" && index >= 0 && !map.collision[index]) change(index, base, terrain);
      }
    }
  }
}

function placeTerrace(
  map: GameMap,
  { houses, steps }: Terrace,
  find: (placement: SceneryPlacement) => MapStamp,
): GameMap {
  const street = houses.reduce<GameMap>((placed, placement) => {
    const house = closedHouse(find(placement));
    return placeMapStamp(placed, house, ...cornerOf(house, placement)).map;
  }, map);
  for (const [x, y] of steps) street.collision[mapIndex(street, x, y)] = false;
  return street;
}

/** Puts the floors right above the ground. */
function layFloors(map: GameMap, plan: GenreEnvironmentPlan, floors: GroundPlan): GameMap {
  const id = "layer-laid-floors";
  const layered = addMapLayer(map, { id, name: "Laid floors", role: "ground" });
  const { data } = layered.layers.find((layer) => layer.id === id)!;
  for (const { x, y, tileId } of drawnOver(map, plan, floors).cells) data[mapIndex(map, x, y)] = tileId;
  return reorderMapLayer(layered, id, 1);
}

const closedHouse = (stamp: MapStamp): MapStamp => ({
  ...stamp,
  cells: stamp.cells.map((cell) => ({ ...cell, layer: "details" })),
  collisionCells: stamp.cells.map(({ x, y }) => ({ x, y })),
});

const mounted = (stamp: MapStamp): MapStamp => ({
  ...stamp,
  cells: stamp.cells.map((cell) => ({ ...cell, layer: "foreground" })),
  collisionCells: [],
});

const topOf = (stamp: MapStamp): MapStamp => ({
  ...stamp,
  height: stamp.height - 1,
  cells: stamp.cells
    .filter(({ y }) => y < stamp.height - 1)
    .map((cell) => ({ ...cell, layer: "details" as const })),
  collisionCells: [],
});

const cornerOf = ({ width, height }: MapStamp, { footX, footY }: SceneryPlacement) =>
  [footX - Math.floor(width / 2), footY - height + 1] as const;

/** Scenery closes cells but opens none. */
function placeScenery(
  map: GameMap,
  tiles: readonly TileDefinition[],
  stamp: MapStamp,
  placement: SceneryPlacement,
): GameMap {
  const { name, footX, footY } = placement;
  const [left, top] = cornerOf(stamp, placement);
  if (left < 0 || top < 0 || left + stamp.width > map.width || top + stamp.height > map.height) {
    throw new Error(`${map.id}: clipped scenery ${name} at ${footX},${footY}`);
  }
  for (const { x, y, layer } of stamp.cells) {
    if (layer === "details") lowerWall(map, tiles, mapIndex(map, left + x, top + y));
  }
  const placed = placeMapStamp(map, stamp, left, top).map;
  return { ...placed, collision: placed.collision.map((blocked, index) => blocked || map.collision[index]!) };
}
