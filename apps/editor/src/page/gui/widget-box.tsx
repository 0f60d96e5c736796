import { cssUrl } from "@halvane/shared/assets/css-url";
import { ASSET_BINDING, type GuiLayout, type GuiWidget } from "@halvane/shared/model/gui";
import { memo, type PointerEvent, useRef } from "react";
import { useAssetUrl } from "../images/use-asset-url";
import { useEditorStore } from "../store/editor-store";
import { editWidget, selectWidget } from "./layout-edits";
import { draggedPosition } from "./widget-drag";

interface WidgetBoxProps {
  layout: GuiLayout;
  widget: GuiWidget;
  zoom: number;
  selected: boolean;
}

const THEME_PICTURES = {
  panel: "panelAssetId",
  button: "buttonAssetId",
  "hp-bar": "hpBarAssetId",
  "mp-bar": "mpBarAssetId",
} as const;

export const WidgetBox = memo(function WidgetBox({ layout, widget, zoom, selected }: WidgetBoxProps) {
  const picture = useWidgetPicture(widget);
  const drag = useWidgetDrag(layout, widget, zoom);
  const isBar = widget.type === "hp-bar" || widget.type === "mp-bar";
  return (
    <button
      type="button"
      className={`gui-widget gui-widget-${widget.type} ${selected ? "selected" : ""}`}
      aria-label={widget.name}
      aria-pressed={selected}
      style={{
        left: widget.x,
        top: widget.y,
        width: widget.width,
        height: widget.height,
        color: widget.color,
        backgroundImage: picture && cssUrl(picture),
      }}
      onClick={() => selectWidget(widget.id)}
      {...drag}
    >
      {isBar ? <span className="gui-bar-fill" /> : widget.text || widget.name}
    </button>
  );
});

/** The bound picture, or the one that the theme has for the widget's kind. */
function useWidgetPicture({ type, binding }: GuiWidget): string | undefined {
  const theme = useEditorStore(({ openedProject }) => openedProject?.bundle.visualTheme);
  const bound = useAssetUrl(
    binding.startsWith(ASSET_BINDING) ? binding.slice(ASSET_BINDING.length) : undefined,
  );
  const themed = useAssetUrl(
    type in THEME_PICTURES ? theme?.[THEME_PICTURES[type as keyof typeof THEME_PICTURES]] : undefined,
  );
  return bound ?? themed;
}

/** A press selects the widget; moving on drags it, as one undo step. */
function useWidgetDrag(layout: GuiLayout, widget: GuiWidget, zoom: number) {
  const move = useRef<((event: PointerEvent) => void) | null>(null);
  return {
    onPointerDown(event: PointerEvent<HTMLElement>) {
      event.preventDefault();
      // Which also keeps the focus where it was: in a field, undo would take back letters and not the drag.
      event.currentTarget.focus({ preventScroll: true });
      event.stopPropagation();
      event.currentTarget.setPointerCapture(event.pointerId);
      selectWidget(widget.id);
      const { clientX, clientY } = event;
      const groupKey = `gui-drag-${widget.id}-${Date.now()}`;
      let isDragged = false;
      move.current = (next) => {
        // The browser also reports a pointer under which the page has changed.
        isDragged ||= next.clientX !== clientX || next.clientY !== clientY;
        if (!isDragged) return;
        const travel = { x: next.clientX - clientX, y: next.clientY - clientY };
        const place = draggedPosition(layout, widget, travel, zoom);
        editWidget(layout.id, widget.id, "Move GUI widget", place, groupKey);
      };
    },
    onPointerMove: (event: PointerEvent) => move.current?.(event),
    onLostPointerCapture() {
      move.current = null;
    },
  };
}
