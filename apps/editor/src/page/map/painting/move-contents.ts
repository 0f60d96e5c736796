import { mapsOfCommonEvents, visitOnMaps } from "@halvane/shared/events/command-maps";
import { MAX_MAP_SIZE } from "@halvane/shared/maps/resize-map";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { Point } from "@halvane/shared/model/identifiers";
import type { GameMap } from "@halvane/shared/model/maps";
import { createId } from "@halvane/shared/model/record-ids";
import { useEditorStore } from "../../store/editor-store";
import { activeMap, applyMapOperation } from "./edit-active-map";
import { reportLostEvents } from "./report-lost-events";

/**
 * Applies `change`, which moves the active map's contents by `distance`. The same undo step updates everything that
 * refers to the map's cells.
 */
export function moveContents(label: string, change: (map: GameMap) => GameMap, distance: Point): void {
  const { mutateBundle } = useEditorStore.getState();
  const step = createId("map-move");
  const before = activeMap();
  applyMapOperation(label, change, step);
  const after = activeMap();
  if (before && after) reportLostEvents(before, after);
  if (!after || (distance.x === 0 && distance.y === 0)) return;
  mutateBundle(label, (draft) => followContents(draft, after, distance), step);
}

/**
 * Commands can't name cells left of or above a map. Such cells count down from this number, beyond every map, so that
 * Validation reports them and they return with the map's contents.
 */
const CELL_RANGE = 2 * MAX_MAP_SIZE;

/**
 * Updates the commands and the starting position that refer to the map's cells, so that they refer to the same spot
 * of the moved contents.
 */
function followContents(draft: ProjectBundle, map: GameMap, distance: Point): void {
  const { id: mapId, width, height } = map;
  function follow(place: Point) {
    place.x = (place.x + distance.x + CELL_RANGE) % CELL_RANGE;
    place.y = (place.y + distance.y + CELL_RANGE) % CELL_RANGE;
  }
  /** Validation doesn't check jumps, so they end on the nearest cell of the map. */
  function followOnMap(place: Point) {
    place.x = Math.min(width - 1, Math.max(0, place.x + distance.x));
    place.y = Math.min(height - 1, Math.max(0, place.y + distance.y));
  }
  const ownLayerIds = layersOnlyOn(map, draft.maps);
  const followIn = (commands: readonly EventCommand[], homeId: string | undefined) =>
    visitOnMaps(commands, homeId, (command, currentId) => {
      const isOnOwnLayer = command.type === "changeMapTile" && ownLayerIds.includes(command.layerId);
      const isOnMap = currentId === mapId || isOnOwnLayer;
      if (command.type === "transferPlayer" ? command.mapId === mapId : isOnMap && namesCell(command)) {
        follow(command as EventCommand & Point);
      }
      if (!isOnMap || command.type !== "setMoveRoute") return;
      for (const routeStep of command.steps) if (routeStep.type === "jump") followOnMap(routeStep);
    });
  const { settings } = draft.manifest;
  if (settings.startingMapId === mapId) {
    settings.startingPosition.x += distance.x;
    settings.startingPosition.y += distance.y;
  }
  for (const { id, events } of draft.maps) {
    for (const { pages } of events) for (const { commands } of pages) followIn(commands, id);
  }
  const mapsOf = mapsOfCommonEvents(draft);
  for (const { id, commands } of draft.commonEvents) {
    // If several maps share a common event, its cells can't follow only one of them, except on that map's own layers.
    const [homeId, ...others] = mapsOf.get(id) ?? [];
    followIn(commands, others.length > 0 ? undefined : homeId);
  }
}

/** The ids of layers that no other map has. Changing a tile on them only works on this map. */
function layersOnlyOn(map: GameMap, maps: readonly GameMap[]): string[] {
  const others = maps.filter(({ id }) => id !== map.id);
  const otherIds = new Set(others.flatMap(({ layers }) => layers.map(({ id }) => id)));
  return map.layers.map(({ id }) => id).filter((id) => !otherIds.has(id));
}

/** Whether the command refers to a cell of the current map. */
const namesCell = ({ type }: EventCommand) =>
  type === "setEventLocation" || type === "jumpToPosition" || type === "changeMapTile";
