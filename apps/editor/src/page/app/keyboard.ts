import { holdsCommand, platformKeys } from "../form/command-key";
import { applyDialogs } from "../form/dialog-work";
import { isTextField } from "../form/is-text-field";
import { shortcutLetter } from "../form/shortcut-letter";
import { isDialogOpen } from "../form/top-dialog";
import { hasOwnUndo } from "../form/undo-in-fields";
import { reportOnce } from "../output/report-once";
import { ACTIONS, type Action } from "./actions";

const EVERY_ACTION: readonly Action[] = Object.values(ACTIONS);
/** The actions that repeat while their keys are held. */
const REPEATABLE: readonly Action[] = [ACTIONS.undo, ACTIONS.redo];

/** Runs the action whose shortcut is pressed, if there is one. */
export function runShortcut(event: KeyboardEvent, actions = EVERY_ACTION): void {
  if (selectsAllOutsideText(event)) event.preventDefault();
  // Many other engines play on F5.
  if (event.key === "F5" && !isDialogOpen())
    reportOnce(`To play, press ${platformKeys(ACTIONS.playtest.shortcut)}.`);
  const action = actions.find(
    (candidate) => candidate.isPressed?.(event) && (!candidate.edits || reachesProject(candidate, event)),
  );
  if (!action) return;
  if (!action.keepsDefault) event.preventDefault();
  // A held Ctrl+S would save again and again, and each save would replace one of the few backups.
  if (event.repeat && !REPEATABLE.includes(action)) return;
  if (action.takesProject && !applyDialogs()) return;
  (action.press ?? action.run)();
}

/** Whether this is Ctrl+A outside a text field. The browser would then select all text in the window. */
function selectsAllOutsideText(event: KeyboardEvent): boolean {
  const { target } = event;
  const isInText = isTextField(target) && !(target instanceof HTMLSelectElement);
  return holdsCommand(event) && shortcutLetter(event) === "A" && !isInText;
}

/** Whether a shortcut that edits the project applies here, instead of to a text field or a dialog. */
function reachesProject(action: Action, { target }: KeyboardEvent): boolean {
  const isFieldsOwn = isTextField(target) && (hasOwnUndo(target) || !REPEATABLE.includes(action));
  return !isFieldsOwn && !isDialogOpen();
}
