import { checkBundle } from "@halvane/shared/validation/check-bundle";
import type { BuildResult } from "../../bridge/operations";
import type { BuildWork } from "../exports/build-work";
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

const OUTDATED =
  "Another program has changed the project since you opened it, and this build doesn't have these changes. Open the project again, then build it once more.";

export function exportHandlers(projects: ProjectService, pageCopy: PageCopy, builds: Builds) {
  const receive = (project: unknown) => checkBundle(pageCopy.receive(project));
  /** Builds the open project once all pending writes have ended. */
  const build = async (
    expectedRoot: unknown,
    run: (root: string, work: BuildWork) => Promise<BuildResult>,
  ): Promise<BuildResult> => {
    const root = projects.requireRoot(projectFolder(expectedRoot));
    const isOutdated = projects.lacksOthersChanges(root);
    await projects.change(root, async () => {});
    const result = await builds.run((work) => run(root, work));
    return isOutdated ? { ...result, warnings: [OUTDATED, ...result.warnings] } : result;
  };
  const gameSources = () => ({ runtimeDistPath: runtimeDistPath(), templatesRoot: templatesPath() });

  return {
    async exportWeb(project, options, expectedRoot) {
      const bundle = receive(project);
      const checked = parseArgument(webExportOptionsSchema, options);
      return build(expectedRoot, (root, work) =>
        new WebExporter().export(bundle, root, gameSources(), checked, work),
      );
    },
    async exportDesktop(project, options, expectedRoot) {
      const bundle = receive(project);
      const checked = parseArgument(desktopExportOptionsSchema, options);
      const paths = {
        ...gameSources(),
        gameShellSourcePath: gameShellSourcePath(),
        desktopRuntimePath: checked.desktopRuntimePath ?? hostDesktopRuntimePath(),
      };
      return build(expectedRoot, (root, work) =>
        new DesktopExporter().export(bundle, root, paths, checked, work),
      );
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
