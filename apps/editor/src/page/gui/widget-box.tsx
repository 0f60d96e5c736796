import { cssUrl } from "@halvane/shared/assets/css-url";
import { type GuiLayout, type GuiWidget, parseAssetBinding } from "@halvane/shared/model/gui";
import { type CSSProperties, type KeyboardEvent, memo, type PointerEvent, useRef } from "react";
import { isNear, spotOf } from "../form/stray-clicks";
import type { AssetImage } from "../images/asset-image";
import { useNamedImage } from "../images/use-asset-url";
import { useEditorStore } from "../store/editor-store";
import { editWidget, selectWidget } from "./layout-edits";
import { draggedPosition } from "./widget-drag";
import "./widget-box.css";

interface WidgetBoxProps {
  layout: GuiLayout;
  widget: GuiWidget;
  zoom: number;
  selected: boolean;
}

const THEME_PICTURES = {
  button: "buttonAssetId",
  "hp-bar": "hpBarAssetId",
  "mp-bar": "mpBarAssetId",
} as const;

/** The border of the picture that the game doesn't stretch (9-slice), in pixels of the picture. */
const EDGES = { panel: { x: 24, y: 24 }, button: { x: 24, y: 10 } } as const;

export const WidgetBox = memo(function WidgetBox({ layout, widget, zoom, selected }: WidgetBoxProps) {
  const picture = useWidgetPicture(layout, widget);
  const drag = useWidgetDrag(layout, widget, zoom);
  const isBar = widget.type === "hp-bar" || widget.type === "mp-bar";
  return (
    <button
      type="button"
      className={`gui-widget gui-widget-${widget.type} ${picture ? "gui-widget-pictured" : ""} ${selected ? "selected" : ""}`}
      aria-label={widget.name}
      aria-pressed={selected}
      style={{
        left: widget.x,
        top: widget.y,
        width: widget.width,
        height: widget.height,
        color: widget.color,
        ...(picture && pictureStyle(widget, picture)),
      }}
      onClick={() => selectWidget(widget.id)}
      {...drag}
    >
      <span className={isBar ? "gui-bar-fill" : "gui-widget-label"}>
        {!isBar && (widget.text || widget.name)}
      </span>
    </button>
  );
});

function pictureStyle({ type, width, height }: GuiWidget, { image, url }: AssetImage): CSSProperties {
  if (type !== "panel" && type !== "button") return { backgroundImage: cssUrl(url) };
  const x = Math.min(EDGES[type].x, image.naturalWidth / 3);
  const y = Math.min(EDGES[type].y, image.naturalHeight / 3);
  const scale = Math.min(1, width / (2 * x), height / (2 * y));
  return { borderImage: `${cssUrl(url)} ${y} ${x} fill / ${y * scale}px ${x * scale}px` };
}

/** The picture set in the widget's binding, or else the theme's picture for this kind of widget. */
function useWidgetPicture({ screen }: GuiLayout, { type, binding }: GuiWidget): AssetImage | undefined {
  const theme = useEditorStore(({ openedProject }) => openedProject?.bundle.visualTheme);
  // The game draws the frames of its menu panels itself.
  const isFramed = type === "panel" && screen !== "battle-hud";
  const bound = useNamedImage(isFramed ? undefined : parseAssetBinding(binding));
  const themed = useNamedImage(
    type in THEME_PICTURES ? theme?.[THEME_PICTURES[type as keyof typeof THEME_PICTURES]] : undefined,
  );
  return bound ?? themed;
}

/** Selects the widget on press and moves it on drag, as one undo step. Escape cancels the drag. */
function useWidgetDrag(layout: GuiLayout, widget: GuiWidget, zoom: number) {
  const drag = useRef<{ move(event: PointerEvent): void; cancel(): void } | null>(null);
  return {
    onPointerDown(event: PointerEvent<HTMLElement>) {
      event.preventDefault();
      // Moves the focus out of text fields. Otherwise, undo would apply to the text and not to the drag.
      event.currentTarget.focus({ preventScroll: true });
      event.stopPropagation();
      event.currentTarget.setPointerCapture(event.pointerId);
      selectWidget(widget.id);
      const before = useEditorStore.getState();
      const { clientX, clientY, pointerId } = event;
      const pressed = spotOf(event);
      const groupKey = `gui-drag-${widget.id}-${Date.now()}`;
      let isDragged = false;
      const move = (next: PointerEvent) => {
        if (next.pointerId !== pointerId) return;
        // A shaky hand selects the widget and leaves it in place.
        isDragged ||= !isNear(next, pressed);
        if (!isDragged) return;
        const travel = { x: next.clientX - clientX, y: next.clientY - clientY };
        const place = draggedPosition(layout, widget, travel, zoom);
        editWidget(layout.id, widget.id, "Move GUI widget", place, groupKey);
      };
      drag.current = { move, cancel: () => before.dropEditsSince(before) };
    },
    onPointerMove: (event: PointerEvent) => drag.current?.move(event),
    onKeyDown({ key }: KeyboardEvent) {
      if (key !== "Escape") return;
      drag.current?.cancel();
      drag.current = null;
    },
    onLostPointerCapture() {
      drag.current = null;
    },
  };
}
