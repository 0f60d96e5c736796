import { holdsCommand } from "../form/command-key";
import { isTextField } from "../form/is-text-field";
import { shortcutLetter } from "../form/shortcut-letter";
import { isDialogOpen } from "../form/top-dialog";
import { copyOnShow, cutOnShow, pasteClip } from "./clipboard";
import { useMapEditor } from "./map-editor-state";
import { TOOLS } from "./painting/tools";
import { deselect } from "./selection";

const CLIPBOARD_KEYS: Record<string, () => void> = { C: copyOnShow, X: cutOnShow, V: pasteClip };

/** While a dialog or a playtest is open, keys don't apply to the map. */
const isForMap = (event: KeyboardEvent) =>
  !event.altKey && !event.defaultPrevented && !isTextField(event.target) && !isDialogOpen();

/**
 * Runs the shortcuts for copy, cut and paste. They apply to the selected area, the selected event or the ticked
 * commands.
 */
export function runClipboardKey(event: KeyboardEvent): void {
  if (!isForMap(event) || !holdsCommand(event)) return;
  const letter = shortcutLetter(event) ?? "";
  CLIPBOARD_KEYS[letter]?.();
  // Otherwise, a Mac's own Paste command runs as well, and pastes into a field that the author has clicked since.
  if (letter === "V") event.preventDefault();
}

/** Runs the map's shortcuts: clipboard keys, Escape to deselect, and a letter for each tool. */
export function runMapKey(event: KeyboardEvent): void {
  runClipboardKey(event);
  if (!isForMap(event) || event.ctrlKey || event.metaKey) return;
  if (event.key === "Escape") deselect();
  const letter = shortcutLetter(event) ?? "";
  const tool = TOOLS.find(({ key }) => key === letter);
  if (tool) useMapEditor.setState({ tool: tool.id });
}
