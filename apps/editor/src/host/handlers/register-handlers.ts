/*
 * Joins the handlers of several modules into one table and binds every bridge channel to the entry
 * with the same operation name. A request runs its handler, and the answer goes back to the page
 * either as it is or packed, depending on PACKED_ANSWERS.
 */
import { packValue } from "@halvane/shared/packing/packed-value";
import { ipcMain } from "electron";
import { BRIDGE_CHANNELS, type BridgeOperation, PACKED_ANSWERS } from "../../bridge/operations";
import { Builds } from "../exports/builds";
import { explainSystemError } from "../files/system-error";
import type { ProjectService } from "../project/project-service";
import type { EditorSettingsRepository } from "../user-data/editor-settings";
import type { RecentProjectsRepository } from "../user-data/recent-projects";
import { applicationHandlers } from "./application-handlers";
import type { UncheckedHandlers } from "./arguments";
import { assetHandlers } from "./asset-handlers";
import { exportHandlers } from "./export-handlers";
import { PageCopy } from "./page-copy";
import { pluginHandlers } from "./plugin-handlers";
import { projectHandlers } from "./project-handlers";
import { updateHandlers } from "./update-handlers";

/** Registers the handlers of the page's requests. Called once at the start. */
export function registerIpcHandlers(
  projects: ProjectService,
  recentProjects: RecentProjectsRepository,
  settings: EditorSettingsRepository,
  builds = new Builds(),
): void {
  // Project and export handlers get the same instance, so they share whatever state it holds.
  const pageCopy = new PageCopy();
  // If two groups defined the same operation, the later spread would silently win.
  const handlers: UncheckedHandlers = {
    ...projectHandlers(projects, pageCopy, recentProjects),
    ...assetHandlers(projects),
    ...pluginHandlers(projects),
    ...exportHandlers(projects, pageCopy, builds),
    ...applicationHandlers(recentProjects),
    ...updateHandlers(settings),
  };
  for (const operation of Object.keys(BRIDGE_CHANNELS) as BridgeOperation[]) {
    ipcMain.handle(BRIDGE_CHANNELS[operation], async (_event, ...args) => {
      try {
        // The await must stay inside the try: a promise returned without it would reject past the
        // catch, and the page would get the unexplained error.
        const answer = await handlers[operation](...args);
        return PACKED_ANSWERS.has(operation) ? packValue(answer).pieces : answer;
      } catch (error) {
        throw explainSystemError(error);
      }
    });
  }
}
