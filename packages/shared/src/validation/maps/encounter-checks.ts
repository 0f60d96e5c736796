import type { GameMap } from "../../model/maps";
import type { CheckedProject } from "../checked-project";
import { error, type Issues, warning } from "../issue";
import { paintedRegions } from "./painted-regions";

/** Checks the random encounters of every map. */
export function* checkEncounters({ database, maps, memory }: CheckedProject): Issues {
  const troopIds = new Set(database.troops.map((troop) => troop.id));
  for (const map of maps) {
    const location = `Map: ${map.name} / Encounters`;
    for (const { troopId, regionIds } of map.encounters) {
      if (!troopIds.has(troopId)) {
        yield error(
          `encounter-troop:${map.id}:${troopId}`,
          location,
          `Troop "${troopId}" does not exist.`,
          "Choose an existing troop or remove this row.",
        );
      }
      for (const region of regionIds) {
        if (memory.getOrCompute(paintedRegions, map.regions).has(region)) continue;
        yield warning(
          `encounter-region:${map.id}:${troopId}:${region}`,
          location,
          `No tile on this map is painted with region ${region}, so this encounter can never happen.`,
          "Paint the region, or remove the restriction.",
        );
      }
    }
    yield* checkEncounterRate(map, location);
  }
}

function* checkEncounterRate(map: GameMap, location: string): Issues {
  if (map.encounterSteps > 0 && map.encounters.length === 0) {
    yield warning(
      `encounter-empty:${map.id}`,
      location,
      "This map has an encounter rate but no encounters to run.",
      "Add a troop to the table, or set the rate to 0.",
    );
  }
  if (map.encounterSteps === 0 && map.encounters.length > 0) {
    yield warning(
      `encounter-disabled:${map.id}`,
      location,
      "This map lists encounters but its rate is 0, so none will happen.",
      "Set a step count, or remove the rows.",
    );
  }
}
