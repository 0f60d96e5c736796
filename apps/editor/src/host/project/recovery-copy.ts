import { randomUUID } from "node:crypto";
import { lstat, readdir, rm, stat, utimes } from "node:fs/promises";
import path from "node:path";
import { isDeepStrictEqual } from "node:util";
import { type ProjectBundle, ProjectBundleSchema } from "@halvane/shared/model/bundle";
import { parseNamingRecords } from "@halvane/shared/model/schema-failure";
import { z } from "zod";
import type { RecoveryOffer } from "../../bridge/operations";
import { replaceAtomically, writeNewFile } from "../files/atomic-write";
import { findLinkOut, refuseLinkOut } from "../files/contained-path";
import { flushFolder } from "../files/flush";
import { jsonText } from "../files/json-text";
import { makeFolder } from "../files/make-folder";
import { pathExists } from "../files/path-exists";
import { readJson } from "../files/read-json";
import { renamePatiently } from "../files/rename-patiently";
import { EditorClaim } from "./editor-claim";
import { PROJECT_FILENAME } from "./project-index";
import { fillInParts, RecoveryText } from "./recovery-text";
import { type FileState, fileState } from "./written-files";

/** Each editor has a folder of its own in it, named by the id of its claim. */
export const RECOVERY_FOLDER = ".halvane/recovery";
/** Earlier versions of the editor shared one file of this name; it counts only while no save is newer. */
export const COPY_NAME = "project-bundle.json";

const EDITOR_ID = /^[0-9a-f-]{36}$/;

const records = z.array(z.unknown());
/**
 * Tells a project from other data without looking into its records: work with a value that breaks a rule is
 * worth as much as any other.
 */
const RecoverableBundleSchema = z.looseObject({
  manifest: z.looseObject({ id: z.string() }),
  maps: records,
  tilesets: records,
  assets: records,
  database: z.looseObject({}),
});

/** Answers the project's id. */
export function checkRecoverable(bundle: unknown): string {
  return parseNamingRecords(RecoverableBundleSchema, bundle, "The recovery copy").manifest.id;
}

interface FoundCopy {
  path: string;
  writtenAtMs: number;
}

/**
 * Where one editor keeps its unsaved work in a project. Other editors' copies lie beside it, and only one that no
 * running editor holds may be taken over. Whoever calls must be alone in the project.
 */
export class RecoveryCopy {
  readonly #rootPath: string;
  readonly #id = randomUUID();
  readonly #sharedFolder: string;
  readonly #folder: string;
  readonly #path: string;
  /** Another editor's copy on a write-protected disk, which can only be read where it lies. */
  #foreignPath: string | undefined;
  #claim: EditorClaim | undefined;
  /** What this editor wrote last, and the state of its file then. */
  #written: { bundle: WeakRef<object>; state: FileState | undefined } | undefined;
  readonly #writtenParts = new WeakMap<object, string>();

  constructor(rootPath: string) {
    this.#rootPath = rootPath;
    this.#sharedFolder = path.join(rootPath, RECOVERY_FOLDER);
    this.#folder = path.join(this.#sharedFolder, this.#id);
    this.#path = path.join(this.#folder, COPY_NAME);
  }

