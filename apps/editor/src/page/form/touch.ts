import "./touch.css";

/**
 * What comes up under the pointer isn't seen by a finger before it has pressed it. While the author uses one, buttons
 * with the class "row-buttons" stand in the chosen row alone, and nobody presses those of another.
 */
export function followTouch(): void {
  const follow = ({ pointerType }: PointerEvent) =>
    document.documentElement.toggleAttribute("data-touch", pointerType === "touch");
  for (const type of ["pointerdown", "pointermove"] as const) window.addEventListener(type, follow, true);
}
