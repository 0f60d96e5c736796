/*
 * Builds the first map of a new project: 30 by 20 cells, with a guide to talk to and an enemy to
 * touch. createFirstMap creates the empty map, decorateMap paints its first two layers and its
 * collision, and the events are added last.
 */
import { isAtEdge } from "../../maps/cells";
import { createMap } from "../../maps/create-map";
import type { MapEvent } from "../../model/map-events";
import type { GameMap } from "../../model/maps";
import type { ProjectCreationOptions } from "../../model/project-options";
import { eventPage, mapEvent } from "../event-builders";

const PATH_TILE = 1;
const WATER_TILE = 2;
const FLOWERS_TILE = 7;

/** Paints a path, flowers and a border of water, in place. */
export function decorateMap(map: GameMap): GameMap {
  const [ground, details] = map.layers;
  if (!ground || !details) return map;
  for (let y = 0; y < map.height; y++) {
    for (let x = 0; x < map.width; x++) {
      const index = y * map.width + x;
      // The order of the cases decides what a cell gets: the edge comes before the path, and the
      // path before flowers. The flower rule scatters them without randomness, so each new map is
      // the same; (27, 2) gives 459 + 22 = 481 = 13 * 37 and gets flowers.
      if (isAtEdge(map, { x, y })) {
        details.data[index] = WATER_TILE;
        map.collision[index] = true;
      } else if (x >= 4 && x <= 24 && y >= 9 && y <= 11) {
        ground.data[index] = PATH_TILE;
      } else if ((17 * x + 11 * y) % 37 === 0) {
        details.data[index] = FLOWERS_TILE;
      }
    }
  }
  return map;
}

function guide(): MapEvent {
  const text = "The road ahead is dangerous. Press Attack when a creature draws near.";
  const greeting = eventPage("page-default", [{ type: "showText", speaker: "Guide", text }], {
    name: "Greeting",
  });
  return mapEvent("event-guide", "Village Guide", 8, 8, [greeting], { interactionRange: 1.25 });
}

function encounter(battleMode: ProjectCreationOptions["combatMode"]): MapEvent {
  const battle = eventPage(
    "page-default",
    [{ type: "startBattle", enemyIds: ["enemy-crawler"], battleMode }],
    { name: "Battle", trigger: "player-touch", collision: false },
  );
  // Stands on the middle row of the path, the row on which the manifest's starting position (5,
  // 10) lies.
  return mapEvent("event-encounter", "Moss Crawler Encounter", 19, 10, [battle], {
    facing: "left",
    interactionRange: 1.25,
  });
}

export function createFirstMap(battleMode: ProjectCreationOptions["combatMode"]): GameMap {
  const map = decorateMap(createMap("First Map", 30, 20, "tileset-basic", "map-start"));
  map.events.push(guide(), encounter(battleMode));
  return map;
}
