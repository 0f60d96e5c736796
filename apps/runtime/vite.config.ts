import { resolve } from "node:path";
import { defineConfig, type Plugin } from "vite";
import { shipFontLicences } from "../../scripts/ship-font-licences.ts";
import { shipLibraryLicences } from "../../scripts/ship-library-licences.ts";

const folder = import.meta.dirname;

/** The standalone page that every exported game carries. */
export default defineConfig({
  root: folder,
  base: "./",
  publicDir: false,
  logLevel: "warn",
  plugins: [shipFontLicences(), shipLibraryLicences(), nameEngine()],
  build: {
    outDir: resolve(folder, "dist"),
    emptyOutDir: true,
    // Players choose their browsers themselves. These, and whatever is newer.
    target: ["chrome120", "firefox128", "safari16.4"],
    sourcemap: true,
    assetsInlineLimit: 0,
    modulePreload: false,
    // The game's styles are small, and the engine would wait for a file of their own.
    cssCodeSplit: false,
    chunkSizeWarningLimit: 10_000,
  },
});

/** Tells the page where the engine's script lies, so that it can travel before the title asks for it. */
function nameEngine(): Plugin {
  return {
    name: "name-engine",
    transformIndexHtml: {
      order: "post",
      handler(_page, { bundle = {} }) {
        const engine = Object.values(bundle).find(
          (file) => file.type === "chunk" && file.name === "create-game",
        );
        return [{ tag: "link", attrs: { id: "engine", href: `./${engine?.fileName}` }, injectTo: "head" }];
      },
    },
  };
}
