/*
 * Connects the page's requests to the services of the host. Each group function below returns
 * handlers keyed by operation name, and the registration merges them and binds each to its
 * channel. A handler checks its arguments with a schema, asks for a path in a dialog where one is
 * needed, and passes the work to a service. Cancelling a dialog is an ordinary answer, null or an
 * empty list, while a failed check or service call rejects the page's request.
 */
import path from "node:path";
import { ENGINE_NAME, ENGINE_VERSION } from "@halvane/shared/model/engine";
import { ProjectCreationOptionsSchema } from "@halvane/shared/model/project-options";
import { ENGINE_UPDATE_FEED_URL } from "@halvane/shared/model/updates";
import { dialog, ipcMain, type OpenDialogOptions, shell } from "electron";
import {
  BRIDGE_CHANNELS,
  type BridgeOperation,
  type HalvaneBridge,
  type OpenedProject,
  type UpdateCheckState,
} from "../bridge/operations";
import { SUPPORTED_EXTENSIONS } from "./assets/file-formats";
import {
  Base64Schema,
  CategorySchema,
  CreatedPngCategorySchema,
  ExpectedRootSchema,
  MAX_SIDECAR_LENGTH,
  parseArgument,
  StarterAssetIdsSchema,
  text,
  UpdateAnswerSchema,
} from "./bridge-arguments";
import { PageCopy } from "./page-copy";
import { PluginService } from "./plugins/plugin-service";
import { PROJECT_FILENAME } from "./project/project-index";
import type { ProjectService } from "./project/project-service";
import { UpdateChecker } from "./updates/update-checker";
import type { EditorSettings, EditorSettingsRepository } from "./user-data/editor-settings";
import type { RecentProjectsRepository } from "./user-data/recent-projects";

/** The page is not trusted: every argument arrives unchecked. */
type UncheckedHandlers = {
  /**
   * Keeps the bridge's return types but turns all parameters into unknown, so the compiler refuses
   * to pass an argument on until it has been parsed.
   */
  [Operation in BridgeOperation]: (...args: unknown[]) => ReturnType<HalvaneBridge[Operation]>;
};

/** Answers the page's requests; called once at start. */
export function registerIpcHandlers(
  projects: ProjectService,
  recentProjects: RecentProjectsRepository,
  settings: EditorSettingsRepository,
): void {
  // The type demands an entry for every bridge operation, so one that no group provides is a
  // compile error. The groups themselves only satisfy a Partial of it.
  const handlers: UncheckedHandlers = {
    ...projectHandlers(projects, recentProjects),
    ...assetHandlers(projects),
    ...exportHandlers(),
    ...applicationHandlers(recentProjects),
    ...updateHandlers(settings),
    ...pluginHandlers(projects),
  };
  // Object.keys returns plain strings, hence the cast. Electron throws when a channel gets a
  // second handler, so this loop can't simply run again.
  for (const operation of Object.keys(BRIDGE_CHANNELS) as BridgeOperation[]) {
    ipcMain.handle(BRIDGE_CHANNELS[operation], async (_event, ...args) => handlers[operation](...args));
  }
}

/**
 * Covers creating, opening, saving and recovering projects. Both ways of creating and both ways of
 * opening end in remember, which updates the recent list before the page gets its answer.
 */
