import { isTextField } from "../form/is-text-field";
import { isDialogOpen } from "../form/modal";
import { ACTIONS, type Action } from "./actions";

const EVERY_ACTION: readonly Action[] = Object.values(ACTIONS);

/** Runs the action whose keys are pressed, if it is one of these. */
export function runShortcut(event: KeyboardEvent, actions = EVERY_ACTION): void {
  const editsHere = !isTextField(event.target) && !isDialogOpen();
  const action = actions.find(({ isPressed, edits }) => isPressed?.(event) && (!edits || editsHere));
  if (!action) return;
  if (!action.keepsDefault) event.preventDefault();
  (action.press ?? action.run)();
}
