import type { KeyboardEvent } from "react";
import { isTextField } from "./is-text-field";

/** Removes the focus from a text or number field on Enter, so that the next letter selects a tool. */
export function leaveOnEnter({ key, target }: KeyboardEvent): void {
  if (key === "Enter" && target instanceof HTMLInputElement && isTextField(target)) target.blur();
}
