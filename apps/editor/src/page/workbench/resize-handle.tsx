import type { KeyboardEvent, PointerEvent } from "react";
import { isPrimaryPress } from "../form/command-key";
import { type PanelName, useWorkbench } from "./workbench-store";

interface ResizeHandleProps {
  /** "x" resizes columns, "y" resizes rows. */
  direction: "x" | "y";
  label: string;
  panel: PanelName;
  /** Whether the panel comes after the handle. Such a panel grows when the handle moves left or up. */
  isBehind?: boolean;
}

const KEY_STEP_PIXELS = 10;
const KEY_STEPS: Record<string, { direction: "x" | "y"; increment: number }> = {
  ArrowLeft: { direction: "x", increment: -KEY_STEP_PIXELS },
  ArrowRight: { direction: "x", increment: KEY_STEP_PIXELS },
  ArrowUp: { direction: "y", increment: -KEY_STEP_PIXELS },
  ArrowDown: { direction: "y", increment: KEY_STEP_PIXELS },
};

export function ResizeHandle({ direction, label, panel, isBehind = false }: ResizeHandleProps) {
  const size = useWorkbench(({ panelSizes }) => panelSizes[panel]);
  const moveBy = (pixels: number) =>
    useWorkbench.getState().resizePanel(panel, size + (isBehind ? -pixels : pixels));

  function startDrag(press: PointerEvent) {
    if (!isPrimaryPress(press)) return;
    press.preventDefault();
    // Keeps the resize cursor and the handle's color during the whole drag.
    press.currentTarget.setPointerCapture(press.pointerId);
    const along = (event: { clientX: number; clientY: number }) =>
      direction === "x" ? event.clientX : event.clientY;
    // Counts from the press, so that the handle stays under a pointer that comes back from beyond the panel's limits.
    const move = (event: globalThis.PointerEvent) => {
      if (event.pointerId === press.pointerId) moveBy(along(event) - along(press));
    };
    window.addEventListener("pointermove", move);
    const end = (event: globalThis.PointerEvent) => {
      // Not at the end of a touch by the palm of the hand that drags with a pen.
      if (event.pointerId !== press.pointerId) return;
      window.removeEventListener("pointermove", move);
      window.removeEventListener("lostpointercapture", end);
    };
    window.addEventListener("lostpointercapture", end);
  }

  function resizeByKey(event: KeyboardEvent) {
    const step = KEY_STEPS[event.key];
    if (step?.direction !== direction) return;
    event.preventDefault();
    moveBy(step.increment);
  }

  return (
    // biome-ignore lint/a11y/useSemanticElements: an hr can't be dragged
    <div
      role="separator"
      aria-orientation={direction === "x" ? "vertical" : "horizontal"}
      aria-label={label}
      aria-valuenow={size}
      tabIndex={0}
      className={`resize-handle resize-handle-${direction}`}
      onPointerDown={startDrag}
      onKeyDown={resizeByKey}
    />
  );
}
