import path from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { HalvError } from "@halvane/shared/model/halv-error";
import { findEscapingSymlink } from "../files/contained-path";
import { pathExists } from "../files/path-exists";
import { JOURNAL_FOLDER } from "../files/replace-files-together";
import { EditorLock } from "./editor-lock";
import { makeOwnFolder, prepareOwnFolder } from "./own-folder";

const LONGEST_WAIT_MS = 30_000;
const LONGEST_PAUSE_MS = 40;

/**
 * Locks a project while work writes into it, or reads files that must not be half written. Two people may have the
 * project open, also on two computers.
 *
 * Each editor first creates its lock file beside the journals, then looks for others. If two editors start at the
 * same moment, at least one sees the other's lock and retries. Any editor can remove an abandoned lock.
 */
export async function withProjectLock<Result>(
  rootPath: string,
  work: () => Promise<Result>,
): Promise<Result> {
  await prepareOwnFolder(rootPath);
  const folder = await makeOwnFolder(rootPath, path.basename(JOURNAL_FOLDER));
  const lock = await lockProject(folder);
  return work().finally(() => lock.release());
}

/**
 * Locks a project for work that only reads. This also works in a write-protected folder and during another editor's
 * long save. During such a save, `othersWrite` is true, and the work must not call `finishInterruptedReplacements`.
 */
export async function readWithProjectLock<Result>(
  rootPath: string,
  work: (othersWrite: boolean) => Promise<Result>,
): Promise<Result> {
  const folder = path.join(rootPath, JOURNAL_FOLDER);
  const isOwn = (await pathExists(folder)) && (await findEscapingSymlink(rootPath, folder)) === undefined;
  // Only creating the lock shows whether the folder is writable: Windows reports every folder as writable.
  const lock = isOwn ? await lockProject(folder).catch((failure) => failure as Error) : undefined;
  if (!(lock instanceof EditorLock)) return work(lock instanceof HalvError);
  return work(false).finally(() => lock.release());
}

async function lockProject(folder: string): Promise<EditorLock> {
  const giveUpAt = performance.now() + LONGEST_WAIT_MS;
  for (;;) {
    const lock = await EditorLock.acquire(folder);
    const others = await lock.findOthers().catch(async (error) => {
      await lock.release();
      throw error;
    });
    if (others.size === 0) return lock;
    await lock.release();
    if (performance.now() > giveUpAt) {
      throw new HalvError(
        "PERMISSION_DENIED",
        "Another editor has been writing into this project's folder for a while. Try again when it has finished.",
        "Close the project in the other editor.",
      );
    }
    await wait(Math.random() * LONGEST_PAUSE_MS);
  }
}
