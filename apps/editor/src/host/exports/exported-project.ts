import { mkdir, mkdtemp, readdir, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { createSmallProjectFiles } from "@halvane/shared/fixtures/small-project-files";
import type { WebExportOptions } from "../../bridge/operations";
import { listRelativeFiles } from "../files/relative-files";

/** For tests: files by their path below a folder. */
export type TestFiles = Readonly<Record<string, string | Uint8Array>>;

export async function writeFiles(folder: string, files: TestFiles): Promise<void> {
  for (const [name, content] of Object.entries(files)) {
    await mkdir(path.dirname(path.join(folder, name)), { recursive: true });
    await writeFile(path.join(folder, name), content);
  }
}

/** For tests: a project on the disk and a standalone runtime to export it with. */
export async function createExportedProject() {
  const folder = await mkdtemp(path.join(tmpdir(), "halvane-export-"));
  const rootPath = path.join(folder, "projects/willow");
  const runtimeDistPath = path.join(folder, "runtime");
  const outputDirectory = path.join(folder, "builds/out");
  await writeFiles(rootPath, createSmallProjectFiles());
  await writeFiles(runtimeDistPath, { "index.html": "<!doctype html>", "assets/game.js": "play()" });
  const options: WebExportOptions = {
    outputDirectory,
    developmentBuild: false,
    includeDebugTools: false,
    includeSourceMaps: false,
  };
  return { folder, rootPath, runtimeDistPath, outputDirectory, options, bundle: createSmallProject() };
}

export type ExportedProject = Awaited<ReturnType<typeof createExportedProject>>;

export async function sortedFiles(folder: string): Promise<string[]> {
  return (await listRelativeFiles(folder)).sort();
}

export async function isGone(folder: string): Promise<boolean> {
  return readdir(folder).then(
    () => false,
    () => true,
  );
}
