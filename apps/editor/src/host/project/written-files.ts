import { stat } from "node:fs/promises";
import path from "node:path";
import { isDeepStrictEqual } from "node:util";
import { ENGINE_VERSION } from "@halvane/shared/model/engine";
import { type ProjectFile, projectFiles } from "./project-files";
import { createIndex } from "./project-index";
import type { ReadProject } from "./read-project";

interface KnownFile {
  records: unknown;
  state: string;
}

/**
 * What lies in a project's files as far as this editor knows, so that a save leaves files alone whose records
 * are still the same objects. The maps of a large project take seconds to write. A file that another program
 * has changed, replaced or removed meanwhile is written again.
 *
 * A state is always taken where nobody else can have come between it and the records: before a file is read,
 * or while a new one still lies at its temporary place. Whatever fails later, a file in another state counts
 * as unknown.
 */
export class WrittenFiles {
  readonly #known = new Map<string, KnownFile>();

  /** The files that a project was read from, if this version of the editor would write them alike. */
  noteRead({ bundle, files, states }: ReadProject): void {
    const isCurrent = bundle.manifest.engineVersion === ENGINE_VERSION;
    if (!isCurrent || !isDeepStrictEqual(files, createIndex(bundle).files)) return;
    for (const file of projectFiles(bundle)) this.#note(file, states.get(file.path));
  }

  /** Those of the files that must be written; each is known from when it is. */
  async outdated(rootPath: string, files: readonly ProjectFile[]): Promise<ProjectFile[]> {
    const states = await Promise.all(files.map((file) => fileState(path.join(rootPath, file.path))));
    return files
      .filter((file, position) => {
        const known = this.#known.get(file.path);
        return known === undefined || known.records !== file.records || known.state !== states[position];
      })
      .map((file) => ({
        ...file,
        write: async (temporaryPath) => {
          await file.write(temporaryPath);
          this.#note(file, await fileState(temporaryPath));
        },
      }));
  }

  #note(file: ProjectFile, state: string | undefined): void {
    if (state === undefined) this.#known.delete(file.path);
    else this.#known.set(file.path, { records: file.records, state });
  }
}

/** Tells a file from any other that may lie in its place later; moving it changes nothing. */
export async function fileState(filePath: string): Promise<string | undefined> {
  const found = await stat(filePath, { bigint: true }).catch(() => undefined);
  return found && [found.ino, found.size, found.mtimeNs].join(" ");
}
