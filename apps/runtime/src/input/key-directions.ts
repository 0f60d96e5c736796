import type { PadDirection } from "./gamepad-input";

/** Physical key → its direction in lists. The movement keys work too. */
export const KEY_DIRECTIONS: Readonly<Record<string, PadDirection>> = {
  ArrowUp: "up",
  ArrowDown: "down",
  ArrowLeft: "left",
  ArrowRight: "right",
  Numpad8: "up",
  Numpad2: "down",
  Numpad4: "left",
  Numpad6: "right",
  KeyW: "up",
  KeyS: "down",
  KeyA: "left",
  KeyD: "right",
};
