import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { failureMessage } from "../../bridge/failure-message";
import type { BuildResult, DesktopExportOptions, WebExportOptions } from "../../bridge/operations";
import { save } from "../app/saving/project-writes";
import { useSaveFailure } from "../app/saving/save-failure";
import { sendProject } from "../app/saving/send-project";
import { useEditorStore } from "../store/editor-store";
import { isDesktop, type TargetDescription } from "./targets";

export type BuildOptions = WebExportOptions & Pick<DesktopExportOptions, "desktopRuntimePath">;

/**
 * Validates the project. Returns the reason why a release build isn't possible. A development build is always possible.
 */
export function findReleaseBlocker(developmentBuild: boolean): string | undefined {
  const issues = useEditorStore.getState().runValidation();
  const count = issues.filter(({ severity }) => severity === "error").length;
  if (count === 0 || developmentBuild) return undefined;
  return `Release build stopped: resolve ${count} validation error(s), or choose a development build.`;
}

/** Saves the project and builds it. The outcome also goes to the output, in case the dialog was closed. */
export async function buildGame(
  { target, name }: TargetDescription,
  options: BuildOptions,
): Promise<BuildResult> {
  const { openedProject, addOutput } = useEditorStore.getState();
  if (!openedProject) throw new Error("No project is open.");
  const { rootPath, bundle } = openedProject;
  if (!(await save())) {
    const reason = useSaveFailure.getState().message ?? "";
    throw new Error(`The project could not be saved, so the build was not started. ${reason}`.trim());
  }
  try {
    const result = await requestBuild(target, bundle, options, rootPath);
    // Shows only the folder's name. The full path often contains the author's name, which would then be on
    // screenshots.
    const folder = result.outputDirectory.replace(/^.*[\\/]/, "");
    addOutput("success", `${name} build completed: ${result.filesWritten} files in ${folder}`);
    for (const warning of result.warnings) addOutput("info", warning);
    return result;
  } catch (failure) {
    addOutput("error", `Build failed: ${failureMessage(failure)}`);
    throw failure;
  }
}

function requestBuild(
  target: TargetDescription["target"],
  bundle: ProjectBundle,
  { desktopRuntimePath, ...options }: BuildOptions,
  rootPath: string,
): Promise<BuildResult> {
  return sendProject(bundle, (project) =>
    isDesktop(target)
      ? window.halvane.exportDesktop(
          project,
          { ...options, platform: target, ...(desktopRuntimePath && { desktopRuntimePath }) },
          rootPath,
        )
      : window.halvane.exportWeb(project, options, rootPath),
  );
}
