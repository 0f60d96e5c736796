import type { KeyboardEvent } from "react";
import { isTextField } from "./is-text-field";

/** Whether Enter was pressed in a text or number field with one line. */
export const isEnterInField = ({ key, target }: Pick<KeyboardEvent, "key" | "target">): boolean =>
  key === "Enter" && target instanceof HTMLInputElement && isTextField(target);

/** Removes the focus from a text or number field on Enter, so that the next letter selects a tool. */
export function leaveOnEnter(event: KeyboardEvent): void {
  if (isEnterInField(event)) (event.target as HTMLInputElement).blur();
}
