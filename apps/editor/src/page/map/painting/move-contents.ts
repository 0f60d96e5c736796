import { visitCommands } from "@halvane/shared/events/visit-commands";
import { mapIndex } from "@halvane/shared/maps/cells";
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
  if (!before || !after || (distance.x === 0 && distance.y === 0)) return;
  const isResized = before.width !== after.width || before.height !== after.height;
  mutateBundle(label, (draft) => followContents(draft, after, distance, isResized), step);
}

/**
 * Updates the commands and the starting position that refer to the map's cells, so that they refer to the same spot
 * of the moved contents.
 */
function followContents(draft: ProjectBundle, map: GameMap, distance: Point, isResized: boolean): void {
  const { id: mapId, width, height } = map;
  /** Cells that are now outside the map become the nearest cell inside. */
  function follow(place: Point) {
    place.x = Math.min(width - 1, Math.max(0, place.x + distance.x));
    place.y = Math.min(height - 1, Math.max(0, place.y + distance.y));
  }
  /** Cells that were cropped become cells outside every map, so that Validation reports them. */
  function followOrReport(place: Point) {
    const isCropped = isResized && mapIndex(map, place.x + distance.x, place.y + distance.y) < 0;
    follow(place);
    if (isCropped) place.x = MAX_MAP_SIZE;
  }
  const followIn = (commands: readonly EventCommand[], isOnMap: boolean) =>
    visitCommands(commands, (command) => {
      if (command.type === "transferPlayer" ? command.mapId === mapId : isOnMap && namesCell(command)) {
        followOrReport(command as EventCommand & Point);
      }
      if (!isOnMap || command.type !== "setMoveRoute") return;
      for (const routeStep of command.steps) if (routeStep.type === "jump") follow(routeStep);
    });
  const { settings } = draft.manifest;
  if (settings.startingMapId === mapId) followOrReport(settings.startingPosition);
  for (const { id, events } of draft.maps) {
    for (const { pages } of events) for (const { commands } of pages) followIn(commands, id === mapId);
  }
  for (const { commands } of draft.commonEvents) followIn(commands, false);
}

/** Whether the command refers to a cell of its own map. */
const namesCell = ({ type }: EventCommand) =>
  type === "setEventLocation" || type === "jumpToPosition" || type === "changeMapTile";
