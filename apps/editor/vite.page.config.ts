import { resolve } from "node:path";
import react from "@vitejs/plugin-react";
import { defineConfig, type Plugin } from "vite";
import { shipFontLicences } from "../../scripts/ship-font-licences.ts";
import { shipLibraryLicences } from "../../scripts/ship-library-licences.ts";

const folder = import.meta.dirname;

/** Hot reloading puts a script into the document itself, which the page's policy forbids. */
function allowInlineScriptsInDevelopment(): Plugin {
  return {
    name: "allow-inline-scripts-in-development",
    apply: "serve",
    transformIndexHtml: (html) => html.replace("script-src 'self'", "script-src 'self' 'unsafe-inline'"),
  };
}

export default defineConfig({
  root: resolve(folder, "src/page"),
  resolve: { tsconfigPaths: true },
  // The window loads the page from its file, at whatever place it lies.
  base: "./",
  publicDir: false,
  logLevel: "warn",
  plugins: [react(), shipFontLicences(), shipLibraryLicences(), allowInlineScriptsInDevelopment()],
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
