import { holdsCommand } from "../form/command-key";
import { isTextField } from "../form/is-text-field";
import { shortcutLetter } from "../form/shortcut-letter";
import { isDialogOpen } from "../form/top-dialog";
import { copyOnShow, cutOnShow, pasteClip } from "./clipboard";
import { useMapEditor } from "./map-editor-state";
import { TOOLS } from "./painting/tools";
import { deselect } from "./selection";

const CLIPBOARD_KEYS: Record<string, () => void> = { C: copyOnShow, X: cutOnShow, V: pasteClip };

/** Behind a dialog, which may be a running game, the map stays as it is. */
const isForMap = (event: KeyboardEvent) =>
  !event.altKey && !event.defaultPrevented && !isTextField(event.target) && !isDialogOpen();

/** The keys that every editor has for what is chosen. */
export function runClipboardKey(event: KeyboardEvent): void {
  if (!isForMap(event) || !holdsCommand(event)) return;
  const letter = shortcutLetter(event) ?? "";
  CLIPBOARD_KEYS[letter]?.();
  // Else a Mac's own menu pastes again, into the field that was clicked meanwhile.
  if (letter === "V") event.preventDefault();
}

/** Tools by their letters. */
export function runMapKey(event: KeyboardEvent): void {
  runClipboardKey(event);
  if (!isForMap(event) || event.ctrlKey || event.metaKey) return;
  if (event.key === "Escape") deselect();
  const letter = shortcutLetter(event) ?? "";
  const tool = TOOLS.find(({ key }) => key === letter);
  if (tool) useMapEditor.setState({ tool: tool.id });
}
