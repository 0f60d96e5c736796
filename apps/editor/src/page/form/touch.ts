import "./touch.css";

/**
 * Sets `data-touch` on the page while the author uses a finger. Buttons that appear on hover would then be pressed
 * before they are visible, so elements with the class "row-buttons" only appear in the selected row.
 */
export function followTouch(): void {
  const follow = ({ pointerType }: PointerEvent) =>
    document.documentElement.toggleAttribute("data-touch", pointerType === "touch");
  for (const type of ["pointerdown", "pointermove"] as const) window.addEventListener(type, follow, true);
}
