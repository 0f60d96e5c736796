import { BrowserWindow, dialog, type OpenDialogOptions } from "electron";

/** Nothing is chosen when the author cancels. */
export async function choosePaths(options: OpenDialogOptions): Promise<string[]> {
  // Without a window, the dialog can open behind it.
  const [window] = BrowserWindow.getAllWindows();
  // A Mac shows no title.
  const { canceled, filePaths } = await dialog.showOpenDialog(window!, {
    message: options.title,
    ...options,
  });
  return canceled ? [] : filePaths;
}

/** Runs without a person at the screen answer through the environment variable. */
export async function chooseFolder(variable: string, options: OpenDialogOptions): Promise<string | null> {
  const unattended = process.env.HALVANE_E2E === "1" && process.env[variable];
  if (unattended) return unattended;
  const [chosen] = await choosePaths({ properties: ["openDirectory"], ...options });
  return chosen ?? null;
}
