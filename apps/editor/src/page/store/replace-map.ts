import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { GameMap } from "@halvane/shared/model/maps";

/**
 * Puts a newly made map in the place of the one with its id, inside a `mutateBundle` recipe.
 * Freezing the record (not its lists) spares the recipe a walk over millions of cells in search of drafts.
 */
export function replaceMap(bundle: ProjectBundle, map: GameMap): void {
  const index = bundle.maps.findIndex((candidate) => candidate.id === map.id);
  if (index >= 0) bundle.maps[index] = Object.freeze(map);
}
