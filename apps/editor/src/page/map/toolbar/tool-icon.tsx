import { LineDrawing } from "../../form/icon";
import type { ToolId } from "../painting/tools";

/** SVG paths in a 24 × 24 box. */
const DRAWINGS: Record<ToolId, string> = {
  pencil: "M4 20l1.2-4.6L16.4 4.2a1.8 1.8 0 0 1 2.6 0l.8.8a1.8 1.8 0 0 1 0 2.6L8.6 18.8ZM14.2 6.4l3.4 3.4",
  eraser:
    "M9.5 20 4 14.5a1.8 1.8 0 0 1 0-2.6L12 4a1.8 1.8 0 0 1 2.5 0l5.5 5.5a1.8 1.8 0 0 1 0 2.5l-8 8ZM8 8l8 8M9.5 20H20",
  rectangle: "M4 6h16v12H4Z",
  line: "M5 19 19 5M3.5 19a1.5 1.5 0 1 0 3 0 1.5 1.5 0 0 0-3 0ZM17.5 5a1.5 1.5 0 1 0 3 0 1.5 1.5 0 0 0-3 0Z",
  marquee:
    "M4 8V5.5A1.5 1.5 0 0 1 5.5 4H8M16 4h2.5A1.5 1.5 0 0 1 20 5.5V8M20 16v2.5a1.5 1.5 0 0 1-1.5 1.5H16M8 20H5.5A1.5 1.5 0 0 1 4 18.5V16M11 4h2M11 20h2M4 11v2M20 11v2",
  fill: "M9 3.5 18 12.5l-6.5 6.5a1.7 1.7 0 0 1-2.4 0L3.5 13.4a1.7 1.7 0 0 1 0-2.4L10 4.5M3.5 12.5H18M20.5 15.5c1 1.6 1.5 2.5 1.5 3.2a1.5 1.5 0 0 1-3 0c0-.7.5-1.6 1.5-3.2Z",
  terrain: "M3 18 9 7l4 7 2.5-4L21 18ZM3 21h18",
  stamp:
    "M12 3a3 3 0 0 1 2.5 4.7c-.8 1.2-1 2.3-1 4.3h3A2.5 2.5 0 0 1 19 14.5V17H5v-2.5A2.5 2.5 0 0 1 7.5 12h3c0-2-.2-3.1-1-4.3A3 3 0 0 1 12 3ZM5 20.5h14",
  collision:
    "M5 4h14a1 1 0 0 1 1 1v14a1 1 0 0 1-1 1H5a1 1 0 0 1-1-1V5a1 1 0 0 1 1-1ZM8.5 8.5l7 7M15.5 8.5l-7 7",
  region: "M4 5h7v6h9v8H9v-5H4ZM11 5h9v6M4 14v5h5",
  event: "M12 21s6.5-6.2 6.5-11a6.5 6.5 0 0 0-13 0c0 4.8 6.5 11 6.5 11ZM12 7.5v3M12 13h.01",
  eyedropper:
    "M14.5 9.5 6 18l-2.5 2.5M12 7l5 5M13.5 8.5l3.3-3.8a2 2 0 0 1 2.9 0 2 2 0 0 1 0 2.9L16 11M14.5 9.5 6.5 17.5",
  select: "M5 3.5 18.5 11l-6 1.5L9.5 18.5ZM13 13l5.5 6",
};

export function ToolIcon({ tool }: { tool: ToolId }) {
  return <LineDrawing path={DRAWINGS[tool]} />;
}
