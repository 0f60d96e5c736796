import type { PlaceholderVisualReport } from "@halvane/shared/content/migrations/visual-report";
import type { AssetCategory, AssetType } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { PackedCells } from "@halvane/shared/model/cell-lists";
import type { PluginContributions, PluginManifest } from "@halvane/shared/model/plugins";
import type { ProjectCreationOptions } from "@halvane/shared/model/project-options";
import type { PluginDiagnostic } from "@halvane/shared/plugins/plugin-files";
import type { ValidationIssue } from "@halvane/shared/validation/validate-project";
import type { CellRuns } from "./cell-runs";
import type { DesktopPlatform } from "./desktop-export-naming";
import type { ValueChange } from "./value-changes";

/** A recovery copy that is offered when a project opens. */
export interface RecoveryOffer {
  /** When it was written, in ISO format. */
  writtenAt: string;
  /** Whether the project has since been saved without these changes. */
  savedSince: boolean;
  /**
   * The number of further recovery copies from closed editors. After this one is saved or discarded, the next opening
   * offers another one.
   */
  others: number;
  /** False if the copy only has painted pixels, and no changes to the project. */
  holdsProject: boolean;
  /** When a newer, unreadable copy was written, in ISO format. It is offered after the readable ones. */
  damagedAt?: string;
}

/** Messages for the author about a save. */
export interface SaveNotes {
  /** Others have changed files, and the window still shows the old versions. */
  news?: string;
  /** How conflicts with other people's changes to the same records and maps were settled. */
  replaced?: string;
  /** Why the save has no backup, or an incomplete one. */
  withoutBackup?: string;
}

export interface PaintedSheet {
  path: string;
  width: number;
  height: number;
}

/** A painted part of a sheet. */
export interface PaintedSquare {
  sheet: PaintedSheet;
  x: number;
  y: number;
  width: number;
  height: number;
  /** The current pixels, four bytes each: red, green, blue and opacity. */
  pixels: Uint8Array;
  /**
   * The pixels in the sheet's file. Where `pixels` and `before` are the same, nothing was painted. Recovery copies
   * from earlier versions of the editor lack this: they contain the whole square.
   */
  before?: Uint8Array;
}

/** The painted pixels of a recovery copy, or a part of them. */
export interface RecoveredPixels {
  /** The squares, sheet by sheet. */
  squares: PaintedSquare[];
  /** A sentence for each part that could not be restored, by this request or by the last `restoreRecovery`. */
  losses: string[];
  /** The number of squares that have been read, out of `count`. Pass it as `first` to get the next ones. */
  next: number;
  count: number;
}

export interface OpenedProject {
  /** The absolute path of the project folder. */
  rootPath: string;
  bundle: ProjectBundle;
  recoveryAvailable: boolean;
  recovery?: RecoveryOffer;
  /** Whether another running editor has unsaved changes, which are not offered here. */
  othersAreAtWork?: boolean;
  /** Whether others have replaced changes that the author had saved here, and no message has reported it yet. */
  lacksOwnWork?: boolean;
  /**
   * Set if this is the previously open project in another folder, because the original folder was moved or is
   * write-protected.
   */
  moved?: {
    from: string;
    /** Whether others have changed the project since it was opened in the original folder. */
    hasChanged: boolean;
  };
  /** Maps that the project lists, but whose files are missing. */
  missingMaps?: string[];
  /**
   * Map files that the project doesn't list, because the maps were deleted. In a folder where the editor has never
   * saved, this is only a guess.
   */
  unnamedMaps?: string[];
  /** Conflicted copies of the project's files, created by cloud services. */
  copiedFiles?: string[];
  /** Whether one of these copies has other project settings. */
  hasCopiedSettings?: boolean;
  /** The id of the host's copy of the bundle, for the first `ProjectUpdate`. */
  copyId?: string;
}

/** Cells of a large map. The project has `name` as a placeholder for them. */
export interface CellsAhead {
  name: string;
  cells: PackedCells | CellRuns;
}

