/*
 * Checks that a new game can begin as configured: the starting map and actor must exist, and the
 * hero should stand on an open cell.
 */
import { mapIndex } from "../maps/cells";
import type { CheckedProject } from "./checked-project";
import { error, type Issues, warning } from "./issue";

/** Checks the starting map, position and actor. */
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
  } else {
    const { x, y } = startingPosition;
    // Positions may be fractions, so they are rounded to the nearest cell first: (4.6, 2.2) is
    // looked up as column 5, row 2. A negative index means that the cell is outside the map.
    const cell = mapIndex(map, Math.round(x), Math.round(y));
    const isOutside = cell < 0;
    if (isOutside || map.collision[cell]) {
      const where = isOutside ? `outside "${map.name}" (${map.width}x${map.height})` : "on a blocked cell";
      yield warning(
        "starting-position",
        "Project Settings",
        `The hero starts at (${x}, ${y}), ${where}, so the game begins on the nearest open cell.`,
        "Set Start X and Start Y to an open cell of the starting map.",
      );
    }
  }
  // Doesn't depend on the map, so both can be reported at once.
  if (!records.actors.has(startingActorId)) {
    yield error(
      "starting-actor",
      "Project Settings",
      "The configured starting actor does not exist.",
      "Select an existing actor as the starting actor.",
    );
  }
}
