import path from "node:path";
import type { AssetCategory } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { HalvError } from "@halvane/shared/model/halv-error";
import type { ProjectCreationOptions } from "@halvane/shared/model/project-options";
import type {
  BackupResult,
  ExternalSheet,
  ImportedAssetFile,
  OpenedProject,
  SheetExportResult,
  VisualMigrationResult,
} from "../../bridge/operations";
import { readAssetDataUrl } from "../assets/asset-data-url";
import { createAssetPng, writeAssetPng } from "../assets/asset-pngs";
import { importAssets } from "../assets/import-assets";
import { exportSpriteSheet, readExternalSheet } from "../assets/sprite-sheets";
import { finishInterruptedReplacements } from "../files/replace-files-together";
import { TaskQueue } from "../files/task-queue";
import { copyGenrePackIntoProject } from "../shipped/genre-pack-files";
import { migrateLegacyPlaceholderVisuals } from "../shipped/legacy-visual-migration";
import { SHIPPED_CONTENT, type ShippedContent, type ShippedFiles } from "../shipped/shipped-files";
import { copyStarterArtIntoProject } from "../shipped/starter-art";
import { createBackup } from "./backups";
import { type CreatedProject, createProject, createSampleProject } from "./create-project";
import { findIndexFile, readProject } from "./read-project";
import {
  checkRecoverable,
  discardRecoveryCopy,
  hasNewerRecovery,
  readRecoveryCopy,
  writeRecoveryCopy,
} from "./recovery-copy";
import { checkBundle, saveProject } from "./save-project";

/**
 * Knows which project is open and does everything that touches its folder.
 *
 * Requests that write run one after another, each on the folder that was open when it arrived.
 */
export class ProjectService {
  readonly #shipped: ShippedFiles;
  #current: { rootPath: string; projectId: string } | undefined;
  readonly #writes = new TaskQueue();

  constructor(templatesRoot?: string, content: ShippedContent = SHIPPED_CONTENT) {
    this.#shipped = { templatesRoot, content };
  }

  get currentRootPath(): string | undefined {
    return this.#current?.rootPath;
  }

  requireRoot(): string {
    if (!this.#current) {
      throw new HalvError(
        "MISSING_FILE",
        "No project is open.",
        "Create or open a project before using this command.",
      );
    }
    return this.#current.rootPath;
  }

  createProject(parentFolder: string, options: ProjectCreationOptions): Promise<OpenedProject> {
    return this.#writes.run(async () =>
      this.#openCreated(await createProject(parentFolder, options, this.#shipped)),
    );
  }

  createSampleProject(parentFolder: string): Promise<OpenedProject> {
    return this.#writes.run(async () =>
      this.#openCreated(await createSampleProject(parentFolder, this.#shipped)),
    );
  }

  /** Takes the index file or the project folder. */
  openProject(projectPath: string): Promise<OpenedProject> {
    return this.#writes.run(async () => {
      const indexPath = findIndexFile(projectPath);
      const rootPath = path.dirname(indexPath);
      await finishInterruptedReplacements(rootPath);
      const bundle = await readProject(indexPath);
      const recoveryAvailable = await hasNewerRecovery(rootPath, indexPath);
      this.#current = { rootPath, projectId: bundle.manifest.id };
      return { rootPath, bundle, recoveryAvailable };
    });
  }

  async saveProject(bundle: unknown, expectedRootPath?: string): Promise<void> {
    const checked = checkBundle(bundle);
    const rootPath = this.#rootFor(checked.manifest.id, expectedRootPath);
    await this.#writes.run(() => saveProject(rootPath, checked, { backup: true }));
  }

  async writeRecovery(bundle: unknown, expectedRootPath?: string): Promise<void> {
    const projectId = checkRecoverable(bundle);
    const rootPath = this.#rootFor(projectId, expectedRootPath);
    await this.#writes.run(() => writeRecoveryCopy(rootPath, bundle));
  }

  async restoreRecovery(expectedRootPath?: string): Promise<ProjectBundle> {
    const rootPath = this.#rootFor(undefined, expectedRootPath);
    return this.#writes.run(() => readRecoveryCopy(rootPath));
  }

  async discardRecovery(expectedRootPath?: string): Promise<void> {
    const rootPath = this.#rootFor(undefined, expectedRootPath);
    await this.#writes.run(() => discardRecoveryCopy(rootPath));
  }

  async createBackup(): Promise<BackupResult> {
    const rootPath = this.requireRoot();
    return this.#writes.run(async () => {
      await finishInterruptedReplacements(rootPath);
      return createBackup(rootPath);
    });
  }

  async migrateLegacyPlaceholderVisuals(
    bundle: unknown,
    expectedRootPath?: string,
  ): Promise<VisualMigrationResult> {
    const checked = checkBundle(bundle);
    const rootPath = this.#rootFor(checked.manifest.id, expectedRootPath);
    return this.#writes.run(() => migrateLegacyPlaceholderVisuals(rootPath, checked, this.#shipped));
  }

  async importAssets(sourcePaths: readonly string[], category: AssetCategory): Promise<ImportedAssetFile[]> {
    const rootPath = this.requireRoot();
    return this.#writes.run(() => importAssets(rootPath, sourcePaths, category));
  }

  async readAssetDataUrl(relativePath: string): Promise<string> {
    return readAssetDataUrl(this.requireRoot(), relativePath, this.#shipped);
  }

  async writeAssetPng(relativePath: string, base64: string): Promise<void> {
    const rootPath = this.requireRoot();
    await this.#writes.run(() => writeAssetPng(rootPath, relativePath, base64));
  }

  async createAssetPng(
    category: "sprites" | "portraits",
    fileStem: string,
    base64: string,
  ): Promise<{ relativePath: string }> {
    const rootPath = this.requireRoot();
    return this.#writes.run(() => createAssetPng(rootPath, category, fileStem, base64));
  }

  async exportSpriteSheet(
    relativePath: string,
    outputFolder: string,
    manifestJson: string,
  ): Promise<SheetExportResult> {
    return exportSpriteSheet(this.requireRoot(), relativePath, outputFolder, manifestJson);
  }

  readExternalSheet(filePath: string): Promise<ExternalSheet> {
    return readExternalSheet(filePath);
  }

  async copyGenrePackIntoProject(packId: string): Promise<{ files: number }> {
    const rootPath = this.requireRoot();
    return this.#writes.run(() => copyGenrePackIntoProject(rootPath, packId, this.#shipped));
  }

  async copyStarterArtIntoProject(assetIds: readonly string[]): Promise<{ files: number }> {
    const rootPath = this.requireRoot();
    return this.#writes.run(() => copyStarterArtIntoProject(rootPath, assetIds, this.#shipped));
  }

  #openCreated({ rootPath, bundle }: CreatedProject): OpenedProject {
    this.#current = { rootPath, projectId: bundle.manifest.id };
    return { rootPath, bundle, recoveryAvailable: false };
  }

  /**
   * The open project's folder, if it is the one that the page means. A page that names no folder is
   * recognised by the id of the project that it sends.
   */
  #rootFor(projectId: string | undefined, expectedRootPath: string | undefined): string {
    const rootPath = this.requireRoot();
    const isMeant =
      expectedRootPath === undefined
        ? projectId === undefined || projectId === this.#current?.projectId
        : path.resolve(expectedRootPath) === rootPath;
    if (!isMeant) {
      throw new HalvError(
        "PERMISSION_DENIED",
        "Another project has been opened meanwhile, so its files were left alone.",
        "Open the first project again to go on with it.",
      );
    }
    return rootPath;
  }
}
