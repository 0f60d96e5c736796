/*
 * Builds the final map from a planned one and the scene that the pack has for its id. Grounds and
 * walls are settled first and pieces are placed last, because pieces depend on the tiles behind
 * them. The input map isn't changed.
 */
import type { GameMap } from "../../../../model/maps";
import { PACK_ENVIRONMENTS } from "../../environments";
import type { MapScene } from "../../scenery-specs";
import type { GenreEnvironmentPlan } from "../environment/plan-environment";
import { joinWalls } from "./join-walls";
import { clearAreas, layFloors, layGroundPlan, layPatches, removeCompactScenery } from "./lay-grounds";
import { placePieces } from "./place-pieces";

/** Applies the pack's scene to a planned map. Maps without a scene stay as drawn. */
export function composeGenreEnvironment(map: GameMap, plan: GenreEnvironmentPlan, packId: string): GameMap {
  const scene = PACK_ENVIRONMENTS.find(({ id }) => id === packId)?.scenes[map.id];
  return scene ? composeScene(map, plan, packId, scene) : map;
}

/** Replaces the drawing's one-cell scenery with the ground and scenery of the scene. */
export function composeScene(
  map: GameMap,
  plan: GenreEnvironmentPlan,
  packId: string,
  scene: MapScene,
): GameMap {
  const { tiles } = plan.tileset;
  const drawn = scene.groundPlan ? layGroundPlan(map, plan, scene.groundPlan) : map;
  // The next steps write to tiles and collision in place, so these arrays are copied first.
  const composed = {
    ...withLightAndWeather(drawn, scene),
    layers: drawn.layers.map((layer) => ({ ...layer, data: [...layer.data] })),
    collision: [...drawn.collision],
  };
  if (scene.clearings) clearAreas(composed, tiles, scene.clearings);
  // This must come before the patches, which skip blocked cells: a cell under a removed crate can
  // then be patched.
  removeCompactScenery(composed, tiles);
  if (scene.joinedWalls) joinWalls(composed, tiles, scene.joinedWalls);
  if (scene.patches) layPatches(composed, tiles, scene.patches);
  // The new layer must exist before pieces are placed, because walls behind them are then lowered
  // to it instead of replacing the ground.
  const floored = scene.laidFloors ? layFloors(composed, plan, scene.laidFloors) : composed;
  return placePieces(floored, plan, packId, scene);
}

function withLightAndWeather(map: GameMap, { lighting, weather, lamps = {} }: MapScene): GameMap {
  // Each lamp must name an event of the map, so a renamed event causes an error instead of a dark
  // lamp.
  const unlit = Object.keys(lamps).find((lamp) => !map.events.some(({ id }) => id === lamp));
  if (unlit) throw new Error(`${map.id}: its scene has a lamp for the missing event "${unlit}"`);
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
