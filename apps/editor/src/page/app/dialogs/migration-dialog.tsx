import { Modal } from "../../form/modal";

/** Holds edits back while the project is being migrated; they would be lost. It goes by itself. */
export function MigrationDialog() {
  return (
    <Modal id="migration" title="Migrating Visuals" onClose={() => {}}>
      <p role="status">The project is backed up and moved to the current art. This takes a moment.</p>
    </Modal>
  );
}
