import { installGenrePack } from "@halvane/shared/content/packs/install-pack";
import type { GenrePack } from "@halvane/shared/content/packs/pack-record";
import { checkAhead } from "../../store/check-project";
import { useEditorStore } from "../../store/editor-store";

const store = useEditorStore.getState;

/**
 * Imports a pack into the open project as one undo step. Files are copied first, so that no record refers to a
 * missing file.
 */
export async function importPack(pack: GenrePack, applyTheme: boolean): Promise<void> {
  const project = store().openedProject!.rootPath;
  // While files are copied, the author can close the dialog, edit the project or open another one.
  const bundleNow = () => {
    const { openedProject } = store();
    return openedProject?.rootPath === project ? openedProject?.bundle : undefined;
  };
  const { files, replaced } = await window.halvane.copyGenrePackFiles(pack.id, project);
  if (replaced) {
    store().addOutput(
      "info",
      `${pack.name} replaced ${replaced.files} file(s) that had been changed in this project. The backup ${replaced.backupPath} has the changed files, and stays until you delete it.`,
    );
  }
  const target = bundleNow();
  if (target) await checkAhead(installGenrePack(target, pack).bundle);
  const current = bundleNow();
  if (!current) return;

  const { bundle, report } = installGenrePack(current, pack, { applyTheme });
  if (report.conflicts.length > 0) {
    throw new Error(
      `${pack.name} is already in this project (${report.conflicts.length} of its ids are here already).`,
    );
  }
  store().replaceBundle(bundle, `Import ${pack.name}`);
  const counts = `${report.assets} assets, ${report.maps} maps, ${report.mapStamps} rooms, ${report.databaseEntries} database entries, ${report.audio} tracks`;
  const theme = report.themeApplied ? " Its interface theme was applied." : "";
  store().addOutput(
    "success",
    `Imported ${pack.name}: ${counts}, and ${files + (replaced?.files ?? 0)} files copied.${theme} Save the project to keep the records.`,
  );
}
