import { Modal } from "../../form/modal";

/** Blocks edits while the project is migrated, because they would be lost. Closes by itself. */
export function MigrationDialog() {
  return (
    <Modal id="migration" title="Migrating Visuals" onClose={() => {}}>
      <p role="status">Backing up the project and replacing its old art. This takes a moment.</p>
    </Modal>
  );
}
