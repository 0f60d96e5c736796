import { resolve } from "node:path";
import { defineConfig } from "vite";
import { shipLibraryLicenses } from "../../scripts/ship-library-licenses.ts";

const folder = import.meta.dirname;

/** Builds the host script: one file for Node that includes everything except the desktop runtime. */
export default defineConfig({
  root: folder,
  resolve: { tsconfigPaths: true },
  publicDir: false,
  logLevel: "warn",
  plugins: [shipLibraryLicenses()],
  ssr: { noExternal: true, external: ["electron"] },
  build: {
    ssr: resolve(folder, "src/host/main.ts"),
    outDir: resolve(folder, "dist/host"),
    emptyOutDir: true,
    minify: false,
    sourcemap: true,
    target: "node20",
    rolldownOptions: { output: { entryFileNames: "main.js" } },
  },
});
