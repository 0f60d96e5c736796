import { createHash } from "node:crypto";
import { stat } from "node:fs/promises";
import path from "node:path";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { ENGINE_NAME, ENGINE_VERSION } from "@halvane/shared/model/engine";
import type { BuildResult, WebExportOptions } from "../../bridge/operations";
import { writeNewFile } from "../files/atomic-write";
import { jsonText } from "../files/json-text";
import { listRelativeFiles } from "../files/relative-files";
import type { BuildWork } from "./build-work";

export const MANIFEST_NAME = "build-manifest.json";

/**
 * Writes the manifest: every file of the build with its hash, so that anyone can check whether a copy is complete.
 */
export async function writeBuildManifest(
  folder: string,
  bundle: ProjectBundle,
  target: BuildResult["target"],
  { developmentBuild }: WebExportOptions,
  work: BuildWork,
) {
  work.start("Checking every file");
  const names = await listRelativeFiles(folder);
  refuseMissing(folder, names, work);
  const entries: { path: string; bytes: number; sha256: string }[] = [];
  for (const name of names) {
    const filePath = path.join(folder, name);
    const hash = createHash("sha256");
    for await (const chunk of work.read(filePath)) hash.update(chunk);
    const { size: bytes } = await stat(filePath);
    entries.push({ path: name.split(path.sep).join("/"), bytes, sha256: hash.digest("hex") });
  }
  const manifest = {
    engine: ENGINE_NAME,
    engineVersion: ENGINE_VERSION,
    projectId: bundle.manifest.id,
    projectVersion: bundle.manifest.gameVersion,
    builtAt: new Date().toISOString(),
    target,
    developmentBuild,
    files: entries,
  };
  await writeNewFile(path.join(folder, MANIFEST_NAME), jsonText(manifest));
  return entries;
}

/**
 * Throws if files are missing. Someone may have emptied the output folder during the build, and an incomplete game
 * must not look like a finished one.
 */
function refuseMissing(folder: string, names: readonly string[], work: BuildWork): void {
  const found = new Set(names.map((name) => path.join(folder, name)));
  const missing = work.copied.find((file) => !found.has(file));
  if (missing === undefined) return;
  throw new Error(
    `${path.relative(folder, missing)} was removed from the output folder during the build. Build again, and don't change the folder until the build is done.`,
  );
}
