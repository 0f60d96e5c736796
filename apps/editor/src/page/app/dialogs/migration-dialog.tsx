import { Modal } from "../../form/modal";

/** Blocks edits while the project is migrated, because they would be lost. Closes by itself. */
export function MigrationDialog() {
  return (
    <Modal id="migration" title="Migrating Visuals" onClose={() => {}}>
      <p role="status">The project is backed up and moved to the current art. This takes a moment.</p>
    </Modal>
  );
}
