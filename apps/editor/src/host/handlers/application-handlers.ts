import { ENGINE_NAME, ENGINE_VERSION } from "@halvane/shared/model/engine";
import { BrowserWindow, shell } from "electron";
import type { RecentProjectsRepository } from "../user-data/recent-projects";
import { parseArgument, text, type UncheckedHandlers } from "./arguments";
import { chooseFolder } from "./choose-paths";

export function applicationHandlers(recentProjects: RecentProjectsRepository) {
  return {
    async chooseFolder(title) {
      const checked = parseArgument(text(120), title);
      const variable = checked.toLowerCase().includes("output")
        ? "HALVANE_E2E_BUILD_DIR"
        : "HALVANE_E2E_PROJECT_PARENT";
      return chooseFolder(variable, { title: checked, properties: ["openDirectory", "createDirectory"] });
    },
    getRecentProjects: () => recentProjects.list(),
    removeRecentProject: async (projectPath) => recentProjects.remove(parseArgument(text(), projectPath)),
    revealPath: async (targetPath) => shell.showItemInFolder(parseArgument(text(), targetPath)),
    async renewFocus() {
      if (process.platform !== "win32") return;
      const [window] = BrowserWindow.getAllWindows();
      window?.blur();
      window?.focus();
    },
    getAppInfo: async () => ({
      name: ENGINE_NAME,
      version: ENGINE_VERSION,
      platform: process.platform,
      privacySummary:
        "No account, analytics, telemetry, uploads, advertisements, or background network requests.",
    }),
  } satisfies Partial<UncheckedHandlers>;
}
