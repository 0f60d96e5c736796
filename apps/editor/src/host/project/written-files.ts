import { stat } from "node:fs/promises";
import path from "node:path";
import type { ProjectFile } from "./project-files";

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

  async remember(rootPath: string, files: readonly ProjectFile[]): Promise<void> {
    for (const file of files) {
      const state = await fileState(rootPath, file);
      if (state) this.#files.set(file.path, { records: file.records, state });
    }
  }
}

async function fileState(rootPath: string, file: ProjectFile): Promise<string | undefined> {
  const found = await stat(path.join(rootPath, file.path)).catch(() => undefined);
  return found && [found.ino, found.size, found.mtimeMs].join(" ");
}
