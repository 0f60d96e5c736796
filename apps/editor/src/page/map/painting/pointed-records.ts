import { addMapEvent } from "@halvane/shared/maps/cell-edits";
import { type Cell, EMPTY_TILE, mapIndex } from "@halvane/shared/maps/cells";
import type { GameMap } from "@halvane/shared/model/maps";
import { useJustPlaced } from "../../events/just-placed";
import { useEditorStore } from "../../store/editor-store";
import { openEvent } from "../../store/open-event";
import { selectInPlace } from "../../view-state/list-memory";
import { useWorkbench } from "../../workbench/workbench-store";
import { listTile } from "../palette/palette-entries";
import { createDefaultEvent } from "./default-event";
import { mutateCanvasMap, tilesetOf } from "./edit-active-map";

const store = useEditorStore.getState;

/** Shows the event in the inspector, or the cell if there is no event. */
export function inspect(eventId: string | undefined, { x, y }: Cell): void {
  const { activeMapId: mapId, setInspectorSelection } = store();
  if (!mapId) return;
  selectInPlace(`map ${mapId}`, eventId);
  setInspectorSelection(eventId ? { type: "event", mapId, id: eventId } : { type: "tile", mapId, x, y });
  useWorkbench.getState().setShowInspector(true);
}

/** Places a new event on the cell and opens it in the Event Editor. */
export function placeEvent(map: GameMap, cell: Cell): void {
  const tilesets = store().openedProject?.bundle.tilesets;
  const event = createDefaultEvent(
    map,
    cell,
    tilesets?.find(({ id }) => id === map.tilesetId),
  );
  mutateCanvasMap("Place map event", (current) => addMapEvent(current, event));
  useJustPlaced.setState({ eventId: event.id });
  openEvent(map.id, event.id);
}

/** Selects the layer's tile on the cell for painting. */
export function pickTile(map: GameMap, layerId: string, { x, y }: Cell): void {
  const layer = map.layers.find((candidate) => candidate.id === layerId);
  const tileId = layer?.data[mapIndex(map, x, y)] ?? EMPTY_TILE;
  const tileset = tilesetOf(map);
  if (tileId < 0 || !tileset) return;
  store().setSelectedTile(tileId);
  listTile(tileset, tileId);
}
