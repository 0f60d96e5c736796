import { LIST_KEYS } from "../../events/commands/list-keys";
import { Modal } from "../../form/modal";
import { TOOLS } from "../../map/painting/tools";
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
          ["Ctrl+K", "Find a tool, map or record"],
          ["Ctrl+O", "Open project"],
        ]}
      />
      <h3>On the map</h3>
      <ShortcutList
        shortcuts={[
          ...TOOLS.map(({ key, label, purpose }): [string, string] => [key, `${label}: ${purpose}`]),
          ["Ctrl+C / X / V", "Copy, cut and paste the selected area"],
          ["Delete", "Erase the selected area, when no event is selected"],
          ["Escape", "Drop the selection"],
          ["Space + drag", "Move the view"],
          ["Mouse wheel", "Zoom"],
        ]}
      />
      <h3>In the commands of an event</h3>
      <ShortcutList shortcuts={LIST_KEYS} />
    </Modal>
  );
}
