/**
 * Drives the real editor window: the built host, bridge and page on the installed Chromium, without a display.
 *
 *   const editor = await launchEditor({ env: { HALVANE_E2E_PROJECT_PARENT: folder } });
 *   await editor.page.getByText("New Project").click();        // `page` is a Playwright page
 *   await editor.answerDialog([pathOfProjectFile]);            // what the next file dialog answers ([]: cancelled)
 *   await editor.page.screenshot({ path: "/tmp/shot.png" });   // 1440 × 900
 *   await editor.close();                                      // as a person does; kill() is a power cut
 *
 * `userData` names the per-user folder, for a second start on the same one; a fresh one is made otherwise.
 * Journeys are `apps/editor/e2e/*.e2e.ts`, written with vitest: `npx vitest run --project journeys NAME`.
 * What has changed is built first. A script of your own runs `npm run build` before it starts.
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
  /** Sets the paths that the next file dialog answers; none cancel it. */
  answerDialog(paths: string[]): Promise<void>;
}

export interface EditorOptions {
  /** The application folder to start in place of the built editor. */
  application?: string;
  userData?: string;
  env?: Record<string, string>;
  width?: number;
  height?: number;
}

export async function launchEditor(options: EditorOptions = {}): Promise<Editor> {
  const { width = 1440, height = 900, env } = options;
  const userData = options.userData ?? (await mkdtemp(join(tmpdir(), "halvane-user-")));
  const answer = join(userData, "dialog-answer");
  const application = await launchApplication({
    command: [process.execPath, RUNTIME, options.application ?? EDITOR, `--user-data-dir=${userData}`],
    env: { HALVANE_E2E: "1", HALVANE_DIALOG_ANSWER: answer, ...env },
  });
  await application.page.setViewportSize({ width, height });
  if (process.platform === "darwin") {
    // Journeys say "Control+s"; a Mac's shortcuts are held with Command.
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
