import { mapsOfCommonEvents, visitOnMaps } from "@halvane/shared/events/command-maps";
import { MAX_MAP_SIZE } from "@halvane/shared/maps/resize-map";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { Point } from "@halvane/shared/model/identifiers";
import type { GameMap } from "@halvane/shared/model/maps";
import { original } from "immer";

type Commands = readonly EventCommand[];

/**
 * Commands can't name cells left of or above a map. Such cells count down from this number, beyond every map, so that
 * Validation reports them and they return with the map's contents.
 */
const CELL_RANGE = 2 * MAX_MAP_SIZE;

/** The commands that refer to a cell of the current map. */
const NAMING_CELLS: readonly EventCommand["type"][] = [
  "setEventLocation",
  "jumpToPosition",
  "changeMapTile",
  "setMoveRoute",
];

/**
 * Updates the commands and the starting position that refer to the map's cells, so that they refer to the same spot
 * of the moved contents.
 */
export function followContents(draft: ProjectBundle, map: GameMap, distance: Point): void {
  const { settings } = draft.manifest;
  if (settings.startingMapId === map.id) {
    settings.startingPosition.x += distance.x;
    settings.startingPosition.y += distance.y;
  }
  // Searches the stored commands first, because reading all of them from the draft takes several times as long.
  const stored = original(draft)!;
  const referencesIn = findReferences(map, stored);
  const follow = (commands: Commands, homeId: string | undefined, drafted: () => Commands) => {
    if (referencesIn(commands, homeId).length === 0) return;
    for (const command of referencesIn(drafted(), homeId)) moveReference(command, map, distance);
  };
  for (const [mapIndex, { id, events }] of stored.maps.entries()) {
    for (const [eventIndex, { pages }] of events.entries()) {
      const draftedPages = () => draft.maps[mapIndex]!.events[eventIndex]!.pages;
      for (const [index, { commands }] of pages.entries()) {
        follow(commands, id, () => draftedPages()[index]!.commands);
      }
    }
  }
  const mapsOf = mapsOfCommonEvents(stored);
  for (const [index, { id, commands }] of stored.commonEvents.entries()) {
    // If several maps share a common event, its cells can't follow only one of them, except on that map's own layers.
    const [onlyId, ...others] = mapsOf.get(id) ?? [];
    follow(commands, others.length > 0 ? undefined : onlyId, () => draft.commonEvents[index]!.commands);
  }
}

/** Returns a function that finds the commands which refer to the map's cells. They begin on the map `homeId`. */
function findReferences({ id: mapId, layers }: GameMap, { maps, commonEvents }: ProjectBundle) {
  const others = maps.filter(({ id }) => id !== mapId);
  const otherLayerIds = new Set(others.flatMap((other) => other.layers.map(({ id }) => id)));
  const ownLayerIds = layers.map(({ id }) => id).filter((id) => !otherLayerIds.has(id));
  return (commands: Commands, homeId: string | undefined): EventCommand[] => {
    const found: EventCommand[] = [];
    visitOnMaps(commands, homeId, commonEvents, (command, currentId) => {
      const isOnOwnLayer = command.type === "changeMapTile" && ownLayerIds.includes(command.layerId);
      const isOnMap = currentId === mapId || isOnOwnLayer;
      const refers =
        command.type === "transferPlayer"
          ? command.mapId === mapId
          : isOnMap && NAMING_CELLS.includes(command.type);
      if (refers) found.push(command);
    });
    return found;
  };
}

function moveReference(command: EventCommand, { width, height }: GameMap, distance: Point): void {
  if (command.type !== "setMoveRoute") {
    const place = command as EventCommand & Point;
    place.x = (place.x + distance.x + CELL_RANGE) % CELL_RANGE;
    place.y = (place.y + distance.y + CELL_RANGE) % CELL_RANGE;
    return;
  }
  for (const step of command.steps) {
    if (step.type !== "jump") continue;
    // Validation doesn't check jumps, so they end on the nearest cell of the map.
    step.x = Math.min(width - 1, Math.max(0, step.x + distance.x));
    step.y = Math.min(height - 1, Math.max(0, step.y + distance.y));
  }
}
