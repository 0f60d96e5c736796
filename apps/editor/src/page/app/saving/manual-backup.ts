import { failureMessage } from "../../../bridge/failure-message";
import { useEditorStore } from "../../store/editor-store";
import { hasUnsavedWork } from "../opening/project-requests";
import { savesEnded } from "./project-writes";

export async function manualBackup(): Promise<void> {
  const { addOutput, openedProject } = useEditorStore.getState();
  if (!openedProject) return;
  try {
    // The backup copies the files on disk, so a save in progress must finish first.
    await savesEnded();
    const { backupPath } = await window.halvane.createBackup(openedProject.rootPath);
    addOutput("success", `Backup created: ${backupPath}`);
    if (hasUnsavedWork()) {
      addOutput(
        "info",
        "The backup contains the last save. Unsaved changes and unsaved painting are not in it.",
      );
    }
  } catch (failure) {
    addOutput("error", failureMessage(failure, "Backup failed."));
  }
}
