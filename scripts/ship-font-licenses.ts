import { readFileSync } from "node:fs";
import { fileURLToPath } from "node:url";
import type { Plugin } from "vite";

const FONT_PACKAGE = /node_modules\/(@fontsource(?:-variable)?\/([^/]+))\//;

/** Adds the license of every font to the build, because the licenses require it. */
export function shipFontLicenses(): Plugin {
  return {
    name: "ship-font-licenses",
    apply: "build",
    generateBundle(_options, bundle) {
      const shipped = new Set<string>();
      for (const file of Object.values(bundle)) {
        if (file.type !== "asset") continue;
        for (const original of file.originalFileNames) {
          const [, fontPackage, name] = FONT_PACKAGE.exec(original) ?? [];
          if (!fontPackage || shipped.has(fontPackage)) continue;
          shipped.add(fontPackage);
          const license = fileURLToPath(import.meta.resolve(`${fontPackage}/LICENSE`));
          this.emitFile({
            type: "asset",
            fileName: `assets/${name}-LICENSE.txt`,
            source: readFileSync(license),
          });
        }
      }
    },
  };
}
