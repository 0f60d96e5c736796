import { nearestOpenCell, withoutGaps } from "@halvane/runtime/core/nearest-place";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { Point } from "@halvane/shared/model/identifiers";
import type { ProjectSettings } from "@halvane/shared/model/manifest";
import type { GameMap } from "@halvane/shared/model/maps";

export type PlaytestMode = "game" | "current-map";

const ID_SUFFIX = "-playtest";
/** Longer project ids are cut to this length, so that there is room for the suffix. */
const ID_LENGTH = 62;

/**
 * Returns the project to playtest. It has its own id, so that its saves are separate from the real game's. "Current
 * Map" also moves the start to that map. Unchanged parts are shared with the open project, which the game never
 * modifies.
 */
export function playtestBundle(
  bundle: ProjectBundle,
  mode: PlaytestMode,
  activeMapId: string | null,
): ProjectBundle {
  const { manifest } = bundle;
  const id = `${manifest.id.slice(0, ID_LENGTH)}${ID_SUFFIX}`;
  if (mode === "game" || activeMapId === null) return { ...bundle, manifest: { ...manifest, id } };
  const { settings } = manifest;
  const map = bundle.maps.find((candidate) => candidate.id === activeMapId);
  const startingPosition = map ? startingCell(map, settings) : settings.startingPosition;
  return {
    ...bundle,
    manifest: { ...manifest, id, settings: { ...settings, startingMapId: activeMapId, startingPosition } },
  };
}

/** The cell where a game starts on this map. It is an open one, unless the whole map is blocked. */
export function startingCell(map: GameMap, settings: ProjectSettings): Point {
  if (map.id === settings.startingMapId) return nearestOpenCell(map, settings.startingPosition);
  return nearestOpenCell(withoutGaps(map), centerOf(map));
}

function centerOf(map: GameMap): Point {
  return { x: Math.floor(map.width / 2), y: Math.floor(map.height / 2) };
}
