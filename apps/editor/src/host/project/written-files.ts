import { stat } from "node:fs/promises";
import path from "node:path";
import { isDeepStrictEqual } from "node:util";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { ENGINE_VERSION } from "@halvane/shared/model/engine";
import { readJson } from "../files/read-json";
import { type ProjectFile, projectFiles } from "./project-files";
import { createIndex } from "./project-index";

interface WrittenFile {
  records: unknown;
  /** Tells the file from any other that may lie in its place later. */
  state: string;
}

/**
 * What this editor last wrote into a project, so that a save leaves files alone whose records are still the
 * same objects. The maps of a large project take seconds to write. A file that another program has changed
 * or removed meanwhile is written again.
 */
export class WrittenFiles {
  readonly #files = new Map<string, WrittenFile>();

  async outdated(rootPath: string, files: readonly ProjectFile[]): Promise<ProjectFile[]> {
    const states = await Promise.all(files.map((file) => fileState(rootPath, file)));
    return files.filter((file, index) => {
      const written = this.#files.get(file.path);
      return !written || written.records !== file.records || written.state !== states[index];
    });
  }

  async remember(rootPath: string, files: readonly ProjectFile[], changedBefore = Infinity): Promise<void> {
    for (const file of files) {
      const state = await fileState(rootPath, file, changedBefore);
      if (state) this.#files.set(file.path, { records: file.records, state });
    }
  }

  /** The files that a project was read from count too, if this version of the editor would write them alike. */
  async rememberOpened(indexPath: string, bundle: ProjectBundle, readSince: number): Promise<void> {
    const isCurrent = bundle.manifest.engineVersion === ENGINE_VERSION;
    const index = isCurrent && ((await readJson(indexPath)) as { files: unknown });
    if (!index || !isDeepStrictEqual(index.files, createIndex(bundle).files)) return;
    await this.remember(path.dirname(indexPath), projectFiles(bundle), readSince);
  }
}

async function fileState(
  rootPath: string,
  file: ProjectFile,
  changedBefore = Infinity,
): Promise<string | undefined> {
  const found = await stat(path.join(rootPath, file.path)).catch(() => undefined);
  if (!found || found.mtimeMs >= changedBefore) return undefined;
  return [found.ino, found.size, found.mtimeMs].join(" ");
}
