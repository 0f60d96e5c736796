import { checkBundle } from "@halvane/shared/validation/check-bundle";
import type { Builds } from "../exports/builds";
import { DesktopExporter } from "../exports/desktop-exporter";
import { describeDesktopRuntime } from "../exports/desktop-runtime-folder";
import { desktopExportOptionsSchema, webExportOptionsSchema } from "../exports/export-options";
import { WebExporter } from "../exports/web-exporter";
import type { ProjectService } from "../project/project-service";
import {
  gameShellSourcePath,
  HOST_DESKTOP_PLATFORM,
  hostDesktopRuntimePath,
  runtimeDistPath,
  templatesPath,
} from "../resource-folders";
import { parseArgument, projectFolder, type UncheckedHandlers } from "./arguments";
import { chooseFolder } from "./choose-paths";
import type { PageCopy } from "./page-copy";

export function exportHandlers(projects: ProjectService, pageCopy: PageCopy, builds: Builds) {
  const receive = (project: unknown) => checkBundle(pageCopy.receive(project));
  /** Returns the project's folder once all pending writes have ended. */
  const projectRoot = async (expected: unknown): Promise<string> => {
    const root = projects.requireRoot(projectFolder(expected));
    await projects.change(root, async () => {});
    return root;
  };
  const gameSources = () => ({ runtimeDistPath: runtimeDistPath(), templatesRoot: templatesPath() });

  return {
    async exportWeb(project, options, expectedRoot) {
      const bundle = receive(project);
      const checked = parseArgument(webExportOptionsSchema, options);
      const root = await projectRoot(expectedRoot);
      return builds.run((work) => new WebExporter().export(bundle, root, gameSources(), checked, work));
    },
    async exportDesktop(project, options, expectedRoot) {
      const bundle = receive(project);
      const checked = parseArgument(desktopExportOptionsSchema, options);
      const root = await projectRoot(expectedRoot);
      const paths = {
        ...gameSources(),
        gameShellSourcePath: gameShellSourcePath(),
        desktopRuntimePath: checked.desktopRuntimePath ?? hostDesktopRuntimePath(),
      };
      return builds.run((work) => new DesktopExporter().export(bundle, root, paths, checked, work));
    },
    getBuildProgress: async () => builds.progress,
    async getDesktopExportSupport() {
      const runtime = await describeDesktopRuntime(hostDesktopRuntimePath());
      return {
        hostPlatform: HOST_DESKTOP_PLATFORM,
        hostShellAvailable: runtime?.platform === HOST_DESKTOP_PLATFORM,
      };
    },
    chooseDesktopRuntime: () =>
      chooseFolder("HALVANE_E2E_SHELL_DIR", { title: "Choose an unpacked desktop runtime folder" }),
  } satisfies Partial<UncheckedHandlers>;
}
