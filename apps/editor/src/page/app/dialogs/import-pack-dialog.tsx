import { Modal } from "../../form/modal";

/** There are no genre packs yet that could be imported. */
export function ImportPackDialog({ onClose }: { onClose: () => void }) {
  return (
    <Modal title="Import Genre Pack" onClose={onClose}>
      <p>Not built yet. Add a pack's characters, tiles and maps here.</p>
    </Modal>
  );
}
