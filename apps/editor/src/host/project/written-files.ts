import path from "node:path";
import { isDeepStrictEqual } from "node:util";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { isRecord } from "@halvane/shared/model/is-record";
import type { GameMap } from "@halvane/shared/model/maps";
import {
  COARSEST_FILE_TIME_MS,
  type FileState,
  fileState,
  freshState,
  isSameWriting,
} from "../files/file-state";
import { MergeConflict } from "../files/merge-conflict";
import { isOutOfReach, readJson } from "../files/read-json";
import { mergeIndex, withoutTime } from "./merge-index";
import { mergeWork } from "./merge-work";
import { bundleOf, type ProjectFile, projectFile, recordFiles, recordFilesIn } from "./project-files";
import {
  createIndex,
  LOCALES_FILE,
  PROJECT_FILENAME,
  type ProjectFileIndex,
  RECORD_FILES,
  type RecordKind,
} from "./project-index";
import type { ReadProject } from "./read-project";
import { areSameRecords } from "./same-records";

interface StoredFile {
  records: unknown;
  /** Nothing for a file that is damaged or gone: the records are what it held. */
  state: FileState | undefined;
  isDamaged?: boolean;
  /** Nobody can have changed it since without another time of change. */
  isSettled: boolean;
}

type RecordsByFile = ReadonlyMap<string, unknown>;

/**
 * What lies in a project's files, and what its author knows of it. A save writes only what he has changed: the maps of a
 * large project take seconds to write, and what others have changed since stays. A file that is damaged or gone is
 * written again.
 *
 * A state is always taken where nobody else can have come between it and the records: before a file is read,
 * or while a new one still lies at its temporary place.
 */
export class WrittenFiles {
  /** As the author's editor last read or wrote it, without what others have written since. */
  #known: RecordsByFile = new Map();
  readonly #stored = new Map<string, StoredFile>();
  /** By any index since the project was read: a map that others have deleted stays deleted. */
  #listedMaps: readonly string[] = [];
  /** Maps in the index whose files weren't there when the project was read: a cloud service may deliver them later. */
  #missingMaps: readonly string[] = [];
  /** Files with something of others that the author doesn't have. */
  readonly #news = new Set<string>();
  #isNewsTold = true;

  /** As the author knows it; nothing before a project was read or written. */
  get index(): ProjectFileIndex | undefined {
    return this.#known.get(PROJECT_FILENAME) as ProjectFileIndex | undefined;
  }

