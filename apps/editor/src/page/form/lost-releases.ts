import { listen } from "./stray-clicks";

/**
 * A question of the browser's own that comes up while a button is held keeps its release to itself. What was pressed
 * would go on without a button: a brush would paint wherever the pointer passes. It is told that the pointer was taken
 * away, as after every release.
 */
export function endLostPresses(): void {
  let pressed: EventTarget | null = null;

  listen("pointerdown", ({ target }) => {
    pressed = target;
  });
  listen("pointerup", () => {
    pressed = null;
  });
  listen("pointermove", (event) => {
    if (event.buttons !== 0) return;
    pressed?.dispatchEvent(new PointerEvent("lostpointercapture", event));
    pressed = null;
  });
}
