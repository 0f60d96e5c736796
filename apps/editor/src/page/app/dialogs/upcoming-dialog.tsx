import { Modal } from "../../form/modal";

/** Stands in for a dialog that is still to be built: one line on what will be here. */
export function upcomingDialog(title: string, text: string) {
  return function UpcomingDialog({ onClose }: { onClose: () => void }) {
    return (
      <Modal title={title} onClose={onClose}>
        <p>Not built yet. {text}</p>
      </Modal>
    );
  };
}
