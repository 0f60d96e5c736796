import { listen } from "./stray-clicks";

/**
 * Ends a press whose `pointerup` was lost because a browser dialog opened while the button was held. Otherwise a
 * brush would keep painting as the pointer moves. The pressed element gets `lostpointercapture`, as after every
 * release.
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
