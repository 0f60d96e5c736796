import type { Cell } from "@halvane/shared/maps/cells";
import { type CellRect, linePoints, regionFromCorners } from "@halvane/shared/maps/map-points";
import type { GameMap } from "@halvane/shared/model/maps";
import { useEditorStore } from "../../store/editor-store";
import { useMapEditor } from "../map-editor-state";
import { compatibleStamps, placeStamp } from "../stamps/place-stamp";
import { drawLine, drawRectangle, fill } from "./area-tools";
import { BrushStroke } from "./brush-stroke";
import { activeMap } from "./edit-active-map";
import { type HeldEvent, holdEventAt } from "./held-event";
import { editEventAt, inspectCell, pickTile } from "./pointed-records";
import { isBrush, spansArea, type ToolId } from "./tools";

const store = useEditorStore.getState;
const settings = useMapEditor.getState;

/** What happens on the map from the moment the pointer goes down until it goes up. */
export class MapPress {
  readonly #stroke = new BrushStroke();
  #lastCell: Cell;
  /** Where a rectangle, line or selection begins. */
  readonly spanStart: Cell | undefined;
  readonly #heldEvent: HeldEvent | undefined;

  constructor(
    cell: Cell,
    /** Called with the painted map before it is in the store. */
    private readonly onPaint: (map: GameMap, area: CellRect) => void,
  ) {
    this.#lastCell = cell;
    if (spansArea(settings().tool)) this.spanStart = cell;
    else this.#paint(cell);
    if (settings().tool === "select") this.#heldEvent = holdEventAt(cell);
  }

  move(cell: Cell): void {
    this.#heldEvent?.moveTo(cell);
    const last = this.#lastCell;
    if (!isBrush(settings().tool) || (last.x === cell.x && last.y === cell.y)) return;
    for (const point of linePoints(last.x, last.y, cell.x, cell.y).slice(1)) this.#paint(point);
    this.#lastCell = cell;
  }

  /** Puts what the brushes painted so far into the store. */
  commit(): void {
    this.#stroke.commit();
  }

  /** Ends the press. Without a cell, a rectangle, line or selection comes to nothing. */
  release(cell: Cell | undefined): void {
    this.commit();
    if (this.spanStart && cell) finishSpan(this.spanStart, cell);
  }

  #paint(cell: Cell): void {
    const { tool } = settings();
    if (isBrush(tool)) this.#brush(cell, tool);
    else applyTool(tool, cell);
  }

  #brush(cell: Cell, tool: ToolId): void {
    const { activeLayerId, selectedTileId } = store();
    if (!activeLayerId) return;
    const { brushSize, selectedRegionId } = settings();
    const area = this.#stroke.paint(cell, {
      tool,
      brushSize,
      layerId: activeLayerId,
      tileId: selectedTileId,
      regionId: selectedRegionId,
    });
    if (area && this.#stroke.map) this.onPaint(this.#stroke.map, area);
  }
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
    case "select":
      inspectCell(map, cell);
      break;
    case "event":
      editEventAt(map, cell);
      break;
    case "stamp": {
      const stamp = compatibleStamps(openedProject.bundle, map.tilesetId).find(
        (candidate) => candidate.id === settings().selectedStampId,
      );
      if (stamp) useMapEditor.setState({ stampReport: placeStamp(stamp, cell) });
      break;
    }
    case "fill":
      if (!isLocked(map, layerId)) fill(cell, settings().fillTolerance, { layerId, tileId });
  }
}

function finishSpan(start: Cell, end: Cell): void {
  const { tool, rectangleFilled } = settings();
  const map = activeMap();
  if (!map) return;
  if (tool === "marquee") {
    useMapEditor.setState({ selection: regionFromCorners(start.x, start.y, end.x, end.y) });
    // From now on the Delete key means the area, not an event that was selected before.
    store().setInspectorSelection({ type: "map", id: map.id });
    return;
  }
  const { activeLayerId: layerId, selectedTileId: tileId } = store();
  if (!layerId || isLocked(map, layerId)) return;
  if (tool === "line") drawLine(start, end, { layerId, tileId });
  if (tool === "rectangle") drawRectangle(start, end, rectangleFilled, { layerId, tileId });
}

function isLocked(map: GameMap, layerId: string): boolean {
  return map.layers.find((layer) => layer.id === layerId)?.locked ?? false;
}
