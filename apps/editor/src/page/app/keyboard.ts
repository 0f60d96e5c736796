import { isTextField } from "../form/is-text-field";
import { isDialogOpen } from "../form/modal";
import { useFrame } from "../frame/frame-store";
import { ACTIONS, type Action, deleteSelected } from "./actions";

interface Binding {
  matches: (event: KeyboardEvent) => boolean;
  action: Pick<Action, "run">;
  /** Edits the project: left to a text field that has the focus, and nothing behind a dialog. */
  edits?: boolean;
  keepsDefault?: boolean;
}

const withControl = (event: KeyboardEvent, key: string) => event.ctrlKey && event.key.toLowerCase() === key;

/** Behind a dialog nobody would see what takes the keys. */
function togglePalette() {
  const { showCommands, setShowCommands } = useFrame.getState();
  if (showCommands || !isDialogOpen()) setShowCommands(!showCommands);
}

/** The first that matches acts. */
const BINDINGS: Binding[] = [
  {
    matches: (event) => (event.ctrlKey || event.metaKey) && event.key.toLowerCase() === "k",
    action: { run: togglePalette },
  },
  { matches: (event) => withControl(event, "s"), action: ACTIONS.save },
  {
    matches: (event) => withControl(event, "z") && !event.shiftKey,
    action: ACTIONS.undo,
    edits: true,
  },
  {
    matches: (event) => withControl(event, "y") || (withControl(event, "z") && event.shiftKey),
    action: ACTIONS.redo,
    edits: true,
  },
  { matches: (event) => event.key === "F6", action: ACTIONS.playtest },
  {
    matches: (event) => event.key === "Delete",
    action: { run: deleteSelected },
    edits: true,
    keepsDefault: true,
  },
];

export function runShortcut(event: KeyboardEvent): void {
  const editsHere = !isTextField(event.target) && !isDialogOpen();
  const binding = BINDINGS.find(({ matches, edits }) => matches(event) && (!edits || editsHere));
  if (!binding) return;
  if (!binding.keepsDefault) event.preventDefault();
  binding.action.run();
}
