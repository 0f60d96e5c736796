import { readFile, writeFile } from "node:fs/promises";
import { homedir } from "node:os";
import { dirname, join } from "node:path";
import { app, BrowserWindow, dialog, type OpenDialogOptions } from "electron";
import { pathExists } from "../files/path-exists";

/** Opens a file dialog. Returns an empty list if the author cancels. */
export async function choosePaths(options: OpenDialogOptions): Promise<string[]> {
  // Without a parent window, the dialog could open behind the editor.
  const [window] = BrowserWindow.getAllWindows();
  // The dialog starts where the last file or folder was chosen. By default, Electron always starts in "Downloads".
  const lastPlace = join(app.getPath("userData"), "last-place");
  const last = await readFile(lastPlace, "utf8").catch(() => "");
  const { canceled, filePaths } = await dialog.showOpenDialog(window!, {
    // macOS shows the message, but not the title.
    message: options.title,
    // If this folder doesn't exist, the dialog would treat its name as a file name.
    defaultPath: (await pathExists(last)) ? last : homedir(),
    ...options,
  });
  // The Windows dialog changes the program's working directory to the chosen folder, which could then not be renamed,
  // nor its USB stick removed.
  process.chdir(dirname(process.execPath));
  const [chosen] = filePaths;
  if (canceled || chosen === undefined) return [];
  await writeFile(lastPlace, dirname(chosen)).catch(() => {});
  return filePaths;
}

/** Lets the author choose a folder. Automated runs set the environment variable instead. */
export async function chooseFolder(variable: string, options: OpenDialogOptions): Promise<string | null> {
  const unattended = process.env.HALVANE_E2E === "1" && process.env[variable];
  if (unattended) return unattended;
  const [chosen] = await choosePaths({ properties: ["openDirectory"], ...options });
  return chosen ?? null;
}
