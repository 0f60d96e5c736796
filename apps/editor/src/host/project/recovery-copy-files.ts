import path from "node:path";
import { listRelativeFiles } from "../files/relative-files";
import { COPY_NAME, RECOVERY_FOLDER } from "./recovery-copy";

/** For tests: the recovery copies that lie in a project. */
export async function recoveryCopyFiles(rootPath: string): Promise<string[]> {
  const folder = path.join(rootPath, RECOVERY_FOLDER);
  const files = await listRelativeFiles(folder).catch(() => []);
  return files.filter((file) => path.basename(file) === COPY_NAME).map((file) => path.join(folder, file));
}
