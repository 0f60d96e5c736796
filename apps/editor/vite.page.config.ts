import { resolve } from "node:path";
import react from "@vitejs/plugin-react";
import { defineConfig, type Plugin } from "vite";
import { shipFontLicenses } from "../../scripts/ship-font-licenses.ts";
import { shipLibraryLicenses } from "../../scripts/ship-library-licenses.ts";

const folder = import.meta.dirname;

/** Allows inline scripts during development: hot reloading needs one, and the page's security policy forbids them. */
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
  // Relative URLs, because the window loads the page from a file, in whichever folder the editor is installed.
  base: "./",
  publicDir: false,
  logLevel: "warn",
  plugins: [react(), shipFontLicenses(), shipLibraryLicenses(), allowInlineScriptsInDevelopment()],
  worker: { format: "es" },
  build: {
    outDir: resolve(folder, "dist/page"),
    emptyOutDir: true,
    target: "chrome120",
    sourcemap: true,
    // Keeps fonts as files, because the page's security policy forbids data URLs for them.
    assetsInlineLimit: 0,
    modulePreload: false,
    chunkSizeWarningLimit: 10_000,
  },
});
