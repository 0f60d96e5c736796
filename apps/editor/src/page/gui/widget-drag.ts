import type { GuiLayout, GuiWidget } from "@halvane/shared/model/gui";
import type { Point } from "@halvane/shared/model/identifiers";

/** The position of a dragged widget: in whole units, and inside the layout as far as it fits. */
export function draggedPosition(layout: GuiLayout, widget: GuiWidget, travel: Point, zoom: number): Point {
  const along = (start: number, distance: number, room: number) =>
    Math.round(Math.max(0, Math.min(room, start + distance / zoom)));
  return {
    x: along(widget.x, travel.x, layout.width - widget.width),
    y: along(widget.y, travel.y, layout.height - widget.height),
  };
}
