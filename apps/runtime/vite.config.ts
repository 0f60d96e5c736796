import { resolve } from "node:path";
import { defineConfig } from "vite";
import { shipFontLicences } from "../../scripts/ship-font-licences.ts";
import { shipLibraryLicences } from "../../scripts/ship-library-licences.ts";

const folder = import.meta.dirname;

/** The standalone page that every exported game carries. */
export default defineConfig({
  root: folder,
  base: "./",
  publicDir: false,
  logLevel: "warn",
  plugins: [shipFontLicences(), shipLibraryLicences()],
  build: {
    outDir: resolve(folder, "dist"),
    emptyOutDir: true,
    target: "chrome120",
    sourcemap: true,
    assetsInlineLimit: 0,
    modulePreload: false,
    chunkSizeWarningLimit: 10_000,
  },
});
