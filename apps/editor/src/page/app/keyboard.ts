import { holdsCommand } from "../form/command-key";
import { applyDialogs } from "../form/dialog-work";
import { isTextField } from "../form/is-text-field";
import { shortcutLetter } from "../form/shortcut-letter";
import { isDialogOpen } from "../form/top-dialog";
import { hasOwnUndo } from "../form/undo-in-fields";
import { ACTIONS, type Action } from "./actions";

const EVERY_ACTION: readonly Action[] = Object.values(ACTIONS);
/** They go on while their keys are held. */
const TAKE_BACK: readonly Action[] = [ACTIONS.undo, ACTIONS.redo];

/** Runs the action whose keys are pressed, if it is one of these. */
export function runShortcut(event: KeyboardEvent, actions = EVERY_ACTION): void {
  if (marksWindow(event)) event.preventDefault();
  const action = actions.find(
    (candidate) => candidate.isPressed?.(event) && (!candidate.edits || reachesProject(candidate, event)),
  );
  if (!action) return;
  if (!action.keepsDefault) event.preventDefault();
  // Each save would drop another one of the few backups.
  if (event.repeat && !TAKE_BACK.includes(action)) return;
  if (action.takesProject && !applyDialogs()) return;
  (action.press ?? action.run)();
}

/** Ctrl+A outside a text: the browser would mark every field and number in the window. */
function marksWindow(event: KeyboardEvent): boolean {
  const { target } = event;
  const isInText = isTextField(target) && !(target instanceof HTMLSelectElement);
  return holdsCommand(event) && shortcutLetter(event) === "A" && !isInText;
}

/** Whether keys that edit the project do so here. */
function reachesProject(action: Action, { target }: KeyboardEvent): boolean {
  const isFieldsOwn = isTextField(target) && (hasOwnUndo(target) || !TAKE_BACK.includes(action));
  return !isFieldsOwn && !isDialogOpen();
}
