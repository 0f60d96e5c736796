import type { TileLayer } from "@halvane/shared/model/maps";

interface Tool {
  id: string;
  label: string;
  key: string;
  /** What the tool does, as the end of a sentence that starts with its name. */
  purpose: string;
}

export const TOOLS = [
  { id: "pencil", label: "Pencil", key: "B", purpose: "paints the chosen tile" },
  { id: "eraser", label: "Eraser", key: "E", purpose: "empties cells of the active layer" },
  { id: "rectangle", label: "Rectangle", key: "R", purpose: "fills or frames an area" },
  { id: "line", label: "Line", key: "L", purpose: "draws straight lines" },
  { id: "marquee", label: "Select", key: "A", purpose: "selects an area to copy, cut or paste" },
  { id: "fill", label: "Fill", key: "F", purpose: "fills connected matching cells" },
  { id: "terrain", label: "Terrain", key: "T", purpose: "paints ground and joins its edges" },
  { id: "stamp", label: "Stamp", key: "M", purpose: "places whole houses, trees and rooms" },
  { id: "collision", label: "Collision", key: "C", purpose: "marks cells that block movement" },
  { id: "region", label: "Region", key: "G", purpose: "numbers cells for encounters and roofs" },
  { id: "event", label: "Event", key: "V", purpose: "places, opens and moves events" },
  { id: "eyedropper", label: "Pick", key: "I", purpose: "picks the tile under the pointer" },
  { id: "select", label: "Inspect", key: "S", purpose: "shows a cell or an event, and moves events" },
] as const satisfies readonly Tool[];

export type ToolId = (typeof TOOLS)[number]["id"];

const isOneOf =
  (...tools: ToolId[]) =>
  (tool: ToolId): boolean =>
    tools.includes(tool);

/** Tools that paint every cell under the dragged pointer. */
export const isBrush = isOneOf("pencil", "eraser", "terrain", "collision", "region");
/** Tools that paint with the selected tile. */
export const paintsTile = isOneOf("pencil", "rectangle", "line", "fill", "terrain");
const paintsLayer = (tool: ToolId): boolean => paintsTile(tool) || tool === "eraser";
/** Whether the tool must not paint because the layer is locked or hidden. */
export const cannotPaintOn = (tool: ToolId, { locked, visible }: TileLayer): boolean =>
  paintsLayer(tool) && (locked || !visible);
/** Tools that apply to the area between pointer down and pointer up. */
export const spansArea = isOneOf("rectangle", "line", "marquee");
/** Tools that drag the event under the pointer. */
export const dragsEvents = isOneOf("event", "select");
