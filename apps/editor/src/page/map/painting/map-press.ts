import { type Cell, isSameCell } from "@halvane/shared/maps/cells";
import { type CellRect, linePoints, regionFromCorners, withCorners } from "@halvane/shared/maps/map-points";
import type { MapEvent } from "@halvane/shared/model/map-events";
import type { MapStamp } from "@halvane/shared/model/map-stamps";
import type { GameMap } from "@halvane/shared/model/maps";
import { useEditorStore } from "../../store/editor-store";
import { openEvent } from "../../store/open-event";
import { useMapEditor } from "../map-editor-state";
import { compatibleStamps, placeStamp } from "../stamps/place-stamp";
import { drawLine, drawRectangle, fill } from "./area-tools";
import { rememberBeforePress } from "./before-press";
import { BrushStroke } from "./brush-stroke";
import { type DraggedEvent, dragEvent } from "./dragged-event";
import { activeMap } from "./edit-active-map";
import { inspect, pickTile, placeEvent } from "./pointed-records";
import { cannotPaintOn, dragsEvents, isBrush, spansArea, type ToolId } from "./tools";

const store = useEditorStore.getState;
const settings = useMapEditor.getState;

/** What a tool does on the map from pointer down to pointer up. */
export class MapPress {
  /** The tool at the start of the press. A tool that is chosen during the press applies to the next one. */
  readonly #tool = settings().tool;
  readonly #restore = rememberBeforePress();
  readonly #stroke = new BrushStroke();
  readonly #start: Cell;
  #lastCell: Cell;
  /** The first corner of a rectangle, line or selection. */
  readonly spanStart: Cell | undefined;
  readonly #draggedEvent: DraggedEvent | undefined;
  #leftCell = false;
  #isDrag = false;

