import { inspectPlaceholderVisuals } from "@halvane/shared/content/migrations/inspect-placeholder-visuals";
import { failureMessage } from "../../../bridge/failure-message";
import type { OpenedProject, VisualMigrationResult } from "../../../bridge/operations";
import { paintingIsSaved } from "../../animation/paint/painting-is-saved";
import { ask } from "../../form/ask";
import { prepareProject } from "../../store/check-project";
import { useEditorStore } from "../../store/editor-store";
import { useWorkbench } from "../../workbench/workbench-store";
import { save, savesEnded, withoutSaves } from "./project-writes";
import { forgetRecoveryCopy, recoveryWorkEnded } from "./recovery-copy";
import { sendProject } from "./send-project";

const store = useEditorStore.getState;

const QUESTION =
  "Migrate verified Halvane legacy placeholders? A full project backup, including assets, will be created first. Files that do not match known placeholder hashes will be preserved.";

export function migrationAvailable(): boolean {
  const { openedProject } = store();
  return openedProject !== null && inspectPlaceholderVisuals(openedProject.bundle).canMigrate;
}

/** Updates the open project to the current art. */
export async function migrateVisuals(): Promise<void> {
  await savesEnded();
  // The author may have closed the project in the meantime.
  if (!migrationAvailable()) return;
  // Unsaved pixels aren't in any file, so the backup can't contain them, and the migration may remove their sheet.
  if (!paintingIsSaved(store().openedProject!.bundle.assets) || !ask(QUESTION)) return;
  const { openDialog, closeDialog } = useWorkbench.getState();
  // From here on, the dialog blocks editing and painting.
  openDialog("migration");
  await saveAndMigrate();
  if (useWorkbench.getState().dialog === "migration") closeDialog();
}

async function saveAndMigrate(): Promise<void> {
  // The backup copies the files on disk, so unsaved work is saved first.
  if (store().dirty && !(await save())) return;
  const { openedProject, saving } = store();
  if (openedProject && !saving) await withoutSaves(() => migrate(openedProject));
}

async function migrate({ rootPath, bundle }: OpenedProject): Promise<void> {
  const { replaceBundle, setSaved, addOutput } = store();
  try {
    await recoveryWorkEnded();
    const result = await sendProject(bundle, (project) =>
      window.halvane.migratePlaceholderVisuals(project, rootPath),
    );
    const migrated = await prepareProject(result.bundle, true);
    forgetRecoveryCopy();
    replaceBundle(migrated, "Migrate legacy placeholder visuals");
    setSaved();
    reportMigration(result);
  } catch (failure) {
    const reason = failureMessage(failure);
    addOutput("error", reason ? `Visual migration failed: ${reason}` : "Visual migration failed.");
  }
}

function reportMigration({ report, copiedFiles, replacedLegacyFiles, backupPath }: VisualMigrationResult) {
  const { addOutput } = store();
  const migrated = report.migratedPlaceholderAssetIds.length;
  const preserved = report.preservedAssetIds.length;
  addOutput(
    "success",
    `Visual migration completed: ${migrated} references migrated, ${copiedFiles} starter files installed, ${replacedLegacyFiles} verified placeholder files replaced.`,
  );
  addOutput("info", `Rollback backup: ${backupPath}`);
  if (migrated > 0) {
    addOutput(
      "info",
      "The animation clips of the replaced pictures are new, too. If you had edited one, your version is in the backup.",
    );
  }
  if (preserved > 0) {
    addOutput("info", `Preserved ${preserved} modified or unrecognized placeholder-tagged assets.`);
  }
}
