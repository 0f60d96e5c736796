import { isTextField } from "../form/is-text-field";
import { isDialogOpen } from "../form/modal";
import { shortcutLetter } from "../form/shortcut-letter";
import { useMapEditor } from "./map-editor-state";
import { TOOLS } from "./painting/tools";
import { copyOnShow, cutOnShow, deselect, pasteClip } from "./selection-clipboard";

const CLIPBOARD_KEYS: Record<string, () => void> = { C: copyOnShow, X: cutOnShow, V: pasteClip };

/**
 * Tools by their letters; the selection by the keys that every editor has for it. Behind a dialog, which may
 * be a running game, the map stays as it is.
 */
export function runMapKey(event: KeyboardEvent): void {
  if (event.altKey || event.defaultPrevented || isTextField(event.target) || isDialogOpen()) return;
  const letter = shortcutLetter(event) ?? "";
  if (event.ctrlKey || event.metaKey) {
    CLIPBOARD_KEYS[letter]?.();
    return;
  }
  if (event.key === "Escape") deselect();
  const tool = TOOLS.find(({ key }) => key === letter);
  if (tool) useMapEditor.setState({ tool: tool.id });
}