/**
 * A project sent to the host. The host keeps a copy under `copyId`, so that the next update only has to contain the
 * changes since (`change` is missing if there are none). If the host no longer has the copy that an update is based
 * on, it rejects the update with `UNKNOWN_COPY`.
 */
export type ProjectUpdate =
  { copyId: string; bundle: ProjectBundle } | { copyId: string; basedOn: string; change?: ValueChange };

export const UNKNOWN_COPY = "The project must be sent as a whole.";

/** The error for painted pixels if another program has written the sheet since it was read. */
export const SHEET_CHANGED = "The sheet's file has changed.";
/**
 * Part of the error if the project's folder may have been replaced by another one. Nothing is written there until the
 * author confirms that it is the right one.
 */
export const FOLDER_IN_QUESTION = "Save again to confirm the folder.";
export const ASSET_IS_GONE = "That asset does not exist in this project.";

export interface BackupResult {
  backupPath: string;
  createdAt: string;
}

export interface PackCopyResult {
  /** The number of added files. */
  files: number;
  /** The number of replaced files, and the backup that contains their changed versions. */
  replaced?: { files: number; backupPath: string };
}

export interface VisualMigrationResult {
  /** The migrated bundle, already saved. */
  bundle: ProjectBundle;
  report: PlaceholderVisualReport;
  backupPath: string;
  copiedFiles: number;
  replacedLegacyFiles: number;
  /** Project-relative paths of files that were left unchanged. */
  preservedConflicts: string[];
}

export interface AssetFile {
  mimeType: string;
  bytes: Uint8Array;
}

/** A file dropped from another program's window: the page has its content, but not its path. */
export interface DroppedFile {
  name: string;
  bytes: Uint8Array;
}

export interface ImportedAssetFile {
  /** The chosen file's name without its extension. */
  name: string;
  relativePath: string;
  type: AssetType;
  category: AssetCategory;
  mimeType: string;
  /** The path of an existing file with the same content, if the category folder has one. */
  duplicateOf?: string;
}

export interface ImportedFiles {
  files: ImportedAssetFile[];
  /** Names of chosen files that a game can't use. */
  leftOut: string[];
}

export interface SheetExportResult {
  imagePath: string;
  manifestPath: string;
  /** A copy of the picture that the export has replaced, if that was edited after the last export. */
  keptPath?: string;
}

export interface ExternalSheet {
  path: string;
  fileName: string;
  dataUrl: string;
  /** The text of the sidecar file beside the sheet, if there is a readable one. */
  manifestJson?: string;
}

export interface RecentProject {
  path: string;
  name: string;
  lastOpenedAt: string;
}

export interface AppInfo {
  name: string;
  version: string;
  platform: string;
  privacySummary: string;
}

export interface WebExportOptions {
  outputDirectory: string;
  developmentBuild: boolean;
  includeDebugTools: boolean;
  includeSourceMaps: boolean;
}

export interface DesktopExportOptions extends WebExportOptions {
  platform: DesktopPlatform;
  /** The desktop runtime's folder; the editor's own runtime if undefined. */
  desktopRuntimePath?: string;
}

export interface BuildResult {
  outputDirectory: string;
  filesWritten: number;
  manifestPath: string;
  issues: ValidationIssue[];
  target: "web" | DesktopPlatform;
  /** The file that the player opens, relative to the output folder. */
  launcherPath: string;
  launchInstruction: string;
  /** Instructions for players who get the zipped folder. */
  firstStart: string[];
  warnings: string[];
}

export interface BuildProgress {
  /** The current step, as shown to the author. */
  step: string;
  /** From 0 to 1. */
  share: number;
}

export interface DesktopExportSupport {
  hostPlatform: DesktopPlatform | null;
  hostShellAvailable: boolean;
}

type UpdateConsent = "unset" | "granted" | "declined";

