import { Modal } from "../../form/modal";

/** Blocks edits during the migration, because they would be lost. The dialog closes when the migration ends. */
export function MigrationDialog() {
  return (
    <Modal id="migration" title="Migrating Visuals" onClose={() => {}}>
      <p role="status">Backing up the project and replacing its old art. This takes a moment.</p>
    </Modal>
  );
}
