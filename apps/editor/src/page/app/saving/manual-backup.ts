import { failureMessage } from "../../../bridge/failure-message";
import { useEditorStore } from "../../store/editor-store";

export async function manualBackup(): Promise<void> {
  const { addOutput } = useEditorStore.getState();
  try {
    const { backupPath } = await window.halvane.createBackup();
    addOutput("success", `Backup created: ${backupPath}`);
  } catch (failure) {
    addOutput("error", failureMessage(failure, "Backup failed."));
  }
}