  /** The files that a project was read from. */
  noteRead({ bundle, files, listedMaps, missingMaps, states, startedAtMs }: ReadProject): void {
    const settledBefore = BigInt(startedAtMs - COARSEST_FILE_TIME_MS) * 1_000_000n;
    this.#known = recordsByFile(bundle, { ...createIndex(bundle), files });
    this.#listedMaps = listedMaps;
    this.#missingMaps = missingMaps;
    const readFrom = [...recordFilesIn(files), PROJECT_FILENAME];
    for (const [position, [file, records]] of [...this.#known].entries()) {
      const state = readFrom[position] === file ? states.get(file) : undefined;
      const isSettled = state !== undefined && state.changedAt < settledBefore;
      if (state) this.#stored.set(file, { records, state, isSettled });
    }
  }

  /** What lies in a file that was read before, if it is still in the same state. */
  recordsIn(filePath: string, state: FileState | undefined): unknown {
    const stored = this.#stored.get(filePath);
    return stored?.isSettled && isDeepStrictEqual(stored.state, state) ? stored.records : undefined;
  }

  /** Maps that the index has named since the author's editor read it, and that `index` doesn't name. */
  mapsMissingIn(index: ProjectFileIndex): string[] {
    return this.#listedMaps.filter((file) => !index.files.maps.includes(file));
  }

  /**
   * Answers the files that have to be written, with what others have written into them. `onReplaced` is told of what both
   * have changed.
   */
  async findOutdated(
    rootPath: string,
    files: readonly ProjectFile[],
    deletedByOthers: readonly string[],
    onReplaced: (file: string, replaced: unknown) => void,
  ): Promise<ProjectFile[]> {
    const outdated = files.map(async ({ path: file, records: own }) => {
      const known = this.#known.get(file);
      const isChanged = !areSameRecords(known, own);
      if (isChanged && this.index) await this.#look(rootPath, file, freshState);
      const { records: stored, state } = this.#stored.get(file) ?? { records: known };
      if (isChanged && stored instanceof MergeConflict) throw stored;
      const others = state || !deletedByOthers.includes(file) ? stored : undefined;
      const records = mergeFile(file, known, own, others, (replaced) => onReplaced(file, replaced));
      const isThere = records === undefined || (state && areSameRecords(records, stored));
      return isThere ? [] : [projectFile(file, records)];
    });
    return (await Promise.all(outdated)).flat();
  }

  /**
   * Takes note of files that are about to be written, for an author who knows those of `bundle`. `written` must be called
   * once they are in place.
   */
  watch(files: readonly ProjectFile[], bundle: ProjectBundle, index: ProjectFileIndex) {
    const newStates = new Map<ProjectFile, FileState | undefined>();
    return {
      files: files.map((file) => ({
        ...file,
        async write(temporaryPath: string) {
          await file.write(temporaryPath);
          newStates.set(file, await fileState(temporaryPath));
        },
      })),
      written: () => {
        for (const [{ path: file, records }, state] of newStates) {
          this.#stored.set(file, { records, state, isSettled: false });
        }
        this.#known = recordsByFile(bundle);
        this.#listedMaps = [...new Set([...this.#listedMaps, ...index.files.maps])];
        for (const file of this.#news) if (this.#isAsKnown(file)) this.#news.delete(file);
      },
    };
  }

  /** Whether a file holds what the author knows, and nothing else. */
  async holdsKnown(rootPath: string, file: string): Promise<boolean> {
    await this.#look(rootPath, file, freshState);
    return this.#stored.get(file)?.state !== undefined && this.#isAsKnown(file);
  }

  /** Those that a save writes again although something lies there, perhaps of another program. */
  get damaged(): string[] {
    return [...this.#stored].filter(([, { isDamaged }]) => isDamaged).map(([file]) => file);
  }

  /** For the file of a map that the author has deleted. */
  forget(file: string): void {
    this.#stored.delete(file);
    this.#news.delete(file);
  }

  /** Looks for files that others have changed, and for missing maps that have arrived. */
  async look(rootPath: string): Promise<void> {
    // What can't be read now is only needed once its author has changed it, too.
    const files = new Set([...this.#stored.keys(), ...this.#missingMaps]);
    await Promise.all([...files].map((file) => this.#look(rootPath, file).catch(() => {})));
  }

  /** Names all files that others have changed, once after each of their changes. */
  takeNews(): string[] {
    const news = this.#isNewsTold ? [] : [...this.#news].sort();
    this.#isNewsTold = true;
    return news;
  }

  /** Of the files that the author has changed, what he has begun with; null where there was none. */
  changedFrom(bundle: ProjectBundle): Record<string, unknown> {
    // Unsaved work may lack anything.
    const own = recordsByFile({ ...bundle, maps: bundle.maps.filter(isRecord) as GameMap[] });
    const changed = filesIn(this.#known, own).filter(
      (file) => !areSameRecords(this.#known.get(file), own.get(file)),
    );
    return Object.fromEntries(changed.map((file) => [file, this.#known.get(file) ?? null]));
  }

  /**
   * Puts unsaved work into the project as it was read now. `changedFrom` is what its author began with; earlier versions of
   * the editor kept none, and if the project was saved since, whatever differs counts as changed by both. What others have
   * changed, too, is as he left it, and his next save tells of it.
   */
  restore(
    unsaved: ProjectBundle,
    changedFrom: Record<string, unknown> | undefined,
    savedSince: boolean,
  ): ProjectBundle {
    const now = this.#known;
    const own = recordsByFile(unsaved);
    const nothing = new Map([[PROJECT_FILENAME, { ...this.index, manifest: {} }]]);
    const unchanged = savedSince ? nothing : [...now].filter(([file]) => own.has(file));
    const before = new Map<string, unknown>(changedFrom ? own : unchanged);
    for (const [file, records] of Object.entries(changedFrom ?? {})) before.set(file, records ?? undefined);
    // What he has deleted is one thing: he is told if others have changed anything in it.
    this.#known = mergeFiles(own, before, now, "deleted");
    const joined = mergeFiles(before, own, now);
    const { manifest, files } = joined.get(PROJECT_FILENAME) as ProjectFileIndex;
    const lists = Object.entries(RECORD_FILES).map(([kind, file]) => [kind, joined.get(file)]);
    return bundleOf(
      { ...manifest, modifiedAt: unsaved.manifest.modifiedAt },
      files.maps.map((file) => joined.get(file)),
      Object.fromEntries(lists) as Record<RecordKind, unknown[]>,
      joined.get(LOCALES_FILE),
    ) as ProjectBundle;
  }

  #isAsKnown(file: string): boolean {
    return areSameRecords(this.#stored.get(file)?.records, this.#known.get(file));
  }

  async #look(rootPath: string, file: string, stateOf = fileState): Promise<void> {
    const stored = this.#stored.get(file);
    const filePath = path.join(rootPath, file);
    const state = await stateOf(filePath);
    if (state && stored?.state && isSameWriting(stored.state, state)) return;
    const found = state && (await readRecords(filePath));
    if (found === undefined) {
      // Two versions that waited to be joined are nothing to write again.
      if (stored?.records instanceof MergeConflict) this.#stored.delete(file);
      else if (stored)
        this.#stored.set(file, { ...stored, state: undefined, isDamaged: state !== undefined });
      return;
    }
    // Somebody may have gone back to it, or a disk rounds its times once it is unplugged.
    const isSame = areSameRecords(found, stored?.records);
    this.#stored.set(file, { records: isSame ? stored!.records : found, state, isSettled: false });
    if (isSame) return;
    if (this.#isAsKnown(file)) this.#news.delete(file);
    else {
      this.#news.add(file);
      this.#isNewsTold = false;
    }
  }
}

function recordsByFile(bundle: ProjectBundle, index = createIndex(bundle)): RecordsByFile {
  const files = recordFiles(bundle).map(({ path: file, records }) => [file, records] as const);
  return new Map([...files, [PROJECT_FILENAME, withoutTime(index)]]);
}

const filesIn = (...projects: RecordsByFile[]) => [
  ...new Set(projects.flatMap((files) => [...files.keys()])),
];

/** A project has one theme: two that were put in its place are no list. */
function mergeFile(
  file: string,
  before: unknown,
  own: unknown,
  others: unknown,
  onReplaced?: (replaced: unknown) => void,
  added?: unknown,
): unknown {
  if (file !== RECORD_FILES.visualThemes) return mergeWork(before, own, others, onReplaced, added);
  const [was, mine, theirs] = [before, own, others].map((themes) =>
    Array.isArray(themes) ? themes[0] : themes,
  );
  return mergeWork(was, mine, theirs, onReplaced) === mine ? own : others;
}

function mergeFiles(
  before: RecordsByFile,
  own: RecordsByFile,
  others: RecordsByFile,
  added?: unknown,
): RecordsByFile {
  const join = (file: string) =>
    mergeFile(file, before.get(file), own.get(file), others.get(file), undefined, added);
  const joined = new Map(
    filesIn(before, own, others)
      .map((file) => [file, join(file)] as const)
      .filter(([, records]) => records !== undefined),
  );
  const indexes = [before, own, others].map((files) => files.get(PROJECT_FILENAME) as ProjectFileIndex);
  const maps = indexes.flatMap(({ files }) => files.maps).filter((file) => joined.has(file));
  const [was, mine, theirs] = indexes as [ProjectFileIndex, ProjectFileIndex, ProjectFileIndex];
  return joined.set(PROJECT_FILENAME, mergeIndex(was, mine, theirs, new Set(maps)));
}

/** Answers nothing for a damaged file, and fails for one out of reach. Two versions that wait to be joined are no damage. */
async function readRecords(filePath: string): Promise<unknown> {
  try {
    const stored = Object(await readJson(filePath));
    if ("manifest" in stored) return withoutTime(stored);
    return stored.entries ?? stored.locales ?? ("layers" in stored ? stored : undefined);
  } catch (failure) {
    if (isOutOfReach(failure)) throw failure;
    return failure instanceof MergeConflict ? failure : undefined;
  }
}
