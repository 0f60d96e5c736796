import path from "node:path";
import { ENGINE_NAME } from "@halvane/shared/model/engine";
import { ProjectCreationOptionsSchema } from "@halvane/shared/model/project-options";
import { z } from "zod";
import type { OpenedProject } from "../../bridge/operations";
import { PaintedSquareSchema } from "../project/painted-squares";
import { PROJECT_FILENAME } from "../project/project-index";
import type { ProjectService } from "../project/project-service";
import type { RecentProjectsRepository } from "../user-data/recent-projects";
import { parseArgument, projectFolder, text, type UncheckedHandlers } from "./arguments";
import { CellStreams } from "./cell-streams";
import { choosePaths } from "./choose-paths";
import { openProject } from "./open-project";
import type { PageCopy } from "./page-copy";
import { PrefetchedProject, withoutPrefetchedBundle } from "./prefetched-project";

const OpeningSchema = text(80).optional();

export function projectHandlers(
  projects: ProjectService,
  pageCopy: PageCopy,
  recentProjects: RecentProjectsRepository,
) {
  const prefetched = new PrefetchedProject();
  const cellStreams = new CellStreams();
  const remember = (opened: OpenedProject, projectPath: string, opening?: string) => {
    const name = opened.bundle.manifest.projectName;
    // Opening doesn't wait for this list: on Windows, another program may have locked it for seconds.
    recentProjects
      .add({ path: projectPath, name, lastOpenedAt: new Date().toISOString() })
      .catch((error) => console.warn("The list of recent projects could not be written.", error));
    prefetched.take();
    cellStreams.cancelOthers(opening);
    return pageCopy.opened(opened);
  };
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
    async openProjectDialog(opening) {
      const name = parseArgument(OpeningSchema, opening);
      const [chosen] = await choosePaths({
        title: `Open ${ENGINE_NAME} Project`,
        properties: ["openFile"],
        filters: [{ name: `${ENGINE_NAME} Project`, extensions: ["halv"] }],
      });
      return cellStreams.stream(name, async (onCells) =>
        chosen === undefined ? null : remember(await openProject(projects, chosen, onCells), chosen, name),
      );
    },
    async openProjectPath(projectPath, opening) {
      const checked = parseArgument(text(), projectPath);
      const name = parseArgument(OpeningSchema, opening);
      const ahead = prefetched.take(name);
      if (ahead)
        return withoutPrefetchedBundle(await remember(await openProject(projects, checked), checked), ahead);
      return cellStreams.stream(name, async (onCells) =>
        remember(await openProject(projects, checked, onCells), checked, name),
      );
    },
    async readAhead(projectPath, opening) {
      const name = parseArgument(text(80), opening);
      const checked = parseArgument(text(), projectPath);
      return cellStreams.stream(name, async (onCells) => ({
        bundle: prefetched.send(name, await projects.readAhead(checked, onCells)),
      }));
    },
    takeCellsAhead: async (opening) => cellStreams.take(parseArgument(text(80), opening)),
    saveProject: async (project, root, hasRestored, isClosing, keepsCopy) =>
      projects.saveProject(
        pageCopy.receivePacked(project),
        projectFolder(root),
        parseArgument(z.boolean().optional(), hasRestored),
        parseArgument(z.boolean().optional(), isClosing),
        parseArgument(z.boolean().optional(), keepsCopy),
      ),
    confirmFolder: async (root) => projects.confirmFolder(projectFolder(root)),
    canContinueElsewhere: async (root) => projects.canContinueElsewhere(projectFolder(root)),
    getOthersChanges: async (root) => projects.getOthersChanges(projectFolder(root)),
    writeRecovery: async (project, root, wasLeft, hasRestored) =>
      projects.writeRecovery(
        pageCopy.receivePacked(project),
        projectFolder(root),
        parseArgument(z.boolean().optional(), wasLeft),
        parseArgument(z.boolean().optional(), hasRestored),
      ),
    restoreRecovery: async (root) => projects.restoreRecovery(projectFolder(root)),
    restoreRecoveredPixels: async (root, first) =>
      projects.restoreRecoveredPixels(projectFolder(root), parseArgument(z.int().min(0).optional(), first)),
    discardRecovery: async (root) => projects.discardRecovery(projectFolder(root)),
    writePaintedSquare: async (square, root) =>
      projects.writePaintedSquare(parseArgument(PaintedSquareSchema, square), projectFolder(root)),
    discardPaintedSheet: async (sheetPath, root) =>
      projects.discardPaintedSheet(parseArgument(text(1024), sheetPath), projectFolder(root)),
    createBackup: async (root) => projects.createBackup(projectFolder(root)),
    migratePlaceholderVisuals: async (project, root) =>
      projects.migrateLegacyPlaceholderVisuals(pageCopy.receive(project), projectFolder(root)),
  } satisfies Partial<UncheckedHandlers>;
}
