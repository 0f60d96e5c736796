import type { KeyboardEvent } from "react";
import { isTextField } from "./is-text-field";

/** Whether Enter was pressed in a text or number field with one line, and not to confirm a Japanese or Chinese word. */
export const isEnterInField = ({ key, target, nativeEvent }: KeyboardEvent): boolean =>
  key === "Enter" && !nativeEvent.isComposing && target instanceof HTMLInputElement && isTextField(target);

/** Removes the focus from a text or number field on Enter, so that the next letter selects a tool. */
export function leaveOnEnter(event: KeyboardEvent): void {
  if (isEnterInField(event)) (event.target as HTMLInputElement).blur();
}

/** Removes the focus from an empty search field on Escape. If the field has text, Escape clears it. */
export function leaveEmptySearch({ key, currentTarget: field }: KeyboardEvent<HTMLInputElement>): void {
  if (key === "Escape" && field.value === "") field.blur();
}