  constructor(
    cell: Cell,
    private readonly event: MapEvent | undefined,
    /** Called with the painted map before the store has it. */
    private readonly onPaint: (map: GameMap, area: CellRect) => void,
  ) {
    this.#start = cell;
    this.#lastCell = cell;
    if (spansArea(this.#tool)) this.spanStart = cell;
    else if (isBrush(this.#tool)) this.#brush(cell);
    else applyTool(this.#tool, cell);
    if (event && dragsEvents(this.#tool)) this.#draggedEvent = dragEvent(event, cell);
  }

  /**
   * Returns the cell that the press applies to. While an event is dragged, this isn't the cell under the pointer but
   * the event's new cell.
   */
  placeFor(cell: Cell): Cell {
    return this.#draggedEvent?.placeFor(cell) ?? cell;
  }

  /**
   * Brushes paint at the slightest movement. An event moves only in a real drag, so a shaky hand leaves it in place.
   */
  move(cell: Cell, isDrag: boolean): void {
    const last = this.#lastCell;
    this.#isDrag ||= isDrag;
    if (isDrag && !isSameCell(cell, this.#start)) this.#leftCell = true;
    if (isDrag) this.#draggedEvent?.moveTo(cell);
    if (!isBrush(this.#tool) || isSameCell(last, cell)) return;
    const line = linePoints(last.x, last.y, cell.x, cell.y);
    // Terrain only joins cells that share an edge. Without corners, a diagonal stream would be a row of puddles.
    const cells = this.#tool === "terrain" ? withCorners(line) : line;
    for (const point of cells.slice(1)) this.#brush(point);
    this.#lastCell = cell;
  }

  commit(): void {
    this.#stroke.commit();
  }

  /** Cancels the press and undoes what it did. */
  cancel(): void {
    this.commit();
    this.#restore();
    // The view still shows the stroke, because React doesn't render the same map again.
    const map = activeMap();
    if (map) this.onPaint(map, { x: 0, y: 0, width: map.width, height: map.height });
  }

  /** Ends the press. Without a cell, a rectangle, line or selection is canceled. */
  release(cell: Cell | undefined): void {
    this.commit();
    // A press on a character selects the character, not the ground below.
    const isChosen = this.#tool === "marquee" && this.event && !this.#isDrag;
    if (isChosen) useMapEditor.setState({ selection: null });
    else if (this.spanStart && cell) finishSpan(this.#tool, this.spanStart, cell);
    // The inspector opens on release, because it may move the map under the pointer. During a drag, this would also
    // move the event.
    if (isChosen || this.#tool === "select") inspect(this.event?.id, this.#start);
    if (this.#tool === "event" && cell) this.#finishEvent();
  }

  /** Opens the pressed event, or places a new one on an empty cell. After a drag, a moved event is only selected. */
  #finishEvent(): void {
    const map = activeMap();
    const id = this.#draggedEvent?.id;
    if (!map) return;
    if (id && this.#leftCell) store().setInspectorSelection({ type: "event", mapId: map.id, id });
    else if (id) openEvent(map.id, id);
    else if (!this.#leftCell) placeEvent(map, this.#start);
  }

  #brush(cell: Cell): void {
    const { activeLayerId, selectedTileId } = store();
    if (!activeLayerId || isProtected(this.#tool, activeLayerId)) return;
    const { brushSize, selectedRegionId, showTerrainPieces } = settings();
    const area = this.#stroke.paint(cell, {
      tool: this.#tool,
      brushSize,
      layerId: activeLayerId,
      tileId: selectedTileId,
      regionId: selectedRegionId,
      choosesPieces: showTerrainPieces,
    });
    if (area && this.#stroke.map) this.onPaint(this.#stroke.map, area);
  }
}

function chosenStamp(): MapStamp | undefined {
  const { openedProject } = store();
  const map = activeMap();
  const stamps = openedProject && map ? compatibleStamps(openedProject.bundle, map.tilesetId) : [];
  return stamps.find(({ id }) => id === settings().selectedStampId);
}

/** Whether stamps on these two cells would overlap, which would duplicate their events. */
export function stampsOverlap(a: Cell, b: Cell): boolean {
  const stamp = chosenStamp();
  return stamp !== undefined && Math.abs(a.x - b.x) < stamp.width && Math.abs(a.y - b.y) < stamp.height;
}

function applyTool(tool: ToolId, cell: Cell): void {
  const map = activeMap();
  const { openedProject, activeLayerId: layerId, selectedTileId: tileId } = store();
  if (!map || !openedProject || !layerId) return;
  switch (tool) {
    case "eyedropper":
      pickTile(map, layerId, cell);
      useMapEditor.setState({ tool: "pencil" });
      break;
    case "stamp": {
      const stamp = chosenStamp();
      if (stamp) useMapEditor.setState({ stampReport: placeStamp(stamp, cell) });
      break;
    }
    case "fill":
      if (!isProtected(tool, layerId)) fill(cell, settings().fillTolerance, { layerId, tileId });
  }
}

function finishSpan(tool: ToolId, start: Cell, end: Cell): void {
  const { rectangleFilled } = settings();
  const map = activeMap();
  if (!map) return;
  if (tool === "marquee") {
    const area = regionFromCorners(start.x, start.y, end.x, end.y);
    useMapEditor.setState({ selection: { ...area, mapId: map.id }, emptied: null });
    // The Delete key now applies to the area, not to an event that was selected before.
    store().setInspectorSelection({ type: "map", id: map.id });
    return;
  }
  const { activeLayerId: layerId, selectedTileId: tileId } = store();
  if (!layerId || isProtected(tool, layerId)) return;
  if (tool === "line") drawLine(start, end, { layerId, tileId });
  if (tool === "rectangle") drawRectangle(start, end, rectangleFilled, { layerId, tileId });
}

function isProtected(tool: ToolId, layerId: string): boolean {
  const layer = activeMap()?.layers.find(({ id }) => id === layerId);
  return layer !== undefined && cannotPaintOn(tool, layer);
}
