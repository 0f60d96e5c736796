import type { Point } from "@halvane/shared/model/identifiers";
import type { GameMap } from "@halvane/shared/model/maps";
import { feetOf } from "../core/cell-under";
import { clampToMap, nearestOpenCell, withoutGaps } from "../core/nearest-place";
import { isWall } from "../systems/movement/walls";
import type { GameScene } from "./game-scene";

export function currentMap(scene: GameScene): GameMap {
  if (!scene.map) throw new Error("Current map does not exist.");
  return scene.map;
}

/**
 * Moves a position, in tiles, out of walls and onto the map. An update may have put a wall where the game was saved,
 * and the player would be trapped.
 */
export function outOfWall(map: GameMap, place: Readonly<Point>): Point {
  const feet = feetOf(map, place);
  if (!isWall(map, feet.x, feet.y)) return place;
  const cell = clampToMap(map, { x: Math.round(place.x), y: Math.round(place.y) });
  return nearestOpenCell(withoutGaps(map), cell);
}

export function terrainCost(scene: GameScene, x: number, y: number): number {
  return scene.world.battleMode === "separate-arena" ? 1 : scene.terrain.at(x, y).movementCost;
}

/** The formation's offsets in tiles, the leader's first. Undefined without a formation: the party walks in line. */
export function formationOffsets(scene: GameScene): readonly Point[] | undefined {
  const { formationId } = scene.bundle.manifest.settings.gameplay;
  const formation = formationId && scene.bundle.database.formations.find(({ id }) => id === formationId);
  return formation && formation.offsets.length > 0 ? formation.offsets : undefined;
}
