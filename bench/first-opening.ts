import { rm } from "node:fs/promises";
import { launchEditor } from "../apps/editor/e2e/driver";
import type { Bench } from "./bench";
import { chooseProject, latestProject, timeOfOpening, writeLargeProject } from "./window/open-editor";

/** The time an author needs to find the project on the welcome screen. */
const LOOKING_MS = 2000;

/** Measures how long yesterday's project takes to open, not including the start of the editor. */
const firstOpening: Bench = {
  name: "window: open yesterday's large project after a start",
  limitMs: 500,
  rounds: 3,
  async prepare() {
    const rootPath = await writeLargeProject();
    const yesterday = await launchEditor();
    const { userData } = yesterday;
    await chooseProject({ ...yesterday, rootPath });
    await yesterday.close();
    let ms = 0;
    return {
      async run() {
        const editor = await launchEditor({ userData });
        await latestProject(editor.page).waitFor();
        await editor.page.waitForTimeout(LOOKING_MS);
        ms = await timeOfOpening(editor.page);
        await editor.close();
      },
      lastMs: () => ms,
      close: () => rm(rootPath, { recursive: true }),
    };
  },
};

export const benches = [firstOpening];
