import { createServer } from "node:net";
import { join } from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { app } from "electron";
import { runWithOneWindow } from "../../resources/game-shell/one-window.mjs";
import { Builds } from "./exports/builds";
import { setSigningKeyFile } from "./files/journal-signature";
import { registerIpcHandlers } from "./handlers/register-handlers";
import { ProjectService } from "./project/project-service";
import { templatesPath } from "./resource-folders";
import { EditorSettingsRepository } from "./user-data/editor-settings";
import { RecentProjectsRepository } from "./user-data/recent-projects";
import { createWindow } from "./window";

/**
 * The longest wait for the last writes: if a disk no longer responds, the editor must not keep running without a
 * window.
 */
const LONGEST_LAST_WRITES_MS = 30_000;

// Blocks all network access of the browser engine, which would otherwise look for its own updates. Only the
// development server on this computer is allowed. The host itself can still check for updates of the editor.
app.commandLine.appendSwitch("host-resolver-rules", "MAP * ~NOTFOUND, EXCLUDE localhost, EXCLUDE 127.0.0.1");

// Tells `npm start` that the editor is open, so that it doesn't replace any files that this window needs.
const { HALVANE_EDITOR_ADDRESS } = process.env;
if (HALVANE_EDITOR_ADDRESS) {
  const server = createServer((starter) => starter.destroy()).on("error", () => {});
  server.listen(JSON.parse(HALVANE_EDITOR_ADDRESS)).unref();
}

const projectService = new ProjectService(templatesPath());
const builds = new Builds();

// Finishes the page's last requests before the editor quits, such as the recovery copy of a closing window, and
// cancels unfinished builds.
let mayQuit = false;
app.on("will-quit", (event) => {
  if (mayQuit) return;
  event.preventDefault();
  // Also quits if the disk fails: otherwise the editor would keep running without a window, and the author couldn't
  // start it again.
  const lastWork = Promise.allSettled([projectService.end(), builds.stop()]);
  void Promise.race([lastWork, wait(LONGEST_LAST_WRITES_MS)]).then(() => {
    mayQuit = true;
    // Electron ignores `quit` while it handles this event.
    setImmediate(() => app.quit());
  });
});

runWithOneWindow(() => {
  const userData = app.getPath("userData");
  void setSigningKeyFile(join(userData, "journal-key"));
  registerIpcHandlers(
    projectService,
    new RecentProjectsRepository(join(userData, "recent-projects.json")),
    new EditorSettingsRepository(join(userData, "editor-settings.json")),
    builds,
  );
  return createWindow();
});
