interface Tool {
  id: string;
  label: string;
  key: string;
  /** What the author uses it for, as the end of a sentence about it. */
  purpose: string;
  /** Paints along the way while the pointer is dragged. */
  brush?: boolean;
  /** Changes tiles of the active layer, unless it is locked. */
  layer?: boolean;
  /** Paints the selected tile. */
  tile?: boolean;
  /** Takes the area between where the pointer is pressed and where it is released. */
  span?: boolean;
  /** Takes hold of the event that is pressed. */
  events?: boolean;
}

export const TOOLS = [
  {
    id: "pencil",
    label: "Pencil",
    key: "B",
    purpose: "paints the chosen tile",
    brush: true,
    layer: true,
    tile: true,
  },
  {
    id: "eraser",
    label: "Eraser",
    key: "E",
    purpose: "empties cells of the active layer",
    brush: true,
    layer: true,
  },
  {
    id: "rectangle",
    label: "Rectangle",
    key: "R",
    purpose: "fills or frames an area",
    span: true,
    layer: true,
    tile: true,
  },
  {
    id: "line",
    label: "Line",
    key: "L",
    purpose: "draws straight lines",
    span: true,
    layer: true,
    tile: true,
  },
  { id: "marquee", label: "Select", key: "A", purpose: "selects an area to copy, cut or paste", span: true },
  {
    id: "fill",
    label: "Fill",
    key: "F",
    purpose: "fills what joins the clicked cell",
    layer: true,
    tile: true,
  },
  {
    id: "terrain",
    label: "Terrain",
    key: "T",
    purpose: "paints ground that joins its edges",
    brush: true,
    layer: true,
    tile: true,
  },
  { id: "stamp", label: "Stamp", key: "M", purpose: "places whole houses, trees and rooms" },
  {
    id: "collision",
    label: "Collision",
    key: "C",
    purpose: "marks cells that nobody can walk through",
    brush: true,
  },
  { id: "region", label: "Region", key: "G", purpose: "numbers cells for encounters and roofs", brush: true },
  { id: "event", label: "Event", key: "V", purpose: "places, opens and moves events", events: true },
  { id: "eyedropper", label: "Pick", key: "I", purpose: "takes the tile under the pointer" },
  {
    id: "select",
    label: "Inspect",
    key: "S",
    purpose: "shows a cell or an event, and moves events",
    events: true,
  },
] as const satisfies readonly Tool[];

export type ToolId = (typeof TOOLS)[number]["id"];

const toolOf = (id: ToolId): Tool => TOOLS.find((tool) => tool.id === id)!;

export const isBrush = (id: ToolId): boolean => toolOf(id).brush ?? false;
export const paintsLayer = (id: ToolId): boolean => toolOf(id).layer ?? false;
export const paintsTile = (id: ToolId): boolean => toolOf(id).tile ?? false;
export const spansArea = (id: ToolId): boolean => toolOf(id).span ?? false;
export const holdsEvents = (id: ToolId): boolean => toolOf(id).events ?? false;