function projectHandlers(projects: ProjectService, recentProjects: RecentProjectsRepository) {
  // Must be one instance for the whole group: opened projects go out through it, and the projects
  // that the page sends back for saving, recovery or migration come in through it.
  const pageCopy = new PageCopy();
  const remember = async (opened: OpenedProject, projectPath: string): Promise<OpenedProject> => {
    const name = opened.bundle.manifest.projectName;
    try {
      await recentProjects.add({ path: projectPath, name, lastOpenedAt: new Date().toISOString() });
    } catch (error) {
      // The project is open; the page must not go on with the previous one for the sake of this list.
      console.warn("The list of recent projects could not be written.", error);
    }
    return pageCopy.opened(opened);
  };
  // Creation yields only a root folder, while the recent list stores the path of the project file,
  // as the two open handlers do. A root of /games/night is therefore stored as that path joined
  // with PROJECT_FILENAME.
  const rememberCreated = (opened: OpenedProject) =>
    remember(opened, path.join(opened.rootPath, PROJECT_FILENAME));

  return {
    async createProject(parentFolder, options) {
      const parent = parseArgument(text(), parentFolder);
      const checked = parseArgument(ProjectCreationOptionsSchema, options);
      return rememberCreated(await projects.createProject(parent, checked));
    },
    async createSampleProject(parentFolder) {
      return rememberCreated(await projects.createSampleProject(parseArgument(text(), parentFolder)));
    },
    async openProjectDialog() {
      // The dialog allows a single file, so the first entry is the whole choice. After a cancel
      // the list is empty and chosen is undefined, which becomes null for the page.
      const [chosen] = await choosePaths({
        title: `Open ${ENGINE_NAME} Project`,
        properties: ["openFile"],
        filters: [{ name: `${ENGINE_NAME} Project`, extensions: ["halv"] }],
      });
      return chosen === undefined ? null : remember(await projects.openProject(chosen), chosen);
    },
    async openProjectPath(projectPath) {
      const checked = parseArgument(text(), projectPath);
      return remember(await projects.openProject(checked), checked);
    },
    // The root that the page expects travels with the project, so the service gets both and can
    // compare them with the project it has open.
    saveProject: async (project, root) =>
      projects.saveProject(pageCopy.receive(project), parseArgument(ExpectedRootSchema, root)),
    writeRecovery: async (project, root) =>
      projects.writeRecovery(pageCopy.receive(project), parseArgument(ExpectedRootSchema, root)),
    restoreRecovery: async (root) => projects.restoreRecovery(parseArgument(ExpectedRootSchema, root)),
    discardRecovery: async (root) => projects.discardRecovery(parseArgument(ExpectedRootSchema, root)),
    createBackup: () => projects.createBackup(),
    migratePlaceholderVisuals: async (project, root) =>
      projects.migrateLegacyPlaceholderVisuals(
        pageCopy.receive(project),
        parseArgument(ExpectedRootSchema, root),
      ),
  } satisfies Partial<UncheckedHandlers>;
}

/**
 * Passes asset work to the project service. Paths for import and for an edited sheet come from a
 * dialog here, while the other operations take theirs from the page and limit their length or
 * shape first.
 */
function assetHandlers(projects: ProjectService) {
  return {
    async importAssets(category) {
      // The category is checked before the dialog opens, so a bad value fails without asking the
      // author for files, and the title shows only an accepted category.
      const checked = parseArgument(CategorySchema, category);
      const chosen = await choosePaths({
        title: `Import ${checked}`,
        properties: ["openFile", "multiSelections"],
        filters: [{ name: "Supported assets", extensions: SUPPORTED_EXTENSIONS }],
      });
      // A cancelled dialog imports nothing and doesn't reach the service.
      return chosen.length === 0 ? [] : projects.importAssets(chosen, checked);
    },
    readAssetDataUrl: async (relativePath) => projects.readAssetDataUrl(parseArgument(text(), relativePath)),
    writeAssetPng: async (relativePath, base64) =>
      projects.writeAssetPng(parseArgument(text(1024), relativePath), parseArgument(Base64Schema, base64)),
    createAssetPng: async (category, fileStem, base64) =>
      projects.createAssetPng(
        parseArgument(CreatedPngCategorySchema, category),
        parseArgument(text(80), fileStem),
        parseArgument(Base64Schema, base64),
      ),
    exportSpriteSheet: async (relativePath, outputFolder, manifestJson) =>
      projects.exportSpriteSheet(
        parseArgument(text(1024), relativePath),
        parseArgument(text(4096), outputFolder),
        parseArgument(text(MAX_SIDECAR_LENGTH), manifestJson),
      ),
    async chooseSpriteSheet() {
      const [chosen] = await choosePaths({
        title: "Choose an edited sprite sheet",
        properties: ["openFile"],
        filters: [{ name: "PNG image", extensions: ["png"] }],
      });
      return chosen === undefined ? null : projects.readExternalSheet(chosen);
    },
    copyGenrePackFiles: async (packId) => projects.copyGenrePackIntoProject(parseArgument(text(120), packId)),
    copyStarterArtFiles: async (assetIds) =>
      projects.copyStarterArtIntoProject(parseArgument(StarterAssetIdsSchema, assetIds)),
  } satisfies Partial<UncheckedHandlers>;
}

function exportHandlers() {
  // Being async, it rejects instead of throwing at the call. Promise<never> fits the return type
  // of each operation that uses it.
  const unavailable = async (): Promise<never> => {
    throw new Error("Building games is not available in this version of the editor yet.");
  };
  return {
    exportWeb: unavailable,
    exportDesktop: unavailable,
    getDesktopExportSupport: unavailable,
    // Unlike its neighbours this one works: it returns the chosen folder, or null after a cancel.
    chooseDesktopRuntime: async () =>
      unattendedAnswer("HALVANE_E2E_SHELL_DIR") ??
      chooseFolder({ title: "Choose an unpacked desktop runtime folder" }),
  } satisfies Partial<UncheckedHandlers>;
}

