/**
 * Drives the real editor window: the built host, bridge and page on the installed Chromium, without a display.
 *
 *   const editor = await launchEditor({ env: { HALVANE_E2E_PROJECT_PARENT: folder } });
 *   await editor.page.getByText("New Project").click();        // `page` is a Playwright page
 *   await editor.answerDialog([pathOfProjectFile]);            // what the next file dialog returns ([]: canceled)
 *   await editor.page.screenshot({ path: "/tmp/shot.png" });   // 1440 × 900
 *   await editor.close();                                      // as a person would; kill() is a crash
 *
 * `userData` is the user's data folder. Pass it to start again with the same one; otherwise a new one is created.
 * End-to-end tests are in `apps/editor/e2e/*.e2e.ts`. `npx vitest run --project journeys NAME` builds changed code and
 * runs one of them. Before you start a script of your own, run `npm run build`.
 */
import { mkdtemp, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import {
  type LaunchedApplication,
  launchApplication,
} from "@halvane/desktop-runtime/automation/launch-application";

const ROOT_FOLDER = join(import.meta.dirname, "../../..");
const RUNTIME = join(ROOT_FOLDER, "packages/desktop-runtime/dist/main.js");
const EDITOR = join(ROOT_FOLDER, "apps/editor");

export interface Editor extends LaunchedApplication {
  userData: string;
  /** Sets the paths that the next file dialog returns. An empty list cancels the dialog. */
  answerDialog(paths: string[]): Promise<void>;
}

export interface EditorOptions {
  /** The application folder to start instead of the built editor. */
  application?: string;
  userData?: string;
  env?: Record<string, string>;
  width?: number;
  height?: number;
  detached?: boolean;
}

export async function launchEditor(options: EditorOptions = {}): Promise<Editor> {
  const { width = 1440, height = 900, env, detached } = options;
  const userData = options.userData ?? (await mkdtemp(join(tmpdir(), "halvane-user-")));
  const answer = join(userData, "dialog-answer");
  const application = await launchApplication({
    command: [process.execPath, RUNTIME, options.application ?? EDITOR, `--user-data-dir=${userData}`],
    env: { HALVANE_E2E: "1", HALVANE_DIALOG_ANSWER: answer, ...env },
    detached,
  });
  await application.page.setViewportSize({ width, height });
  if (process.platform === "darwin") {
    // Tests press "Control+s"; on a Mac, shortcuts use Command.
    const { keyboard } = application.page;
    const press = keyboard.press.bind(keyboard);
    keyboard.press = (keys, held) => press(keys.replace("Control+", "Meta+"), held);
  }
  return {
    ...application,
    userData,
    answerDialog: (paths) => writeFile(answer, paths.join("\u001f")),
  };
}

/**
 * Shows the start screen with the default layout and views, as on the first start. Saves the open project. This is ten
 * times faster than launching another editor, which matters in files with many tests.
 */
export async function startAgain({ page }: Editor): Promise<void> {
  page.removeAllListeners("dialog");
  await page.setViewportSize({ width: 1440, height: 900 });
  await page.reload();
  await page.evaluate(() => localStorage.clear());
  await page.reload();
}
