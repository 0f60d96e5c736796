import { join } from "node:path";
import { app, BrowserWindow } from "electron";
import { registerIpcHandlers } from "./handlers/register-handlers";
import { ProjectService } from "./project/project-service";
import { templatesPath } from "./resource-folders";
import { EditorSettingsRepository } from "./user-data/editor-settings";
import { RecentProjectsRepository } from "./user-data/recent-projects";
import { createWindow } from "./window";

const projectService = new ProjectService(templatesPath());

app.on("window-all-closed", () => {
  if (process.platform !== "darwin") app.quit();
});

// The script must not wait for this: the platform reports ready only after the script has run.
void app.whenReady().then(() => {
  const userData = app.getPath("userData");
  registerIpcHandlers(
    projectService,
    new RecentProjectsRepository(join(userData, "recent-projects.json")),
    new EditorSettingsRepository(join(userData, "editor-settings.json")),
  );
  createWindow();
  app.on("activate", () => {
    if (BrowserWindow.getAllWindows().length === 0) createWindow();
  });
});
