import { mapsOfCommonEvents, visitOnMaps } from "@halvane/shared/events/command-maps";
import { MAX_MAP_SIZE } from "@halvane/shared/maps/resize-map";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { Point } from "@halvane/shared/model/identifiers";
import type { GameMap } from "@halvane/shared/model/maps";
import { createId } from "@halvane/shared/model/record-ids";
import { original } from "immer";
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
  const { settings } = draft.manifest;
  if (settings.startingMapId === mapId) {
    settings.startingPosition.x += distance.x;
    settings.startingPosition.y += distance.y;
  }
  // Searches the stored commands first, because reading them from the draft would create a draft of each.
  const { maps, commonEvents } = original(draft)!;
  const ownLayerIds = layersOnlyOn(map, maps);
  function referencesIn(commands: readonly EventCommand[], homeId: string | undefined): EventCommand[] {
    const found: EventCommand[] = [];
    visitOnMaps(commands, homeId, commonEvents, (command, currentId) => {
      const isOnOwnLayer = command.type === "changeMapTile" && ownLayerIds.includes(command.layerId);
      const isOnMap = currentId === mapId || isOnOwnLayer;
      if (command.type === "transferPlayer" ? command.mapId === mapId : isOnMap && namesCell(command)) {
        found.push(command);
      }
    });
    return found;
  }
  function followIn(
    commands: readonly EventCommand[],
    homeId: string | undefined,
    drafted: () => readonly EventCommand[],
  ) {
    if (referencesIn(commands, homeId).length === 0) return;
    for (const command of referencesIn(drafted(), homeId)) {
      if (command.type !== "setMoveRoute") follow(command as EventCommand & Point);
      else for (const routeStep of command.steps) if (routeStep.type === "jump") followOnMap(routeStep);
    }
  }
  maps.forEach(({ id, events }, mapIndex) => {
    events.forEach(({ pages }, eventIndex) => {
      pages.forEach(({ commands }, pageIndex) => {
        followIn(commands, id, () => draft.maps[mapIndex]!.events[eventIndex]!.pages[pageIndex]!.commands);
      });
    });
  });
  const mapsOf = mapsOfCommonEvents({ maps, commonEvents });
  commonEvents.forEach(({ id, commands }, index) => {
    // If several maps share a common event, its cells can't follow only one of them, except on that map's own layers.
    const [onlyId, ...others] = mapsOf.get(id) ?? [];
    const homeId = others.length > 0 ? undefined : onlyId;
    followIn(commands, homeId, () => draft.commonEvents[index]!.commands);
  });
}

/** The ids of layers that no other map has. Changing a tile on them only works on this map. */
function layersOnlyOn(map: GameMap, maps: readonly GameMap[]): string[] {
  const others = maps.filter(({ id }) => id !== map.id);
  const otherIds = new Set(others.flatMap(({ layers }) => layers.map(({ id }) => id)));
  return map.layers.map(({ id }) => id).filter((id) => !otherIds.has(id));
}

/** Whether the command refers to a cell of the current map. */
const namesCell = ({ type }: EventCommand) =>
  ["setEventLocation", "jumpToPosition", "changeMapTile", "setMoveRoute"].includes(type);
