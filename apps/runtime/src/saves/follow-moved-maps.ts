import { mapIndex } from "@halvane/shared/maps/cells";
import type { MoveRouteStep } from "@halvane/shared/model/event-values";
import type { Point } from "@halvane/shared/model/identifiers";
import type { GameMap } from "@halvane/shared/model/maps";
import { ownValue } from "@halvane/shared/model/own-value";
import type { SaveData, SavedEvent, SavedRoute } from "@halvane/shared/rules/save-data";
import { mapValues } from "./id-tables";

const UNMOVED: Readonly<Point> = { x: 0, y: 0 };

/**
 * Shifts the save's positions if everything on the map has moved to other cells in a new version of the game, for
 * example because the map has grown on its left side.
 */
export function followMovedMaps(maps: ReadonlyMap<string, GameMap>, save: SaveData): SaveData {
  const distanceOf = (mapId: string): Readonly<Point> => {
    const now = maps.get(mapId)?.moved ?? UNMOVED;
    const then = ownValue(save.movedMaps, mapId) ?? UNMOVED;
    return { x: now.x - then.x, y: now.y - then.y };
  };
  const distance = distanceOf(save.currentMapId);
  const follow = <Place extends Point>(place: Place): Place => moveBy(distance, place);
  return {
    ...save,
    playerPosition: follow(save.playerPosition),
    movedEvents: mapValues(save.movedEvents, (event): SavedEvent => {
      const { home, post } = event;
      return { ...follow(event), ...(home && { home: follow(home) }), ...(post && { post: follow(post) }) };
    }),
    ...(save.visit && {
      visit: {
        ...save.visit,
        routes: mapValues(save.visit.routes, (route): SavedRoute => {
          const steps = route.steps.map(
            (step): MoveRouteStep => (step.type === "jump" ? follow(step) : step),
          );
          return { ...route, steps };
        }),
      },
    }),
    mapTileChanges: mapValues(save.mapTileChanges, (changes, mapId) => {
      const map = maps.get(mapId);
      const moved = changes.map((change) => moveBy(distanceOf(mapId), change));
      return map ? moved.filter(({ x, y }) => mapIndex(map, x, y) >= 0) : moved;
    }),
  };
}

function moveBy<Place extends Point>({ x, y }: Readonly<Point>, place: Place): Place {
  return x === 0 && y === 0 ? place : { ...place, x: place.x + x, y: place.y + y };
}
