import { readFile, writeFile } from "node:fs/promises";
import { homedir } from "node:os";
import { dirname, join } from "node:path";
import { app, BrowserWindow, dialog, type OpenDialogOptions } from "electron";
import { pathExists } from "../files/path-exists";

/** Nothing is chosen when the author cancels. */
export async function choosePaths(options: OpenDialogOptions): Promise<string[]> {
  // Without a window, the dialog can open behind it.
  const [window] = BrowserWindow.getAllWindows();
  // Left to itself, Electron begins each dialog in "Downloads", which is no place for projects.
  const lastPlace = join(app.getPath("userData"), "last-place");
  const last = await readFile(lastPlace, "utf8").catch(() => "");
  const { canceled, filePaths } = await dialog.showOpenDialog(window!, {
    // A Mac shows no title.
    message: options.title,
    // The name of a folder that is gone would be proposed for what is chosen.
    defaultPath: (await pathExists(last)) ? last : homedir(),
    ...options,
  });
  // Windows' dialog takes the program along to the chosen folder: nobody could rename that, nor unplug its stick.
  process.chdir(dirname(process.execPath));
  const [chosen] = filePaths;
  if (canceled || chosen === undefined) return [];
  await writeFile(lastPlace, dirname(chosen)).catch(() => {});
  return filePaths;
}

/** Runs without a person at the screen answer through the environment variable. */
export async function chooseFolder(variable: string, options: OpenDialogOptions): Promise<string | null> {
  const unattended = process.env.HALVANE_E2E === "1" && process.env[variable];
  if (unattended) return unattended;
  const [chosen] = await choosePaths({ properties: ["openDirectory"], ...options });
  return chosen ?? null;
}
