import { isTextField } from "../form/is-text-field";
import { isDialogOpen } from "../form/modal";
import { hasOwnUndo } from "../form/undo-in-fields";
import { ACTIONS, type Action } from "./actions";

const EVERY_ACTION: readonly Action[] = Object.values(ACTIONS);

/** Runs the action whose keys are pressed, if it is one of these. */
export function runShortcut(event: KeyboardEvent, actions = EVERY_ACTION): void {
  const { target, ctrlKey } = event;
  const isFieldsOwn = isTextField(target) && (!ctrlKey || hasOwnUndo(target));
  const editsHere = !isFieldsOwn && !isDialogOpen();
  const action = actions.find(({ isPressed, edits }) => isPressed?.(event) && (!edits || editsHere));
  if (!action) return;
  if (!action.keepsDefault) event.preventDefault();
  (action.press ?? action.run)();
}
