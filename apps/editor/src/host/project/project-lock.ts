import path from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { HalvError } from "@halvane/shared/model/halv-error";
import { findEscapingSymlink } from "../files/contained-path";
import { pathExists } from "../files/path-exists";
import { JOURNAL_FOLDER } from "../files/replace-files-together";
import { EditorLock } from "./editor-lock";
import { makeOwnFolder } from "./own-folder";

const LONGEST_WAIT_MS = 30_000;
const LONGEST_PAUSE_MS = 40;

/**
 * Runs work that writes into a project, or that must not see half of what another writes, while no other
 * editor does the same: two people may have the project open, also on two computers.
 *
 * Each editor first puts up its claim beside the journals and then looks for others. So of two at the same moment
 * at least one sees the other and steps back, and a claim that was left behind can be removed by anyone.
 */
export async function withProjectLock<Result>(
  rootPath: string,
  work: () => Promise<Result>,
): Promise<Result> {
  const folder = await makeOwnFolder(rootPath, path.basename(JOURNAL_FOLDER));
  const lock = await lockProject(folder);
  return work().finally(() => lock.end());
}

/**
 * Like `withProjectLock`, for work that only reads: it must also be possible where nothing can be written, and while another
 * editor is in a long save. `othersWrite` is true then, and the work may finish no journals.
 */
export async function readWithProjectLock<Result>(
  rootPath: string,
  work: (othersWrite: boolean) => Promise<Result>,
): Promise<Result> {
  const folder = path.join(rootPath, JOURNAL_FOLDER);
  const isOwn = (await pathExists(folder)) && (await findEscapingSymlink(rootPath, folder)) === undefined;
  // Only a try tells: Windows calls every folder writable.
  const lock = isOwn ? await lockProject(folder).catch((failure) => failure as Error) : undefined;
  if (!(lock instanceof EditorLock)) return work(lock instanceof HalvError);
  return work(false).finally(() => lock.end());
}

async function lockProject(folder: string): Promise<EditorLock> {
  const giveUpAt = performance.now() + LONGEST_WAIT_MS;
  for (;;) {
    const lock = await EditorLock.putUp(folder);
    const others = await lock.othersHeld().catch(async (error) => {
      await lock.end();
      throw error;
    });
    if (others.size === 0) return lock;
    await lock.end();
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
