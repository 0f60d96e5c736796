import { installGenrePack } from "@halvane/shared/content/packs/install-pack";
import type { GenrePack } from "@halvane/shared/content/packs/pack-record";
import { useEditorStore } from "../../store/editor-store";

const store = useEditorStore.getState;

/**
 * Brings a pack into the open project as one step. Its files come first, so that no record ever names a file that
 * is not there.
 */
export async function importPack(pack: GenrePack, applyTheme: boolean): Promise<void> {
  const project = store().openedProject?.rootPath;
  const { files } = await window.halvane.copyGenrePackFiles(pack.id);
  const opened = store().openedProject;
  // The dialog can be closed meanwhile, and another project opened.
  if (!opened || opened.rootPath !== project) return;
  const { bundle, report } = installGenrePack(opened.bundle, pack, { applyTheme });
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
    `Imported ${pack.name}: ${counts}, and ${files} files copied.${theme} Save the project to keep the records.`,
  );
}
