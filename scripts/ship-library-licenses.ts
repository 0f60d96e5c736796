import { existsSync, readdirSync, readFileSync } from "node:fs";
import { dirname, join, normalize } from "node:path";
import type { Plugin } from "vite";

const PACKAGE_FOLDER = /^.*\/node_modules\/(?:@[^/]+\/)?[^/]+(?=\/)/;
const LICENSE_FILE = /^(licen[cs]e|copying)/i;

/**
 * Code by other authors inside a library: for each file, the name in its license. The licenses are comments, which
 * builds remove.
 */
const WITHIN: Record<string, Record<string, string>> = {
  phaser: {
    "src/geom/polygon/Earcut.js": "Mapbox",
    "src/geom/polygon/Simplify.js": "(c) 2017, Vladimir Agafonkin",
    "src/math/HashSimplex.js": "Stefan Gustavson",
    "src/physics/matter-js/lib/license.js": "Liam Brummitt",
    "src/physics/matter-js/poly-decomp/index.js": "Stefan Hedman",
  },
};
const COMMENT = /\/\*[\s\S]*?\*\/|(?:^\/\/.*\n)+/gm;

/**
 * Adds one file with the licenses of all libraries to the build, because the licenses require it. Vite's own list
 * omits code that a library includes, as Phaser does.
 */
export function shipLibraryLicenses(): Plugin {
  return {
    name: "ship-library-licenses",
    apply: "build",
    generateBundle(_options, bundle) {
      const folders = new Set<string>();
      for (const chunk of Object.values(bundle)) {
        if (chunk.type !== "chunk") continue;
        for (const id of chunk.moduleIds) {
          const folder = PACKAGE_FOLDER.exec(id.replaceAll("\\", "/"))?.[0];
          // Normalized, because dependencies are found with the system's own separators on Windows.
          if (folder) addWithDependencies(normalize(folder), folders);
        }
      }
      this.emitFile({
        type: "asset",
        fileName: "THIRD_PARTY_LIBRARIES.md",
        source: `# Libraries in this program\n\n${[...folders].map(licenseOf).sort().join("\n")}`,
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

/** Looks for a package in the library's own node_modules, then in those of its parent folders. */
function findInstalled(name: string, folder: string): string | undefined {
  const installed = join(folder, "node_modules", name);
  if (existsSync(installed)) return installed;
  return dirname(folder) === folder ? undefined : findInstalled(name, dirname(folder));
}

function licenseOf(folder: string): string {
  const { name, version } = descriptionOf(folder);
  const file = readdirSync(folder).find((entry) => LICENSE_FILE.test(entry));
  if (!file) throw new Error(`The library ${name} has no license file to include.`);
  const license = readFileSync(join(folder, file), "utf8").trim();
  const within = Object.entries(WITHIN[name] ?? {}).map(
    ([part, owner]) => `\n### ${part}\n\n${commentOf(owner, join(folder, part))}\n`,
  );
  return `## ${name} ${version}\n\n${license}\n${within.join("")}`;
}

function commentOf(owner: string, file: string): string {
  const comment = readFileSync(file, "utf8")
    .match(COMMENT)
    ?.find((text) => text.includes(owner));
  if (!comment) throw new Error(`${file} no longer has the license of ${owner}.`);
  return comment.replace(/^ ?(\/?\*+\/?|\/\/) ?/gm, "").trim();
}

function descriptionOf(folder: string) {
  return JSON.parse(readFileSync(join(folder, "package.json"), "utf8"));
}
