import { resolve } from "node:path";
import { defineConfig } from "vite";

const folder = import.meta.dirname;

const pageScript = {
  lib: {
    entry: resolve(folder, "src/page/install.ts"),
    formats: ["iife" as const],
    name: "desktopRuntimePage",
  },
  target: "chrome120",
  rolldownOptions: { output: { entryFileNames: "page.js" } },
};

const nodePrograms = {
  ssr: true,
  target: "node20",
  rolldownOptions: {
    input: ["main", "electron", "module-hook"].map((name) => resolve(folder, `src/${name}.ts`)),
    output: { entryFileNames: "[name].js", chunkFileNames: "[name].js" },
  },
};

/**
 * Two builds into one folder: the mode "page" builds the script for the page, the default mode the programs for Node.
 */
export default defineConfig(({ mode }) => ({
  root: folder,
  resolve: { tsconfigPaths: true },
  logLevel: "warn",
  build: {
    outDir: resolve(folder, "dist"),
    emptyOutDir: false,
    copyPublicDir: true,
    minify: false,
    ...(mode === "page" ? pageScript : nodePrograms),
  },
}));