export interface UpdateCheckState {
  hasSource: boolean;
  feedUrl: string;
  consent: UpdateConsent;
  lastUpdateCheckAt?: string;
  lastAnnouncedVersion?: string;
  currentVersion: string;
}

export type UpdateOutcome =
  | { kind: "no-source" }
  | { kind: "consent-required" }
  | { kind: "unreachable"; message: string; checkedAt: string }
  | { kind: "up-to-date"; currentVersion: string; checkedAt: string }
  | {
      kind: "update-available";
      currentVersion: string;
      latestVersion: string;
      releaseDate?: string;
      releaseNotes?: string;
      downloadUrl?: string;
      checkedAt: string;
    };

/**
 * The report on one plugin folder. A valid plugin has a manifest and contributions, a broken one only diagnostics.
 */
export interface PluginFolderReport {
  folder: string;
  manifest?: PluginManifest;
  contributions?: PluginContributions;
  diagnostics: PluginDiagnostic[];
}

/**
 * All requests from the page to the host. A failed request rejects with the host's message.
 *
 * `expectedRootPath` is the `rootPath` of the project that the request is for. The host rejects the request if
 * another project is open by then, so that one project's data never gets into another's folder.
 */
export interface HalvaneBridge {
  chooseFolder(title: string): Promise<string | null>;
  createProject(parentFolder: string, options: ProjectCreationOptions): Promise<OpenedProject>;
  createSampleProject(parentFolder: string): Promise<OpenedProject>;
  /**
   * `opening` is a name that the page chooses for this request. In the result, placeholders replace the cells of
   * large maps; `takeCellsAhead` returns the cells for the same `opening`.
   */
  openProjectDialog(opening?: string): Promise<OpenedProject | null>;
  /**
   * Takes the path of the index file or of the project folder. If `readAhead` has already returned the current bundle
   * for the same `opening`, the result's bundle is empty.
   */
  openProjectPath(projectPath: string, opening?: string): Promise<OpenedProject>;
  /** Prefetches a project that will probably be opened. To use it, open the project with the same `opening`. */
  readAhead(projectPath: string, opening: string): Promise<Pick<OpenedProject, "bundle">>;
  /**
   * Returns the next cells of a large map as soon as they are read, while the project is being opened; null after the
   * last ones. The page sends the first of these requests before it opens the project.
   */
  takeCellsAhead(opening: string): Promise<CellsAhead | null>;
  /**
   * Set `hasRestored` if the project contains the changes that were restored last, and `isClosing` if the window is
   * closing. The save is then rejected if others have changed the same records, because no message could be shown. With
   * `keepsCopy`, the recovery copy stays, because it also has input that isn't in the project yet.
   */
  saveProject(
    project: ProjectBundle | ProjectUpdate,
    expectedRootPath: string,
    hasRestored?: boolean,
    isClosing?: boolean,
    keepsCopy?: boolean,
  ): Promise<SaveNotes>;
  /**
   * Tells the host that the folder is the right one. If a request is rejected with `FOLDER_IN_QUESTION`, the page
   * asks the author, confirms the folder and sends the request again.
   */
  confirmFolder(expectedRootPath: string): Promise<void>;
  /**
   * Whether the author can keep unsaved changes by opening the project in another folder, because the original folder
   * was moved or is write-protected.
   */
  canContinueElsewhere(expectedRootPath: string): Promise<boolean>;
  /**
   * Returns a sentence with all files that others have changed; undefined if nothing has changed since the last
   * report.
   */
  getOthersChanges(expectedRootPath: string): Promise<string | undefined>;
  /**
   * Writes unsaved changes into the recovery copy. Set `wasLeft` if a project has been opened since they were made,
   * perhaps the same one again: they are then based on the files as they were before. `hasRestored` is as in
   * `saveProject`.
   */
  writeRecovery(
    project: ProjectBundle | ProjectUpdate,
    expectedRootPath: string,
    wasLeft?: boolean,
    hasRestored?: boolean,
  ): Promise<void>;
  restoreRecovery(expectedRootPath: string): Promise<ProjectBundle>;
  /** Restores the painted pixels. If the recovery copy also has a project, call `restoreRecovery` first. */
  restoreRecoveredPixels(expectedRootPath: string, first?: number): Promise<RecoveredPixels>;
  discardRecovery(expectedRootPath: string): Promise<void>;
  /** Writes unsaved painted pixels into the recovery copy. */
  writePaintedSquare(square: PaintedSquare, expectedRootPath: string): Promise<void>;
  /** Removes a sheet's painted pixels from the recovery copy, after the sheet has been saved or reverted. */
  discardPaintedSheet(sheetPath: string, expectedRootPath: string): Promise<void>;
  createBackup(expectedRootPath: string): Promise<BackupResult>;
  migratePlaceholderVisuals(
    project: ProjectBundle | ProjectUpdate,
    expectedRootPath: string,
  ): Promise<VisualMigrationResult>;
  /** Imports dropped files, or else files that the author chooses in a dialog. */
  importAssets(
    category: AssetCategory,
    expectedRootPath: string,
    dropped?: DroppedFile[],
  ): Promise<ImportedFiles>;
  readAssetDataUrl(relativePath: string): Promise<string>;
  /**
   * Reads many files at once; null for unreadable ones. If the files are too large for one reply, returns only the
   * first ones (at least one), and the page requests the rest.
   */
  readAssetDataUrls(relativePaths: string[]): Promise<(string | null)[]>;
  /** When each file was last written, in ms; null for missing files. */
  getAssetTimes(relativePaths: string[]): Promise<(number | null)[]>;
  /** With `projectPath` (see `openProjectPath`), reads from a project that is about to be opened. */
  readAssetFile(relativePath: string, projectPath?: string): Promise<AssetFile>;
  /**
   * Writes a PNG, given as bytes or as Base64, which takes longer to send. `replaced` is the SHA-256 hash of the file
   * that was painted on. If the file has changed since, the host rejects the request with `SHEET_CHANGED`.
   *
   * Afterwards, the sheet's painted pixels are removed from the recovery copy. They stay if `replaced` is missing, or
   * if `keepsPainted` says that the PNG lacks some of them.
   */
  writeAssetPng(
    relativePath: string,
    png: string | Uint8Array,
    expectedRootPath: string,
    replaced?: string,
    keepsPainted?: boolean,
  ): Promise<void>;
  createAssetPng(
    category: "sprites" | "portraits",
    fileStem: string,
    base64: string,
    expectedRootPath: string,
  ): Promise<{ relativePath: string }>;
  exportSpriteSheet(
    relativePath: string,
    outputFolder: string,
    manifestJson: string,
    expectedRootPath: string,
  ): Promise<SheetExportResult>;
  chooseSpriteSheet(): Promise<ExternalSheet | null>;
  copyGenrePackFiles(packId: string, expectedRootPath: string): Promise<PackCopyResult>;
  copyStarterArtFiles(assetIds: string[], expectedRootPath: string): Promise<{ files: number }>;
  exportWeb(
    project: ProjectBundle | ProjectUpdate,
    options: WebExportOptions,
    expectedRootPath: string,
  ): Promise<BuildResult>;
  exportDesktop(
    project: ProjectBundle | ProjectUpdate,
    options: DesktopExportOptions,
    expectedRootPath: string,
  ): Promise<BuildResult>;
  /** Returns null while no build is running. */
  getBuildProgress(): Promise<BuildProgress | null>;
  getDesktopExportSupport(): Promise<DesktopExportSupport>;
  chooseDesktopRuntime(): Promise<string | null>;
  getRecentProjects(): Promise<RecentProject[]>;
  removeRecentProject(projectPath: string): Promise<void>;
  revealPath(targetPath: string): Promise<void>;
  /** Restores the keyboard focus after each of the browser's own dialogs (`page/form/ask.ts`). */
  renewFocus(): Promise<void>;
  /** Delays a shutdown while the page has changes that aren't on the disk yet. */
  holdSessionEnd(isHeld: boolean): Promise<void>;
  getAppInfo(): Promise<AppInfo>;
  getUpdateCheckState(): Promise<UpdateCheckState>;
  setUpdateConsent(consent: "granted" | "declined"): Promise<UpdateCheckState>;
  checkForUpdates(): Promise<UpdateOutcome>;
  listPlugins(): Promise<PluginFolderReport[]>;
  installPlugin(expectedRootPath: string): Promise<PluginFolderReport | null>;
  /** `events` has the plugin's events with the author's changes, as JSON. They are kept with the removed folder. */
  removePlugin(pluginId: string, expectedRootPath: string, events?: string): Promise<void>;
}

