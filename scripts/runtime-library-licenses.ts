import { spawnSync } from "node:child_process";
import { existsSync } from "node:fs";
import { copyFile, cp, writeFile } from "node:fs/promises";
import { join } from "node:path";

/**
 * Debian's folder with full license texts. The packages' own licenses only refer to them, and other systems don't
 * have the folder.
 */
const WHOLE_TEXTS = "common-licenses";

/** Copies the licenses of the included system libraries, and writes where to get their source code. */
export async function writeLibraryLicenses(libraries: readonly string[], folder: string): Promise<void> {
  const owners = packagesWith(libraries);
  if (owners.length === 0) return;
  await cp(join("/usr/share", WHOLE_TEXTS), join(folder, WHOLE_TEXTS), {
    recursive: true,
    dereference: true,
  });
  for (const owner of owners) {
    const license = `/usr/share/doc/${owner}/copyright`;
    if (existsSync(license)) await copyFile(license, join(folder, `${owner}.txt`));
  }
  await writeFile(join(folder, "README.txt"), notesOn(owners));
}

/** Returns the Debian packages of the libraries. Empty on other systems. */
function packagesWith(libraries: readonly string[]): string[] {
  // Packages can list a file under "/lib" that the system has under "/usr/lib", or vice versa.
  const patterns = libraries.map((file) => `*${file.replace(/^\/usr(?=\/)/, "")}`);
  const { stdout } = spawnSync("dpkg-query", ["--search", ...patterns], { encoding: "utf8" });
  return [...new Set((stdout ?? "").match(/^[^:,\n]+/gm))];
}

function notesOn(owners: readonly string[]): string {
  const format = `--showformat=\${source:Package} \${source:Version}\n`;
  const { stdout } = spawnSync("dpkg-query", ["--show", format, "chromium", ...owners], { encoding: "utf8" });
  const sources = [...new Set(stdout.trim().split("\n"))].sort().join("\n");
  return `The libraries in the folder above are unchanged copies from Debian, or from a system based on it. You can replace
them with other builds. This folder has their licenses. Where these refer to /usr/share/${WHOLE_TEXTS}, see the
folder ${WHOLE_TEXTS}.

The libraries and the browser are built from these source packages, listed with their versions. Debian has them at
https://snapshot.debian.org, Ubuntu at https://launchpad.net/ubuntu:

${sources}
`;
}
