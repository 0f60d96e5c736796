/*
 * Prepares the ground of a map before larger pieces are placed on it. Ground plans and laid floors
 * are drawn as text, converted to a stamp by drawnOver and returned as a new map. Clearing,
 * removing scenery and patching instead write to the map they receive, so the caller must own its
 * arrays.
 */
import { EMPTY_TILE, mapIndex } from "../../../../maps/cells";
import { addMapLayer, reorderMapLayer } from "../../../../maps/layers";
import { placeMapStamp } from "../../../../maps/stamp-placement";
import type { MapStamp } from "../../../../model/map-stamps";
import type { GameMap } from "../../../../model/maps";
import type { TileDefinition } from "../../../../model/tilesets";
import type { GroundPatch, GroundPlan, MapScene } from "../../scenery-specs";
import type { GenreEnvironmentPlan } from "../environment/plan-environment";
import { planGenreStamp } from "../stamps";

export const layGroundPlan = (map: GameMap, plan: GenreEnvironmentPlan, drawn: GroundPlan): GameMap =>
  placeMapStamp(map, drawnOver(map, plan, drawn), 0, 0).map;

function drawnOver(
  { id, name, tilesetId, width }: GameMap,
  plan: GenreEnvironmentPlan,
  { layout, legend }: GroundPlan,
): MapStamp {
  // Layouts may have short rows: on a map 6 cells wide, "##" gets four spaces, which leave the map
  // as it is.
  const rows = layout.map((row) => row.padEnd(width));
  const spec = { id, name, category: "Map", tilesetId, layout: rows, legend };
  const { stamp, problems } = planGenreStamp(spec, plan);
  if (problems.length > 0) throw new Error(`${id}: ${problems.join(" ")}`);
  return stamp;
}

/** Adds the laid floors on a layer directly above the ground. */
export function layFloors(map: GameMap, plan: GenreEnvironmentPlan, floors: GroundPlan): GameMap {
  const id = "layer-laid-floors";
  const layered = addMapLayer(map, { id, name: "Laid floors", role: "ground" });
  const { data } = layered.layers.find((layer) => layer.id === id)!;
  // Takes just the tile ids from the stamp, so laid floors don't change collision.
  for (const { x, y, tileId } of drawnOver(map, plan, floors).cells) data[mapIndex(map, x, y)] = tileId;
  return reorderMapLayer(layered, id, 1);
}

function firstTileOf(map: GameMap, tiles: readonly TileDefinition[], terrain: string): number {
  const tile = tiles.find((candidate) => candidate.terrain === terrain);
  // Fails here because a missing terrain would otherwise leave cells without a valid tile.
  if (!tile) throw new Error(`${map.id}: its tileset has no ${terrain}`);
  return tile.id;
}

export function clearAreas(
  map: GameMap,
  tiles: readonly TileDefinition[],
  { terrain, width, height, at }: NonNullable<MapScene["clearings"]>,
): void {
  const ground = firstTileOf(map, tiles, terrain);
  for (const [left, top] of at) {
    // Counts through the area row by row: with a width of 2, cell 3 is column 1 of row 1.
    for (let cell = 0; cell < width * height; cell += 1) {
      const index = mapIndex(map, left + (cell % width), top + Math.floor(cell / width));
      for (const layer of map.layers) layer.data[index] = layer.role === "ground" ? ground : EMPTY_TILE;
      map.collision[index] = false;
    }
  }
}

/** Removes one-cell scenery. Its cells then block only if a remaining tile does. */
export function removeCompactScenery(map: GameMap, tiles: readonly TileDefinition[]): void {
  for (let index = 0; index < map.collision.length; index += 1) {
    const compact = map.layers.filter(({ data }) => tiles[data[index]!]?.category === "Compact scenery");
    // Cells without such scenery keep their collision, even if no tile of theirs blocks.
    if (compact.length === 0) continue;
    for (const { data } of compact) data[index] = EMPTY_TILE;
    map.collision[index] = map.layers.some(({ data }) => tiles[data[index]!]?.collision);
  }
}

/** Removes the drawn ground of each patch's terrain, then adds the scene's patches. */
export function layPatches(
  map: GameMap,
  tiles: readonly TileDefinition[],
  patches: readonly GroundPatch[],
): void {
  const ground = map.layers.find(({ role }) => role === "ground");
  if (!ground) return;
  const change = (index: number, from: string, to: string) => {
    // Cells with a different terrain stay as they are, so a patch can't cover a pit or another
    // path.
    if (tiles[ground.data[index]!]?.terrain === from) ground.data[index] = firstTileOf(map, tiles, to);
  };
  // Removes the terrains of all patches before adding any. In a single loop, a second patch of the
  // same terrain would erase the first.
  for (const { terrain, base } of patches) {
    for (let index = 0; index < ground.data.length; index += 1) change(index, terrain, base);
  }
  for (const { terrain, base, at, rows } of patches) {
    for (const [dy, row] of rows.entries()) {
      for (const [dx, mark] of [...row].entries()) {
        const index = mapIndex(map, at[0] + dx, at[1] + dy);
        // A negative index is a cell outside the map, so patches may extend past its edges.
        if (mark === "x" && index >= 0 && !map.collision[index]) change(index, base, terrain);
      }
    }
  }
}
