import { readFileSync } from "node:fs";
import { resolve } from "node:path";
import { fileURLToPath } from "node:url";
import react from "@vitejs/plugin-react";
import { defineConfig, type Plugin } from "vite";

const folder = import.meta.dirname;

/** Hot reloading puts a script into the document itself, which the page's policy forbids. */
function allowInlineScriptsInDevelopment(): Plugin {
  return {
    name: "allow-inline-scripts-in-development",
    apply: "serve",
    transformIndexHtml: (html) => html.replace("script-src 'self'", "script-src 'self' 'unsafe-inline'"),
  };
}

/** The package of each font that the page uses, and the name of its licence beside the page. */
const FONT_LICENCES = {
  "@fontsource-variable/inter": "inter-LICENSE.txt",
  "@fontsource/dejavu-sans": "dejavu-sans-LICENSE.txt",
  "@fontsource/noto-sans-math": "noto-sans-math-LICENSE.txt",
  "@fontsource/sawarabi-gothic": "sawarabi-gothic-LICENSE.txt",
};

/** The fonts' licences ask to be passed on with them. */
function shipFontLicences(): Plugin {
  return {
    name: "ship-font-licences",
    apply: "build",
    generateBundle() {
      for (const [fontPackage, fileName] of Object.entries(FONT_LICENCES)) {
        const licence = fileURLToPath(import.meta.resolve(`${fontPackage}/LICENSE`));
        this.emitFile({ type: "asset", fileName: `assets/${fileName}`, source: readFileSync(licence) });
      }
    },
  };
}

export default defineConfig({
  root: resolve(folder, "src/page"),
  // The window loads the page from its file, at whatever place it lies.
  base: "./",
  publicDir: false,
  logLevel: "warn",
  plugins: [react(), shipFontLicences(), allowInlineScriptsInDevelopment()],
  worker: { format: "es" },
  build: {
    outDir: resolve(folder, "dist/page"),
    emptyOutDir: true,
    target: "chrome120",
    sourcemap: true,
    // The page's policy lets fonts come from its own files only, not from data addresses.
    assetsInlineLimit: 0,
    modulePreload: false,
    chunkSizeWarningLimit: 10_000,
  },
});
