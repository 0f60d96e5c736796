import type { ComponentType } from "react";
import { BuildDialog } from "../../build/build-dialog";
import { NewMapDialog } from "../../map/new-map-dialog";
import { GamePlaytest, MapPlaytest } from "../../play/playtest-modal";
import { type DialogName, useWorkbench } from "../../workbench/workbench-store";
import { RecoveryDialog } from "../opening/recovery-dialog";
import { AboutDialog } from "./about-dialog";
import { ImportPackDialog } from "./import-pack-dialog";
import { MigrationDialog } from "./migration-dialog";
import { ShortcutsDialog } from "./shortcuts-dialog";
import { UpdateDialog } from "./update-dialog";

/** The dialogs of the main editor. Only one is open at a time. Add new dialogs here. */
const DIALOGS: Record<DialogName, ComponentType<{ onClose: () => void }>> = {
  recovery: RecoveryDialog,
  migration: MigrationDialog,
  "new-map": NewMapDialog,
  "import-pack": ImportPackDialog,
  playtest: GamePlaytest,
  "playtest-map": MapPlaytest,
  build: BuildDialog,
  about: AboutDialog,
  updates: UpdateDialog,
  shortcuts: ShortcutsDialog,
};

export function OpenDialog() {
  const name = useWorkbench((state) => state.dialog);
  if (!name) return null;
  const Dialog = DIALOGS[name];
  return <Dialog key={name} onClose={useWorkbench.getState().closeDialog} />;
}
