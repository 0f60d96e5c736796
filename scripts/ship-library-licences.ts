import { existsSync, readdirSync, readFileSync } from "node:fs";
import { dirname, join } from "node:path";
import type { Plugin } from "vite";

const PACKAGE_FOLDER = /^.*\/node_modules\/(?:@[^/]+\/)?[^/]+(?=\/)/;
const LICENCE_FILE = /^(licen[cs]e|copying)/i;

/**
 * Puts the licences of all libraries in a build into one file beside it: they ask to be passed on with every copy.
 * Vite's own list lacks what a library has built into itself, as Phaser does.
 */
export function shipLibraryLicences(): Plugin {
  return {
    name: "ship-library-licences",
    apply: "build",
    generateBundle(_options, bundle) {
      const folders = new Set<string>();
      for (const chunk of Object.values(bundle)) {
        if (chunk.type !== "chunk") continue;
        for (const id of chunk.moduleIds) {
          const folder = PACKAGE_FOLDER.exec(id.replaceAll("\\", "/"))?.[0];
          if (folder) addWithDependencies(folder, folders);
        }
      }
      this.emitFile({
        type: "asset",
        fileName: "THIRD_PARTY_LIBRARIES.md",
        source: `# Libraries in this program\n\n${[...folders].map(licenceOf).sort().join("\n")}`,
      });
    },
  };
}

function addWithDependencies(folder: string, folders: Set<string>): void {
  if (folders.has(folder)) return;
  folders.add(folder);
  for (const name of Object.keys(descriptionOf(folder).dependencies ?? {})) {
    const installed = findInstalled(name, folder);
    if (installed) addWithDependencies(installed, folders);
  }
}

/** In the library's own folder of packages, or in one further up. */
function findInstalled(name: string, folder: string): string | undefined {
  const installed = join(folder, "node_modules", name);
  if (existsSync(installed)) return installed;
  return dirname(folder) === folder ? undefined : findInstalled(name, dirname(folder));
}

function licenceOf(folder: string): string {
  const { name, version } = descriptionOf(folder);
  const file = readdirSync(folder).find((entry) => LICENCE_FILE.test(entry));
  if (!file) throw new Error(`The library ${name} has no licence that could be passed on with it.`);
  return `## ${name} ${version}\n\n${readFileSync(join(folder, file), "utf8").trim()}\n`;
}

function descriptionOf(folder: string) {
  return JSON.parse(readFileSync(join(folder, "package.json"), "utf8"));
}