function applicationHandlers(recentProjects: RecentProjectsRepository) {
  return {
    async chooseFolder(title) {
      const checked = parseArgument(text(120), title);
      // One operation serves two kinds of folder, and only the title tells them apart. "Choose
      // Output Folder" contains "output" in lower case and reads the build variable; "Choose a
      // parent folder" reads the other. Rewording a title can therefore change the folder that an
      // unattended run gets.
      const variable = checked.toLowerCase().includes("output")
        ? "HALVANE_E2E_BUILD_DIR"
        : "HALVANE_E2E_PROJECT_PARENT";
      return (
        unattendedAnswer(variable) ??
        chooseFolder({ title: checked, properties: ["openDirectory", "createDirectory"] })
      );
    },
    getRecentProjects: () => recentProjects.list(),
    removeRecentProject: async (projectPath) => recentProjects.remove(parseArgument(text(), projectPath)),
    revealPath: async (targetPath) => shell.showItemInFolder(parseArgument(text(), targetPath)),
    getAppInfo: async () => ({
      name: ENGINE_NAME,
      version: ENGINE_VERSION,
      platform: process.platform,
      privacySummary:
        "No account, analytics, telemetry, uploads, advertisements, or background network requests.",
    }),
  } satisfies Partial<UncheckedHandlers>;
}

function updateHandlers(settings: EditorSettingsRepository) {
  // Created once per registration, so the state answers and the checks use the same checker.
  const checker = new UpdateChecker(ENGINE_UPDATE_FEED_URL, ENGINE_VERSION);
  const stateOf = (stored: EditorSettings): UpdateCheckState => ({
    hasSource: checker.hasSource,
    feedUrl: ENGINE_UPDATE_FEED_URL,
    consent: stored.updateConsent,
    lastUpdateCheckAt: stored.lastUpdateCheckAt,
    lastAnnouncedVersion: stored.lastAnnouncedVersion,
    currentVersion: ENGINE_VERSION,
  });
  return {
    getUpdateCheckState: async () => stateOf(await settings.read()),
    setUpdateConsent: async (consent) =>
      stateOf(await settings.update({ updateConsent: parseArgument(UpdateAnswerSchema, consent) })),
    async checkForUpdates() {
      const { updateConsent } = await settings.read();
      // Consent is read afresh for each check, so a change applies to the next one. Anything other
      // than "granted", including no answer yet, passes false.
      const outcome = await checker.check(updateConsent === "granted");
      // Only these two outcomes carry a checked time and a version to store; the rest leave the
      // settings as they were.
      if (outcome.kind === "up-to-date" || outcome.kind === "update-available") {
        await settings.update({
          lastUpdateCheckAt: outcome.checkedAt,
          lastAnnouncedVersion:
            outcome.kind === "update-available" ? outcome.latestVersion : outcome.currentVersion,
        });
      }
      return outcome;
    },
  } satisfies Partial<UncheckedHandlers>;
}

function pluginHandlers(projects: ProjectService) {
  // Read at each call, because the open project can change between requests.
  const requireRoot = () => {
    if (projects.currentRootPath === undefined) throw new Error("No project is open.");
    return projects.currentRootPath;
  };
  return {
    listPlugins: async () => new PluginService().list(requireRoot()),
    async installPlugin() {
      // Taken before the dialog opens: without a project the author isn't asked for a folder, and
      // the plugin goes to the project that was open when the request began.
      const rootPath = requireRoot();
      const chosen =
        unattendedAnswer("HALVANE_E2E_PLUGIN_DIR") ??
        (await chooseFolder({ title: "Choose a plugin folder" }));
      return chosen === null ? null : new PluginService().install(rootPath, chosen);
    },
    async removePlugin(pluginId) {
      const rootPath = requireRoot();
      await new PluginService().remove(rootPath, parseArgument(text(80), pluginId));
    },
  } satisfies Partial<UncheckedHandlers>;
}

async function chooseFolder(options: OpenDialogOptions): Promise<string | null> {
  // The options come last, so a caller's properties replace the default array as a whole. A caller
  // that adds "createDirectory" must therefore repeat "openDirectory".
  const [chosen] = await choosePaths({ properties: ["openDirectory"], ...options });
  return chosen ?? null;
}

async function choosePaths(options: OpenDialogOptions): Promise<string[]> {
  const { canceled, filePaths } = await dialog.showOpenDialog(options);
  // Cancelling becomes an empty list, so callers need to test only for a missing first entry.
  return canceled ? [] : filePaths;
}

/** Runs without a person at the screen answer folder dialogs through environment variables. */
function unattendedAnswer(variable: string): string | null {
  // The || turns false, a missing variable and an empty one alike into null, which lets the ?? of
  // the callers fall through to the real dialog.
  return (process.env.HALVANE_E2E === "1" && process.env[variable]) || null;
}
