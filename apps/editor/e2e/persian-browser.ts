import { copyFile, mkdir, mkdtemp, readdir, symlink } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { browserFolders } from "@halvane/desktop-runtime/browser/browser-folder";
import { findBrowser } from "@halvane/desktop-runtime/browser/find-browser";

/**
 * The surroundings in which the editor's fields write "۱٫۵". A browser on Linux speaks a language whose texts lie beside its
 * program; these are English ones under a Persian name. Elsewhere the window keeps the language of its system.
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
  // Not by a link, which the browser would follow to its own texts.
  await copyFile(join(installed, program), join(persian, program));
  await mkdir(join(persian, "locales"));
  await copyFile(join(installed, "locales/en-US.pak"), join(persian, "locales/fa.pak"));
  return { HALVANE_BROWSER: join(persian, program), LANGUAGE: "fa" };
}
