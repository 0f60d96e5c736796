import { copyFile, mkdir, mkdtemp, readdir, symlink } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { browserFolders } from "@halvane/desktop-runtime/browser/browser-folder";
import { findBrowser } from "@halvane/desktop-runtime/browser/find-browser";

/**
 * The environment in which the editor's number fields show "۱٫۵". On Linux, the browser takes its language from text
 * files beside its program, so this copies the English ones under a Persian name. Other systems use their own
 * language.
 */
export async function persianBrowser(): Promise<Record<string, string>> {
  const [installed] = browserFolders(findBrowser() ?? "");
  if (!installed) return {};
  const persian = await mkdtemp(join(tmpdir(), "halvane-persian-"));
  const names = await readdir(installed);
  const program = names.find((name) => /^(chrome|chromium|msedge)$/.test(name)) ?? "";
  for (const name of names) {
    if (name !== program && name !== "locales") await symlink(join(installed, name), join(persian, name));
  }
  // Copies the program, because the browser would follow a symlink to its own language files.
  await copyFile(join(installed, program), join(persian, program));
  await mkdir(join(persian, "locales"));
  await copyFile(join(installed, "locales/en-US.pak"), join(persian, "locales/fa.pak"));
  return { HALVANE_BROWSER: join(persian, program), LANGUAGE: "fa" };
}
