interface Tool {
  id: string;
  label: string;
  key: string;
  /** Paints along the way while the pointer is dragged. */
  brush?: boolean;
  /** Changes tiles of the active layer, unless it is locked. */
  layer?: boolean;
  /** Takes the area between where the pointer is pressed and where it is released. */
  span?: boolean;
}

export const TOOLS = [
  { id: "pencil", label: "Pencil", key: "B", brush: true, layer: true },
  { id: "eraser", label: "Eraser", key: "E", brush: true, layer: true },
  { id: "rectangle", label: "Rectangle", key: "R", span: true, layer: true },
  { id: "line", label: "Line", key: "L", span: true, layer: true },
  { id: "marquee", label: "Select", key: "A", span: true },
  { id: "fill", label: "Fill", key: "F", layer: true },
  { id: "terrain", label: "Terrain", key: "T", brush: true, layer: true },
  { id: "stamp", label: "Stamp", key: "M" },
  { id: "collision", label: "Collision", key: "C", brush: true },
  { id: "region", label: "Region", key: "G", brush: true },
  { id: "event", label: "Event", key: "V" },
  { id: "eyedropper", label: "Pick", key: "I" },
  { id: "select", label: "Inspect", key: "S" },
] as const satisfies readonly Tool[];

export type ToolId = (typeof TOOLS)[number]["id"];

const toolOf = (id: ToolId): Tool => TOOLS.find((tool) => tool.id === id)!;

export const isBrush = (id: ToolId): boolean => toolOf(id).brush ?? false;
export const paintsLayer = (id: ToolId): boolean => toolOf(id).layer ?? false;
export const spansArea = (id: ToolId): boolean => toolOf(id).span ?? false;
