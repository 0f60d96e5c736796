import { Modal } from "../../form/modal";
import { CommandForm, type CommandFormProps } from "./command-form";

/** Adds an event command or edits one. The caller stores what it hands over, and closes it. */
export function CommandDialog(props: Omit<CommandFormProps, "depth">) {
  return (
    <Modal title={props.command ? "Edit Event Command" : "Add Event Command"} onClose={props.onCancel}>
      <CommandForm depth={0} {...props} />
    </Modal>
  );
}
