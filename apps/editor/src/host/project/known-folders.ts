import { randomUUID } from "node:crypto";
import { rm, stat, writeFile } from "node:fs/promises";
import path from "node:path";
import { HalvError } from "@halvane/shared/model/halv-error";
import { FOLDER_IN_QUESTION } from "../../bridge/operations";
import { OWN_FOLDER, rejectEscapingSymlink } from "../files/contained-path";
import { fileIdentity } from "../files/file-state";
import { inProjectFolder } from "../files/held-folder";
import { listFolder } from "../files/list-folder";
import { pathExists } from "../files/path-exists";
import { makeOwnFolder } from "./own-folder";
import { PROJECT_FILENAME, readStoredState } from "./project-index";
import { findIndex } from "./renamed-index";

export const MARKS_FOLDER = "open";
/** Of an editor that was killed. */
const FORGOTTEN_AFTER_MS = 30 * 24 * 3_600_000;
const KEEP_OPEN = "Keep the editor open until then: your latest changes are only here.";

/**
 * Knows the folders again that an editor has opened, each by an empty file in it. Copies of one project all have its id,
 * and each can come to the place of another, as on the next stick.
 */
export class KnownFolders {
  /** Where it lies in each folder. */
  readonly #marks = new Map<string, string>();
  readonly #madeAtMs = new Map<string, number>();
  /** The identity of `project.halv` in each folder after the editor's last change there. */
  readonly #indexes = new Map<string, string>();

  /** Each folder gets one of its own, also when they take turns at one place. Where nothing can be written, it has none. */
  async mark(rootPath: string): Promise<void> {
    if (await this.isMarked(rootPath)) return;
    this.#marks.delete(rootPath);
    await this.noteIndex(rootPath);
    const mark = path.join(OWN_FOLDER, MARKS_FOLDER, randomUUID());
    try {
      const folder = await makeOwnFolder(rootPath, MARKS_FOLDER);
      await inProjectFolder(rootPath, folder, async (held) => {
        const place = path.join(held, path.basename(mark));
        await writeFile(place, "");
        this.#marks.set(rootPath, mark);
        const made = await stat(place);
        this.#madeAtMs.set(mark, made.birthtimeMs);
        await removeForgotten(held, made.mtimeMs);
      });
    } catch {
      // Whoever saves there learns why.
    }
  }

  /** Whether the folder that was opened at a place lies there, or at another one; nothing for a folder without a mark. */
  async isMarked(openedAt: string, rootPath = openedAt): Promise<boolean | undefined> {
    const mark = this.#marks.get(openedAt);
    return mark === undefined ? undefined : pathExists(path.join(rootPath, mark));
  }

  async noteIndex(rootPath: string): Promise<void> {
    this.#indexes.set(rootPath, await fileIdentity(path.join(rootPath, PROJECT_FILENAME)));
  }

