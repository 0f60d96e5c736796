import { resolve } from "node:path";
import { defineConfig } from "vite";

const folder = import.meta.dirname;

/** Builds the script that runs before the page. In the sandbox, it can only load the desktop runtime. */
export default defineConfig({
  root: folder,
  resolve: { tsconfigPaths: true },
  publicDir: false,
  logLevel: "warn",
  build: {
    lib: { entry: resolve(folder, "src/bridge/preload.ts"), formats: ["cjs"] },
    outDir: resolve(folder, "dist/bridge"),
    emptyOutDir: true,
    minify: false,
    target: "chrome120",
    rolldownOptions: { external: ["electron"], output: { entryFileNames: "preload.cjs" } },
  },
});
