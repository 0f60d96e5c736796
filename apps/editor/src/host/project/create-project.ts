import { randomUUID } from "node:crypto";
import { constants } from "node:fs";
import { access, readdir, rm } from "node:fs/promises";
import path from "node:path";
import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import { ASSET_CATEGORIES } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { DEFAULT_SAMPLE_TITLE } from "@halvane/shared/model/engine";
import { HalvError } from "@halvane/shared/model/halv-error";
import type { ProjectCreationOptions, ProjectTemplate } from "@halvane/shared/model/project-options";
import { finish } from "@halvane/shared/model/steps";
import { checkBundle } from "@halvane/shared/validation/check-bundle";
import type { ValidationMemory } from "@halvane/shared/validation/memory";
import { trustRecords } from "@halvane/shared/validation/schema-check";
import { makeFolder } from "../files/make-folder";
import { pathExists } from "../files/path-exists";
import { replaceFilesTogether } from "../files/replace-files-together";
import {
  ATTRIBUTION_MANIFEST,
  attributionReport,
  ORIGINAL_ART_LICENSE,
  starterDocument,
} from "../shipped/attribution";
import { copyGenrePackFiles } from "../shipped/genre-pack-files";
import type { ShippedContent, ShippedFiles } from "../shipped/shipped-files";
import { copyArtOfNewProject, hasStarterArt, shippedAssets } from "../shipped/starter-art";
import { safeFolderName } from "./folder-name";
import type { StoredState } from "./project-index";
import { saveProject } from "./save-project";
import { WrittenFiles } from "./written-files";

export interface CreatedProject {
  rootPath: string;
  bundle: ProjectBundle;
  /** As the project was saved, which is later than the bundle's own time. */
  known: StoredState;
  written: WrittenFiles;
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
  memory: ValidationMemory,
): Promise<CreatedProject> {
  const parentPath = path.resolve(parentFolder);
  await access(parentPath, constants.W_OK);
  const rootPath = path.join(parentPath, safeFolderName(options.projectName));
  await refuseUsedFolder(rootPath, "Choose a different project name or parent folder.");
  // Before any folder is made, so that a template that can't be built leaves nothing behind.
  const bundle =
    options.template === "tobble-sample"
      ? checkBundle(createNamedSample(options, shipped.content), memory)
      : createTrusted(options, memory);

  return wholeOrNothing(rootPath, async () => {
    await Promise.all(PROJECT_FOLDERS.map((folder) => makeFolder(path.join(rootPath, folder))));
    if (TEMPLATES_WITH_ART.includes(options.template)) {
      await copyArtOfNewProject(rootPath, bundle.assets, shipped);
    }
    await copyGenrePackFiles(rootPath, options.genrePackId, shipped);
    return saveCreated(rootPath, bundle);
  });
}

/** Half a project would only be in the way when its author has made room on the disk and tries again. */
async function wholeOrNothing<Result>(rootPath: string, work: () => Promise<Result>): Promise<Result> {
  try {
    return await work();
  } catch (error) {
    // The author needs to hear of the first failure only.
    await rm(rootPath, { recursive: true, force: true }).catch(() => undefined);
    throw error;
  }
}

/** Tests hold new projects to the form of their records; looking at the ten thousand of one takes a second. */
function createTrusted(options: ProjectCreationOptions, memory: ValidationMemory): ProjectBundle {
  const bundle = createProjectBundle(options);
  finish(trustRecords(bundle, memory));
  return bundle;
}

/** Creates the sample game under today's name, with all its art. */
export async function createSampleProject(
  parentFolder: string,
  shipped: ShippedFiles,
  memory: ValidationMemory,
): Promise<CreatedProject> {
  const { sample } = shipped.content;
  const today = new Date().toISOString().slice(0, 10);
  const projectName = `${DEFAULT_SAMPLE_TITLE} Sample ${today}`;
  // Its author did not choose the name.
  await refuseUsedFolder(
    path.resolve(parentFolder, safeFolderName(projectName)),
    "Open the project in it, or choose another folder for a fresh copy.",
  );
  const { rootPath, bundle: created } = await createProject(
    parentFolder,
    { ...sample.createOptions(), projectName },
    shipped,
    memory,
  );
  const { id, createdAt, modifiedAt } = created.manifest;
  const game = sample.createBundle();
  const bundle = checkBundle(
    { ...game, manifest: { ...game.manifest, id, projectName, createdAt, modifiedAt } },
    memory,
  );
  return wholeOrNothing(rootPath, async () => {
    const { templatesRoot } = shipped;
    if (templatesRoot !== undefined && (await hasStarterArt(templatesRoot))) {
      await replaceFilesTogether(rootPath, [
        ...(await shippedAssets(templatesRoot, bundle.assets)),
        ...(await starterDocument(templatesRoot, ATTRIBUTION_MANIFEST)),
        ...(await starterDocument(templatesRoot, ORIGINAL_ART_LICENSE)),
        ...(await attributionReport(rootPath, true, shipped)),
      ]);
    }
    return saveCreated(rootPath, bundle);
  });
}

async function saveCreated(rootPath: string, bundle: ProjectBundle): Promise<CreatedProject> {
  const written = new WrittenFiles();
  const saved = await saveProject(rootPath, bundle, { backup: false, written });
  return { rootPath, bundle, known: saved.bundle.manifest, written };
}

async function refuseUsedFolder(rootPath: string, remedy: string): Promise<void> {
  if (!(await pathExists(rootPath)) || (await readdir(rootPath)).length === 0) return;
  throw new HalvError(
    "VALIDATION_FAILED",
    `The folder "${path.basename(rootPath)}" already exists and is not empty. ${remedy}`,
    remedy,
  );
}

function createNamedSample(options: ProjectCreationOptions, content: ShippedContent): ProjectBundle {
  const sample = content.sample.createBundle();
  const now = new Date().toISOString();
  return {
    ...sample,
    manifest: {
      ...sample.manifest,
      id: randomUUID(),
      projectName: options.projectName,
      gameTitle: options.gameTitle,
      developer: options.developer || sample.manifest.developer,
      createdAt: now,
      modifiedAt: now,
    },
  };
}
