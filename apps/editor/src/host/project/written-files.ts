import { stat } from "node:fs/promises";
import path from "node:path";
import { isDeepStrictEqual } from "node:util";
import { ENGINE_VERSION } from "@halvane/shared/model/engine";
import { type ProjectFile, projectFiles } from "./project-files";
import { createIndex } from "./project-index";
import type { ReadProject } from "./read-project";

/** Tells a file from any other that may lie in its place later; moving it changes nothing. */
export interface FileState {
  inode: bigint;
  size: bigint;
  changedAt: bigint;
}

interface KnownFile {
  records: unknown;
  state: FileState;
  /** Nobody can have changed it since without another time of change. */
  isSettled: boolean;
}

/** Some disks tell times no finer than this. */
export const COARSEST_FILE_TIME_MS = 2000;

interface FilesToWrite {
  files: ProjectFile[];
  /** Some of the project's files hold what another program wrote there. */
  hasOthersWork: boolean;
  /** Must be called once the files are in place. */
  written(): void;
}

/**
 * What lies in a project's files as far as this editor knows, so that a save leaves files alone whose records
 * are still the same objects. The maps of a large project take seconds to write. A file that another program
 * has changed, replaced or removed meanwhile is written again.
 *
 * A state is always taken where nobody else can have come between it and the records: before a file is read,
 * or while a new one still lies at its temporary place.
 */
export class WrittenFiles {
  readonly #known = new Map<string, KnownFile>();

  /** The files that a project was read from, if this version of the editor would write them alike. */
  noteRead({ bundle, files, states, startedAtMs }: ReadProject): void {
    const isCurrent = bundle.manifest.engineVersion === ENGINE_VERSION;
    if (!isCurrent || !isDeepStrictEqual(files, createIndex(bundle).files)) return;
    const settledBefore = BigInt(startedAtMs - COARSEST_FILE_TIME_MS) * 1_000_000n;
    for (const file of projectFiles(bundle)) {
      const state = states.get(file.path);
      this.#note(file, state, state !== undefined && state.changedAt < settledBefore);
    }
  }

  /** What lies in a file that was read before, if it is still in the same state. */
  recordsIn(filePath: string, state: FileState | undefined): unknown {
    const known = this.#known.get(filePath);
    return known?.isSettled && isDeepStrictEqual(known.state, state) ? known.records : undefined;
  }

  async compare(rootPath: string, files: readonly ProjectFile[]): Promise<FilesToWrite> {
    const states = await Promise.all(files.map((file) => fileState(path.join(rootPath, file.path))));
    const isCurrent = (file: ProjectFile, position: number) => {
      const known = this.#known.get(file.path);
      return known?.records === file.records && isDeepStrictEqual(known?.state, states[position]);
    };
    const holdsOthersWork = (file: ProjectFile, position: number) => {
      const known = this.#known.get(file.path)?.state;
      const found = states[position];
      // Some disks give their files new inode numbers from time to time.
      return known && found && (known.size !== found.size || known.changedAt !== found.changedAt);
    };

    const newStates = new Map<ProjectFile, FileState | undefined>();
    return {
      hasOthersWork: files.some(holdsOthersWork),
      files: files
        .filter((file, position) => !isCurrent(file, position))
        .map((file) => ({
          ...file,
          async write(temporaryPath) {
            await file.write(temporaryPath);
            newStates.set(file, await fileState(temporaryPath));
          },
        })),
      written: () => {
        for (const [file, state] of newStates) this.#note(file, state);
      },
    };
  }

  #note(file: ProjectFile, state: FileState | undefined, isSettled = false): void {
    if (state === undefined) this.#known.delete(file.path);
    else this.#known.set(file.path, { records: file.records, state, isSettled });
  }
}

export async function fileState(filePath: string): Promise<FileState | undefined> {
  const found = await stat(filePath, { bigint: true }).catch(() => undefined);
  return found && { inode: found.ino, size: found.size, changedAt: found.mtimeNs };
}
