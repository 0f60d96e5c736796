import type { Point } from "../model/identifiers";
import type { GameMap } from "../model/maps";
import type { CheckedProject } from "./checked-project";
import { error, type Issues, warning } from "./issue";

/** A game needs a place to start and somebody to start with. */
export function* checkStart({ manifest, records }: CheckedProject): Issues {
  const { startingMapId, startingActorId, startingPosition } = manifest.settings;
  const map = records.maps.get(startingMapId);
  if (!map) {
    yield error(
      "starting-map",
      "Project Settings",
      "The configured starting map does not exist.",
      "Select an existing map as the starting map.",
    );
  } else if (!isOnMap(startingPosition, map)) {
    const { x, y } = startingPosition;
    yield warning(
      "starting-position",
      "Project Settings",
      `The hero starts at (${x}, ${y}), outside "${map.name}" (${map.width}x${map.height}), so the game begins on the nearest cell.`,
      "Set Start X and Start Y to a cell of the starting map.",
    );
  }
  if (!records.actors.has(startingActorId)) {
    yield error(
      "starting-actor",
      "Project Settings",
      "The configured starting actor does not exist.",
      "Select an existing actor as the starting actor.",
    );
  }
}

function isOnMap({ x, y }: Point, { width, height }: GameMap): boolean {
  return x >= 0 && y >= 0 && x < width && y < height;
}
