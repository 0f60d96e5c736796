import type { GuiLayout, GuiWidget } from "@halvane/shared/model/gui";
import { expect, it } from "vitest";
import { draggedPosition } from "./widget-drag";

const layout = { width: 640, height: 360 } as GuiLayout;
const widget = { x: 20, y: 30, width: 100, height: 40 } as GuiWidget;

it.each([
  [{ x: 100, y: 10 }, 0.5, { x: 220, y: 50 }],
  [{ x: 900, y: 900 }, 1, { x: 540, y: 320 }],
  [{ x: -50, y: 0.4 }, 1, { x: 0, y: 30 }],
])("moves a widget by %o at zoom %d to %o", (travel, zoom, place) => {
  expect(draggedPosition(layout, widget, travel, zoom)).toEqual(place);
});

it("keeps a widget larger than the layout at the top left corner", () => {
  expect(draggedPosition(layout, { ...widget, width: 700 }, { x: -9, y: 0 }, 1).x).toBe(0);
});