  /**
   * Whether the opened folder is still at its place. `git clean` deletes its mark, and a folder that took none may do so now:
   * as long as `project.halv` is the same file, the folder gets a new one.
   */
  async isInPlace(rootPath: string): Promise<boolean> {
    if (await this.isMarked(rootPath)) return true;
    const index = await fileIdentity(path.join(rootPath, PROJECT_FILENAME));
    if (index === this.#indexes.get(rootPath)) await this.mark(rootPath);
    return (await this.isMarked(rootPath)) ?? false;
  }

  /**
   * Whether work goes on in another folder than the one that was opened: in that one at its new place, or in any copy of a
   * folder in which nothing can be written. A copy of the folder has the mark, too.
   */
  async goesOnIn(from: string, to: string, isSameProject: boolean): Promise<boolean> {
    if (from === to || (await this.isMarked(from))) return false;
    return (await this.isMarked(from, to)) ?? isSameProject;
  }

  /** Its author could not save at all where the folder took no mark when it was opened, and takes nothing now. */
  async tellWayOut(rootPath: string, failure: unknown): Promise<never> {
    if (failure instanceof HalvError || (await this.isMarked(rootPath)) !== undefined) throw failure;
    const wayOut = new HalvError(
      "PERMISSION_DENIED",
      "This project can't be saved where it is. Copy its folder somewhere you can write, and open the copy with File ▸ Open Project: your unsaved work is kept. If only the folder .halvane in it belongs to someone else, rename that one and save again.",
      KEEP_OPEN,
    );
    wayOut.cause = failure;
    throw wayOut;
  }

  async forgetAll(): Promise<void> {
    const marks = [...this.#marks].map((place) => path.join(...place));
    await Promise.all(marks.map((mark) => rm(mark, { force: true }).catch(() => {})));
  }

  /**
   * The folder may have been moved away: a new one at the old place would take the author's work and lack everything else.
   * Another project may have come there, too.
   */
  async refuseOtherProject(rootPath: string, projectId: string): Promise<void> {
    if (!(await pathExists(rootPath))) {
      const newName = await this.#nameNow(rootPath);
      const message =
        newName === undefined
          ? `The project's folder is no longer at ${rootPath}. Move it back there and try again, or open it where it is now, and your unsaved work comes along. If it is gone for good, make an empty folder there: everything but the pictures and sounds that you added is then saved into it.`
          : `The project's folder is called "${newName}" now. Call it "${path.basename(rootPath)}" again, or open it with File ▸ Open Project: your unsaved work comes along.`;
      throw new HalvError("MISSING_FILE", message, KEEP_OPEN);
    }
    const ownIndex = await findIndex(rootPath, projectId);
    const indexPath = (await pathExists(ownIndex)) ? ownIndex : await findIndex(rootPath);
    // An author may have made an empty folder in the place of one that is gone.
    if (!(await pathExists(indexPath))) return this.mark(rootPath);
    const stored = await readStoredState(indexPath);
    if (stored && stored.id !== projectId) {
      throw new HalvError(
        "PERMISSION_DENIED",
        `Another project lies at ${rootPath} now, so it was left alone. Move this project back there and try again.`,
        KEEP_OPEN,
      );
    }
  }

  /** Where the folder lies now that was opened at a place, if it has only got another name. */
  async follow(openedAt: string): Promise<string> {
    const newName = (await pathExists(openedAt)) ? undefined : await this.#nameNow(openedAt);
    if (newName === undefined) return openedAt;
    const rootPath = path.join(path.dirname(openedAt), newName);
    this.#marks.set(rootPath, this.#marks.get(openedAt)!);
    return rootPath;
  }

  /** For a folder that has only got another name. A copy of it has the mark, too, but one that was made or changed later. */
  async #nameNow(rootPath: string): Promise<string | undefined> {
    const mark = this.#marks.get(rootPath);
    if (mark === undefined) return undefined;
    const parent = path.dirname(rootPath);
    const madeAtMs = this.#madeAtMs.get(mark) ?? Number.POSITIVE_INFINITY;
    const marked = (await listFolder(parent).catch(() => [])).map(async ({ name }) => {
      const found = await stat(path.join(parent, name, mark)).catch(() => undefined);
      return found && found.birthtimeMs <= madeAtMs ? [{ name, since: found.ctimeMs }] : [];
    });
    const [oldest] = (await Promise.all(marked)).flat().sort((one, other) => one.since - other.since);
    return oldest?.name;
  }

  /** Comes after the first file was written: a disk that takes none has no mark, and its author learns why. */
  async refuseOtherCopy(rootPath: string): Promise<void> {
    if (await this.isInPlace(rootPath)) return;
    await rejectEscapingSymlink(rootPath, path.join(rootPath, OWN_FOLDER, MARKS_FOLDER));
    throw new HalvError(
      "PERMISSION_DENIED",
      `Nothing was written into ${rootPath}. ${FOLDER_IN_QUESTION} Save to decide.`,
      "Put the folder back that you have opened, or save into this one.",
    );
  }
}

/** The time comes from the disk, too: the clock of a router or a network drive may be years behind. */
async function removeForgotten(folder: string, nowMs: number): Promise<void> {
  for (const { name, kind } of await listFolder(folder)) {
    const mark = path.join(folder, name);
    const found = await stat(mark).catch(() => undefined);
    // Marks are empty; nothing else may be deleted, whatever the folder has become meanwhile.
    if (kind === "file" && found?.size === 0 && nowMs - found.mtimeMs > FORGOTTEN_AFTER_MS)
      await rm(mark, { force: true });
  }
}
