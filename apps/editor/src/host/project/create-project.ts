import { randomUUID } from "node:crypto";
import { constants } from "node:fs";
import { access, mkdir, readdir } from "node:fs/promises";
import path from "node:path";
import { ASSET_CATEGORIES } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { DEFAULT_SAMPLE_TITLE } from "@halvane/shared/model/engine";
import { HalvError } from "@halvane/shared/model/halv-error";
import type { ProjectCreationOptions, ProjectTemplate } from "@halvane/shared/model/project-options";
import { createProjectBundle } from "@halvane/shared/templates/new-project";
import { pathExists } from "../files/path-exists";
import {
  ATTRIBUTION_MANIFEST,
  copyStarterDocument,
  copyTemplateAssetReport,
  ORIGINAL_ART_LICENSE,
} from "../shipped/attribution";
import { copyGenrePackFiles } from "../shipped/genre-pack-files";
import type { ShippedContent, ShippedFiles } from "../shipped/shipped-files";
import { copyArtOfNewProject, copyShippedAssets, hasStarterArt } from "../shipped/starter-art";
import { safeFolderName } from "./folder-name";
import { checkBundle, saveProject } from "./save-project";

export interface CreatedProject {
  rootPath: string;
  bundle: ProjectBundle;
}

const PROJECT_FOLDERS = [
  "data",
  "maps",
  "events",
  "gui",
  ...ASSET_CATEGORIES.map((category) => `assets/${category}`),
  "plugins",
  "saves",
  "build",
];

const TEMPLATES_WITH_ART: readonly ProjectTemplate[] = [
  "starter-assets",
  "themed-starter-assets",
  "tobble-sample",
];

export async function createProject(
  parentFolder: string,
  options: ProjectCreationOptions,
  shipped: ShippedFiles,
): Promise<CreatedProject> {
  const parentPath = path.resolve(parentFolder);
  await access(parentPath, constants.W_OK);
  const rootPath = path.join(parentPath, safeFolderName(options.projectName));
  await refuseUsedFolder(rootPath);
  // Before any folder is made, so that a template that can't be built leaves nothing behind.
  const bundle = checkBundle(
    options.template === "tobble-sample"
      ? createNamedSample(options, shipped.content)
      : createProjectBundle(options),
  );

  await mkdir(rootPath, { recursive: true });
  for (const folder of PROJECT_FOLDERS) await mkdir(path.join(rootPath, folder), { recursive: true });
  if (TEMPLATES_WITH_ART.includes(options.template)) {
    await copyArtOfNewProject(rootPath, bundle.assets, shipped);
  }
  await copyGenrePackFiles(rootPath, options.genrePackId, shipped);
  await saveProject(rootPath, bundle, { backup: false });
  return { rootPath, bundle };
}

/** Creates the sample game under today's name, with all its art. */
export async function createSampleProject(
  parentFolder: string,
  shipped: ShippedFiles,
): Promise<CreatedProject> {
  const sample = requireSample(shipped.content);
  const today = new Date().toISOString().slice(0, 10);
  const { rootPath, bundle: created } = await createProject(
    parentFolder,
    { ...sample.createOptions(), projectName: `${DEFAULT_SAMPLE_TITLE} Sample ${today}` },
    shipped,
  );
  const { id, projectName, createdAt, modifiedAt } = created.manifest;
  const game = sample.createBundle();
  const bundle = checkBundle({
    ...game,
    manifest: { ...game.manifest, id, projectName, createdAt, modifiedAt },
  });
  const { templatesRoot } = shipped;
  if (templatesRoot !== undefined && (await hasStarterArt(templatesRoot))) {
    await copyShippedAssets(templatesRoot, rootPath, bundle.assets);
    await copyStarterDocument(templatesRoot, rootPath, ATTRIBUTION_MANIFEST);
    await copyStarterDocument(templatesRoot, rootPath, ORIGINAL_ART_LICENSE);
    await copyTemplateAssetReport(rootPath, true, shipped);
  }
  await saveProject(rootPath, bundle, { backup: false });
  return { rootPath, bundle };
}

async function refuseUsedFolder(rootPath: string): Promise<void> {
  if (!(await pathExists(rootPath)) || (await readdir(rootPath)).length === 0) return;
  throw new HalvError(
    "VALIDATION_FAILED",
    `The folder "${path.basename(rootPath)}" already exists and is not empty.`,
    "Choose a different project name or parent folder.",
  );
}

function createNamedSample(options: ProjectCreationOptions, content: ShippedContent): ProjectBundle {
  const sample = requireSample(content).createBundle();
  const now = new Date().toISOString();
  return {
    ...sample,
    manifest: {
      ...sample.manifest,
      id: randomUUID(),
      projectName: options.projectName,
      developer: options.developer || sample.manifest.developer,
      createdAt: now,
      modifiedAt: now,
    },
  };
}

function requireSample(content: ShippedContent): NonNullable<ShippedContent["sample"]> {
  if (!content.sample) throw new Error("The sample game is not part of this build yet.");
  return content.sample;
}
