import { statSync } from "node:fs";
import { dirname } from "node:path";
import { ENGINE_NAME, ENGINE_VERSION } from "@halvane/shared/model/engine";
import { BrowserWindow, shell } from "electron";
import { z } from "zod";
import { holdSessionEnd } from "../session-end";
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
    async revealPath(targetPath) {
      const path = parseArgument(text(), targetPath);
      // Some systems open the parent folder as if it were double-clicked. In a malicious project, the parent could be
      // a program, which would then run.
      if (statSync(dirname(path), { throwIfNoEntry: false })?.isDirectory()) shell.showItemInFolder(path);
    },
    async renewFocus() {
      if (process.platform !== "win32") return;
      const [window] = BrowserWindow.getAllWindows();
      window?.blur();
      window?.focus();
    },
    holdSessionEnd: async (isHeld) => holdSessionEnd(parseArgument(z.boolean(), isHeld)),
    getAppInfo: async () => ({
      name: ENGINE_NAME,
      version: ENGINE_VERSION,
      platform: process.platform,
      privacySummary:
        "No account, analytics, telemetry, uploads, advertisements, or background network requests.",
    }),
  } satisfies Partial<UncheckedHandlers>;
}
