import { dirname, resolve } from "node:path";
import { HalvError } from "@halvane/shared/model/halv-error";
import { issueReport } from "@halvane/shared/validation/issue-report";
import { validateProject } from "@halvane/shared/validation/validate-project";
import { explainSystemError } from "../../apps/editor/src/host/files/system-error";
import { findIndexFile, readProject } from "../../apps/editor/src/host/project/read-project";
import { findIndex } from "../../apps/editor/src/host/project/renamed-index";
import { Failure, runTask } from "../failure";

/** Also finds an index file that was renamed. */
async function indexOf(projectPath: string): Promise<string> {
  return findIndex(dirname(findIndexFile(projectPath)));
}

async function readProjectFolder(folder: string) {
  try {
    return (await readProject(await indexOf(folder))).bundle;
  } catch (error) {
    if (error instanceof HalvError)
      throw new Failure(`${(explainSystemError(error) as Error).message}\n${error.suggestion}`);
    throw error;
  }
}

/** Validates a project folder and prints its issues. If there are errors, exits with code 1. */
await runTask(async () => {
  const folder = process.argv[3];
  if (!folder) throw new Failure("Pass the project folder: npm run validate -- <folder>");
  // INIT_CWD is the folder in which the author ran npm. This process runs in the repository's folder.
  const project = await readProjectFolder(resolve(process.env.INIT_CWD ?? "", folder));
  const issues = validateProject(project);
  console.log(issueReport(issues));
  if (issues.some((issue) => issue.severity === "error")) process.exitCode = 1;
});
