import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { GameMap } from "@halvane/shared/model/maps";

/**
 * Replaces the map with the same id inside a `mutateBundle` recipe. The record is frozen (not its lists), so that
 * Immer doesn't search millions of cells for drafts.
 */
export function replaceMap(bundle: ProjectBundle, map: GameMap): void {
  const index = bundle.maps.findIndex((candidate) => candidate.id === map.id);
  if (index >= 0) bundle.maps[index] = Object.freeze(map);
}
