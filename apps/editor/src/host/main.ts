import { createServer } from "node:net";
import { join } from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { app } from "electron";
import { runWithOneWindow } from "../../resources/game-shell/one-window.mjs";
import { Builds } from "./exports/builds";
import { keepSealingKeyIn } from "./files/journal-seal";
import { registerIpcHandlers } from "./handlers/register-handlers";
import { ProjectService } from "./project/project-service";
import { templatesPath } from "./resource-folders";
import { EditorSettingsRepository } from "./user-data/editor-settings";
import { RecentProjectsRepository } from "./user-data/recent-projects";
import { createWindow } from "./window";

/** A disk that no longer answers must not keep an editor without a window running. */
const LONGEST_LAST_WRITES_MS = 30_000;

// The browser engine would look for updates of its own. Names lead nowhere for it; only the page that is being
// developed comes from a server, on this computer. The host is free to ask for the editor's updates.
app.commandLine.appendSwitch("host-resolver-rules", "MAP * ~NOTFOUND, EXCLUDE localhost, EXCLUDE 127.0.0.1");

// As long as somebody listens there, `npm start` replaces nothing that this window needs.
const { HALVANE_EDITOR_ADDRESS } = process.env;
if (HALVANE_EDITOR_ADDRESS) {
  const server = createServer((starter) => starter.destroy()).on("error", () => {});
  server.listen(JSON.parse(HALVANE_EDITOR_ADDRESS)).unref();
}

const projectService = new ProjectService(templatesPath());
const builds = new Builds();

// What the page asked for last, such as the recovery copy of a window that closes, is still written. Half a game
// is of no use to anyone.
let mayQuit = false;
app.on("will-quit", (event) => {
  if (mayQuit) return;
  event.preventDefault();
  // Also when the disk fails: else the editor runs on without a window, and no other can be opened.
  const lastWork = Promise.allSettled([projectService.end(), builds.stop()]);
  void Promise.race([lastWork, wait(LONGEST_LAST_WRITES_MS)]).then(() => {
    mayQuit = true;
    // Electron doesn't hear it as long as it tells of this event.
    setImmediate(() => app.quit());
  });
});

runWithOneWindow(() => {
  const userData = app.getPath("userData");
  void keepSealingKeyIn(join(userData, "journal-key"));
  registerIpcHandlers(
    projectService,
    new RecentProjectsRepository(join(userData, "recent-projects.json")),
    new EditorSettingsRepository(join(userData, "editor-settings.json")),
    builds,
  );
  return createWindow();
});
