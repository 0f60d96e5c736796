import { useRef } from "react";
import type { DialogWork } from "../../form/dialog-work";
import { Modal } from "../../form/modal";
import { CommandForm, type CommandFormProps } from "./command-form";

/** The dialog that adds or edits an event command. The caller stores the result and closes the dialog. */
export function CommandDialog(props: Omit<CommandFormProps, "depth" | "work">) {
  const work = useRef<Required<DialogWork>>(null);
  const closer = useRef<() => void>(null);
  return (
    <Modal
      title={props.command ? "Edit Event Command" : "Add Event Command"}
      work={{ apply: () => work.current?.apply() ?? true, dryRun: () => work.current?.dryRun() }}
      closer={closer}
      onClose={props.onCancel}
    >
      <CommandForm depth={0} work={work} {...props} onCancel={() => closer.current?.()} />
    </Modal>
  );
}