export type BridgeOperation = keyof HalvaneBridge;

export const BRIDGE_CHANNELS = {
  chooseFolder: "dialog:choose-folder",
  createProject: "project:create",
  createSampleProject: "project:create-sample",
  openProjectDialog: "project:open-dialog",
  openProjectPath: "project:open-path",
  readAhead: "project:read-ahead",
  takeCellsAhead: "project:take-cells-ahead",
  saveProject: "project:save",
  confirmFolder: "project:confirm-folder",
  canContinueElsewhere: "project:can-continue-elsewhere",
  getOthersChanges: "project:get-others-changes",
  writeRecovery: "project:write-recovery",
  restoreRecovery: "project:restore-recovery",
  restoreRecoveredPixels: "project:restore-recovered-pixels",
  discardRecovery: "project:discard-recovery",
  writePaintedSquare: "project:write-painted-square",
  discardPaintedSheet: "project:discard-painted-sheet",
  createBackup: "project:create-backup",
  migratePlaceholderVisuals: "project:migrate-placeholder-visuals",
  importAssets: "assets:import",
  readAssetDataUrl: "assets:read-data-url",
  readAssetDataUrls: "assets:read-data-urls",
  getAssetTimes: "assets:get-times",
  readAssetFile: "assets:read-file",
  writeAssetPng: "assets:write-png",
  createAssetPng: "assets:create-png",
  exportSpriteSheet: "assets:export-sheet",
  chooseSpriteSheet: "assets:choose-sheet",
  copyGenrePackFiles: "packs:copy-files",
  copyStarterArtFiles: "assets:copy-starter",
  exportWeb: "export:web",
  exportDesktop: "export:desktop",
  getBuildProgress: "export:progress",
  getDesktopExportSupport: "export:desktop-support",
  chooseDesktopRuntime: "export:choose-shell",
  getRecentProjects: "recents:list",
  removeRecentProject: "recents:remove",
  revealPath: "shell:reveal-path",
  renewFocus: "app:renew-focus",
  holdSessionEnd: "app:hold-session-end",
  getAppInfo: "app:info",
  getUpdateCheckState: "app:update-state",
  setUpdateConsent: "app:update-consent",
  checkForUpdates: "app:check-updates",
  listPlugins: "plugins:list",
  installPlugin: "plugins:install",
  removePlugin: "plugins:remove",
} as const satisfies Record<BridgeOperation, string>;

/**
 * Operations that return a whole project. The project is sent as bytes, because Electron copies objects into the page
 * field by field, which would freeze the page.
 */
export const PACKED_ANSWERS: ReadonlySet<BridgeOperation> = new Set([
  "createProject",
  "createSampleProject",
  "openProjectDialog",
  "openProjectPath",
  "readAhead",
  "restoreRecovery",
  "migratePlaceholderVisuals",
]);

declare global {
  interface Window {
    halvane: HalvaneBridge;
    /** The same operations with packed results, as the host returns them. */
    halvaneHost: Record<BridgeOperation, (...args: unknown[]) => Promise<unknown>>;
  }
}
