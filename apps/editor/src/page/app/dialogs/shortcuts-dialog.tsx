import { LIST_KEYS } from "../../events/commands/list-keys";
import { Modal } from "../../form/modal";
import { TOOLS } from "../../map/painting/tools";
import { STOP_KEY } from "../../play/playtest-modal";
import { ACTIONS } from "../actions";
import { ShortcutList } from "./shortcut-list";
import "./dialogs.css";

export function ShortcutsDialog({ onClose }: { onClose: () => void }) {
  return (
    <Modal id="shortcuts" title="Keyboard Shortcuts" scrollMemory="shortcuts" onClose={onClose}>
      <ShortcutList
        shortcuts={[
          [ACTIONS.save.shortcut, "Save project"],
          [ACTIONS.undo.shortcut, "Undo"],
          [ACTIONS.redo.shortcut, "Redo"],
          [ACTIONS.playtest.shortcut, "Playtest"],
          [STOP_KEY, "Stop the playtest"],
          [ACTIONS.deleteEvent.shortcut, "Delete selected event"],
          ["B/E/R/F/C/V/I/S", "Map tools"],
          [ACTIONS.find.shortcut, "Find a tool, map or record"],
          [ACTIONS.openProject.shortcut, "Open project"],
          ["Ctrl+Plus / Minus / 0", "Larger, smaller or normal text"],
        ]}
      />
      <h3>On the map</h3>
      <ShortcutList
        shortcuts={[
          ...TOOLS.map(({ key, label, purpose }): [string, string] => [key, `${label}: ${purpose}`]),
          ["Ctrl+C / X / V", "Copy, cut and paste the selected event or area"],
          ["Delete", "Erase the selected area, when no event is selected"],
          ["Escape", "Clear the selection"],
          ["Space + drag", "Move the view"],
          ["Mouse wheel or pinch", "Zoom"],
        ]}
      />
      <h3>In the lists of the Database</h3>
      <ShortcutList
        shortcuts={[
          ["Arrow keys", "Select another record"],
          ["Enter", "Return to the field that you used last, and from there to the list"],
        ]}
      />
      <h3>In the commands of an event</h3>
      <ShortcutList shortcuts={LIST_KEYS} />
    </Modal>
  );
}
