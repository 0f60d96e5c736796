import { lstat } from "node:fs/promises";
import path from "node:path";
import { z } from "zod";
import { atomicWriteJson } from "../files/atomic-write";
import { readJson } from "../files/read-json";
import { JOURNAL_FOLDER } from "../files/replace-files-together";
import { COARSEST_FILE_TIME_MS } from "./file-state";

/** Beside the journals, where whatever a crash leaves of it is cleared away. */
const LAST_BACKUP_FILE = `${JOURNAL_FOLDER}/last-backup.json`;
const LastBackupSchema = z.object({
  path: z.string(),
  /** The state of each file in the project when it was copied. */
  files: z.record(z.string(), z.string()),
});

/**
 * What the last backup holds of a project. Most pictures and sounds never change, and the next backup shares their copies
 * with it. Nobody writes into these: whoever wants a backup back copies its folder.
 */
export class LastBackup {
  readonly #rootPath: string;
  readonly #path: string;
  readonly #writtenAt: bigint;
  readonly #statesThen: Readonly<Record<string, string>>;
  readonly #statesNow: Record<string, string> = {};

  private constructor(rootPath: string, last: z.infer<typeof LastBackupSchema>, writtenAt: bigint) {
    this.#rootPath = rootPath;
    this.#path = last.path;
    this.#statesThen = last.files;
    this.#writtenAt = writtenAt;
  }

  /** Without a last backup, nothing is shared. */
  static async of(rootPath: string): Promise<LastBackup> {
    const filePath = path.join(rootPath, LAST_BACKUP_FILE);
    const stored = await readJson(filePath).catch(() => undefined);
    const last = LastBackupSchema.safeParse(stored).data ?? { path: "", files: {} };
    const written = await lstat(filePath, { bigint: true }).catch(() => undefined);
    return new LastBackup(rootPath, last, written?.mtimeNs ?? 0n);
  }

  /** The copy of a file that has not changed since, and neither has the copy. */
  async findCopy(filePath: string): Promise<string | undefined> {
    const file = path.relative(this.#rootPath, filePath);
    const { ino, size, mtimeNs, ctimeNs } = await lstat(filePath, { bigint: true });
    // A change within the same moment would not show.
    if (Number(ctimeNs / 1_000_000n) > Date.now() - COARSEST_FILE_TIME_MS) return undefined;
    // Nobody can set the last of these times, not even with the content.
    const state = [ino, size, mtimeNs, ctimeNs].join(" ");
    this.#statesNow[file] = state;
    if (this.#statesThen[file] !== state) return undefined;
    const copyPath = path.join(this.#rootPath, this.#path, file);
    const copy = await lstat(copyPath, { bigint: true }).catch(() => undefined);
    const isUntouched = copy?.isFile() && copy.size === size && copy.mtimeNs <= this.#writtenAt;
    return isUntouched ? copyPath : undefined;
  }

  /** For the backup that was just made. */
  async replaceBy(backupPath: string): Promise<void> {
    await atomicWriteJson(path.join(this.#rootPath, LAST_BACKUP_FILE), {
      path: backupPath,
      files: this.#statesNow,
    }).catch((error) => console.warn("The next backup will share nothing with this one.", error));
  }
}
