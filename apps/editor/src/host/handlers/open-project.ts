import path from "node:path";
import { HalvError } from "@halvane/shared/model/halv-error";
import type { OnCells } from "../files/large-json";
import { MergeConflict } from "../files/merge-conflict";
import { explainSystemError } from "../files/system-error";
import { findNewestBackup } from "../project/backups";
import type { ProjectService } from "../project/project-service";
import { findIndexFile } from "../project/read-project";

/** Opens a project. If that fails, the error tells the author where the newest backup is. */
export async function openProject(projects: ProjectService, projectPath: string, onCells?: OnCells) {
  try {
    return await projects.openProject(projectPath, onCells);
  } catch (failure) {
    // A backup doesn't help with a merge conflict: it lacks the other version.
    if (failure instanceof MergeConflict) throw failure;
    const backup = await findNewestBackup(path.dirname(findIndexFile(projectPath)));
    if (!backup || !(failure instanceof HalvError)) throw failure;
    const { message } = explainSystemError(failure) as Error;
    throw new Error(
      `${message} If you can't repair it, copy the newest backup, ${backup}, to another folder and open it there.`,
      { cause: failure },
    );
  }
}
