import { Modal } from "../../form/modal";
import { ShortcutList } from "./shortcut-list";
import "./dialogs.css";

export function ShortcutsDialog({ onClose }: { onClose: () => void }) {
  return (
    <Modal id="shortcuts" title="Keyboard Shortcuts" onClose={onClose}>
      <ShortcutList
        shortcuts={[
          ["Ctrl+S", "Save project"],
          ["Ctrl+Z", "Undo"],
          ["Ctrl+Y", "Redo"],
          ["F6", "Playtest"],
          ["Delete", "Delete selected event"],
          ["B/E/R/F/C/V/I/S", "Map tools"],
        ]}
      />
    </Modal>
  );
}
