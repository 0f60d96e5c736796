import path from "node:path";
import { isDeepStrictEqual } from "node:util";
import type { GameMap } from "@halvane/shared/model/maps";
import { UnjoinedVersions } from "../files/joined-versions";
import { readJson } from "../files/read-json";
import {
  COARSEST_FILE_TIME_MS,
  type FileState,
  type FileTimes,
  fileState,
  freshState,
  isSameWriting,
} from "./file-state";
import { withoutTime } from "./join-index";
import { type ProjectFile, recordFiles, recordFilesIn } from "./project-files";
import { createIndex, PROJECT_FILENAME, type ProjectFileIndex } from "./project-index";
import type { ReadProject } from "./read-project";
import { areSameRecords } from "./same-records";

interface KnownFile {
  records: unknown;
  state: FileState;
  /** Nobody can have changed it since without another time of change. */
  isSettled: boolean;
}

interface WatchedFiles {
  files: ProjectFile[];
  /** Must be called once the files are in place. */
  written(): void;
}

/**
 * What lies in a project's files as far as its author knows. A save writes only what he has changed: the maps of a large
 * project take seconds to write, and what others have changed since stays. A file that is damaged or gone is written
 * again.
 *
 * A state is always taken where nobody else can have come between it and the records: before a file is read,
 * or while a new one still lies at its temporary place.
 */
export class WrittenFiles {
  readonly #known = new Map<string, KnownFile>();
  #index: ProjectFileIndex | undefined;
  /** Files that hold what others have written since, in the state in which that was found out. */
  readonly #others = new Map<string, FileState>();
  /** Those of them that the author has not been told about. */
  readonly #news = new Set<string>();

  /** As the author knows it; nothing before a project was read or written. */
  get index(): ProjectFileIndex | undefined {
    return this.#index;
  }

  /** The files that a project was read from. */
  noteRead({ bundle, files, states, startedAtMs }: ReadProject): void {
    const settledBefore = BigInt(startedAtMs - COARSEST_FILE_TIME_MS) * 1_000_000n;
    const readFrom = recordFilesIn(files);
    for (const [position, file] of recordFiles(bundle).entries()) {
      const state = readFrom[position] === file.path ? states.get(file.path) : undefined;
      this.#note(file, state, state !== undefined && state.changedAt < settledBefore);
    }
    const index = { ...createIndex(bundle), files };
    this.#note({ path: PROJECT_FILENAME, records: withoutTime(index) }, states.get(PROJECT_FILENAME));
    this.#index = index;
  }

  /** What lies in a file that was read before, if it is still in the same state. */
  recordsIn(filePath: string, state: FileState | undefined): unknown {
    const known = this.#known.get(filePath);
    return known?.isSettled && isDeepStrictEqual(known.state, state) ? known.records : undefined;
  }

  /**
   * Answers the files that hold something else than the author's records and have to be written. `storedMaps` are those
   * that the index in the folder names: another author may have deleted one.
   */
  async findOutdated(
    rootPath: string,
    files: readonly ProjectFile[],
    storedMaps: readonly string[],
  ): Promise<ProjectFile[]> {
    const deletedByOthers = new Set(this.#index?.files.maps.filter((file) => !storedMaps.includes(file)));
    const areOutdated = await Promise.all(
      files.map(async (file) => {
        const known = this.#known.get(file.path);
        if (!known || !areSameRecords(known.records, file.records)) return true;
        const found = await fileState(path.join(rootPath, file.path));
        return found ? !(await this.#mayStay(rootPath, file.path, found)) : !deletedByOthers.has(file.path);
      }),
    );
    return files.filter((_, position) => areOutdated[position]);
  }

  /** Takes note of files that are about to be written. */
  watch(files: readonly ProjectFile[], index: ProjectFileIndex): WatchedFiles {
    const newStates = new Map<ProjectFile, FileState | undefined>();
    return {
      files: files.map((file) => ({
        ...file,
        async write(temporaryPath) {
          await file.write(temporaryPath);
          newStates.set(file, await fileState(temporaryPath));
        },
      })),
      written: () => {
        for (const [file, state] of newStates) {
          this.#note(file, state);
          // What others have changed in the index is still in it.
          if (file.path !== PROJECT_FILENAME) this.#news.delete(file.path);
        }
        this.#index = index;
      },
    };
  }

  knows(filePath: string): boolean {
    return this.#known.has(filePath);
  }

  /** Whether another program has written a file since the author's editor did. */
  async holdsOthersWork(rootPath: string, filePath: string): Promise<boolean> {
    const known = this.#known.get(filePath);
    const found = known && (await freshState(path.join(rootPath, filePath)));
    return found !== undefined && !isSameWriting(known!.state, found);
  }

  /** For a file that is no longer there because the author has deleted its map. */
  forget(filePath: string): void {
    this.#known.delete(filePath);
  }

  /** Looks for files that others have changed. */
  async look(rootPath: string): Promise<void> {
    await Promise.all(
      [...this.#known.keys()].map(async (filePath) => {
        const found = await fileState(path.join(rootPath, filePath));
        if (found) await this.#mayStay(rootPath, filePath, found);
      }),
    );
  }

  /** Names the files that others have changed, each once. */
  takeNews(): string[] {
    const news = [...this.#news].sort();
    this.#news.clear();
    return news;
  }

  /** The files as the author knows them. */
  get times(): FileTimes {
    return Object.fromEntries(
      [...this.#known].map(([file, { state }]) => [
        file,
        [Number(state.size), Number(state.changedAt / 1_000_000n)],
      ]),
    );
  }

  /** Maps that had no file yet at those times. */
  mapsAddedSince(before: FileTimes): GameMap[] {
    const files = this.#index?.files.maps.filter((file) => !(file in before)) ?? [];
    return files.flatMap((file) => (this.#known.get(file)?.records as GameMap | undefined) ?? []);
  }

  /** Of a file whose records the author has not changed. */
  async #mayStay(rootPath: string, filePath: string, found: FileState): Promise<boolean> {
    const known = this.#known.get(filePath)!;
    if (isSameWriting(known.state, found) || isDeepStrictEqual(this.#others.get(filePath), found))
      return true;
    const stored = await readRecords(path.join(rootPath, filePath));
    if (stored === undefined) return false;
    if (areSameRecords(stored, known.records)) {
      // Somebody has gone back to it, or a disk rounds its times once it is unplugged.
      this.#known.set(filePath, { ...known, state: found, isSettled: false });
      return true;
    }
    this.#others.set(filePath, found);
    this.#news.add(filePath);
    return true;
  }

  #note(file: Omit<ProjectFile, "write">, state: FileState | undefined, isSettled = false): void {
    if (state === undefined) this.#known.delete(file.path);
    else this.#known.set(file.path, { records: file.records, state, isSettled });
  }
}

/** Answers nothing for a damaged file. Two versions that wait to be joined are no damage. */
async function readRecords(filePath: string): Promise<unknown> {
  try {
    const stored = Object(await readJson(filePath));
    if ("manifest" in stored) return withoutTime(stored);
    return stored.entries ?? stored.locales ?? ("layers" in stored ? stored : undefined);
  } catch (failure) {
    return failure instanceof UnjoinedVersions ? failure : undefined;
  }
}