  async write(bundle: object): Promise<void> {
    await refuseLinkOut(this.#rootPath, this.#folder);
    await makeFolder(this.#sharedFolder);
    await this.#hold();
    // A window that closes asks for its copy again.
    if (await this.#isWritten(bundle)) return;
    await makeFolder(this.#folder);
    const text = await RecoveryText.begin(this.#folder, this.#writtenParts);
    await replaceAtomically(this.#path, async (temporaryPath) => {
      await writeNewFile(temporaryPath, jsonText(bundle, text));
      await text.writeParts();
      await makeNewer(temporaryPath, path.join(this.#rootPath, PROJECT_FILENAME));
    });
    this.#written = { bundle: new WeakRef(bundle), state: await fileState(this.#path) };
    this.#foreignPath = undefined;
    // Whatever another program holds goes with the next copy.
    await text.removeOtherParts().catch(() => {});
  }

  async #isWritten(bundle: object): Promise<boolean> {
    const known = this.#written;
    return known?.bundle.deref() === bundle && isDeepStrictEqual(await fileState(this.#path), known.state);
  }

  /** The copy stays in place until a save or a discard. */
  async read(): Promise<ProjectBundle> {
    const filePath = this.#foreignPath ?? this.#path;
    const stored = await readJson(filePath);
    await fillInParts(stored, path.dirname(filePath));
    const checked = ProjectBundleSchema.safeParse(stored);
    if (checked.success) return checked.data;
    checkRecoverable(stored);
    // The page shows what breaks a rule, and the author mends it there.
    return stored as ProjectBundle;
  }

  async discard(): Promise<void> {
    await refuseLinkOut(this.#rootPath, this.#folder);
    if (await pathExists(this.#path)) {
      await removeAll(this.#path);
      await removeAll(this.#folder);
      // A power cut could bring it back, and the next editor would offer it.
      await flushFolder(this.#sharedFolder);
    }
    await this.release();
  }

  /** The copy stays, for whoever opens the project next. */
  async release(): Promise<void> {
    await this.#claim?.end();
    this.#claim = undefined;
  }

  /**
   * What there is to offer the author who opens the project: this editor's own copy, or else the newest one that a
   * closed or killed editor left, which becomes this editor's own.
   */
  async offer(): Promise<RecoveryOffer | undefined> {
    const isThere = await pathExists(this.#sharedFolder);
    if (!isThere || (await findLinkOut(this.#rootPath, this.#sharedFolder))) return undefined;
    const savedAtMs = (await stat(path.join(this.#rootPath, PROJECT_FILENAME))).mtimeMs;
    const abandoned = await this.#findAbandoned(savedAtMs);
    if (!(await pathExists(this.#path))) {
      const newest = abandoned.shift();
      if (newest) await this.#takeOver(newest);
    }
    const copy = await stat(this.#foreignPath ?? this.#path).catch(() => undefined);
    if (!copy) {
      await this.release();
      return undefined;
    }
    return {
      writtenAt: copy.mtime.toISOString(),
      savedSince: copy.mtimeMs <= savedAtMs,
      others: abandoned.length,
    };
  }

  async #hold(): Promise<EditorClaim> {
    this.#claim ??= await EditorClaim.putUp(this.#sharedFolder, this.#id);
    return this.#claim;
  }

  async #takeOver(copy: FoundCopy): Promise<void> {
    const folder = path.dirname(copy.path);
    try {
      await removeAll(this.#folder);
      if (folder !== this.#sharedFolder) return await renamePatiently(folder, this.#folder);
      await makeFolder(this.#folder);
      await renamePatiently(copy.path, this.#path);
    } catch {
      this.#foreignPath = copy.path;
    }
  }

  /** The newest first. */
  async #findAbandoned(savedAtMs: number): Promise<FoundCopy[]> {
    const held = await this.#hold().then(
      (claim) => claim.othersHeld(),
      () => new Set(),
    );
    const found: FoundCopy[] = [];
    for (const entry of await readdir(this.#sharedFolder, { withFileTypes: true })) {
      const { name } = entry;
      const isShared = name === COPY_NAME;
      if (name === this.#id || held.has(name) || !(isShared || entry.isDirectory())) continue;
      const filePath = path.join(this.#sharedFolder, isShared ? "" : name, COPY_NAME);
      // A link could lead anywhere.
      const copy = await lstat(filePath).catch(() => undefined);
      if (copy?.isFile() && (!isShared || copy.mtimeMs > savedAtMs)) {
        found.push({ path: filePath, writtenAtMs: copy.mtimeMs });
      } else if (EDITOR_ID.test(name)) {
        // An editor was killed while it wrote its first copy.
        await removeAll(path.join(this.#sharedFolder, name)).catch(() => {});
      }
    }
    return found.sort((one, other) => other.writtenAtMs - one.writtenAtMs);
  }
}

async function removeAll(place: string): Promise<void> {
  await rm(place, { recursive: true, force: true, maxRetries: 5 });
}

const COARSEST_FILE_TIME_MS = 2000;

/** A clock that was set back since the last save must not make newer work look older. */
async function makeNewer(copyPath: string, indexPath: string): Promise<void> {
  const [copy, index] = await Promise.all([stat(copyPath), stat(indexPath).catch(() => undefined)]);
  if (!index || copy.mtimeMs > index.mtimeMs) return;
  const later = new Date(index.mtimeMs + COARSEST_FILE_TIME_MS);
  await utimes(copyPath, later, later);
}
