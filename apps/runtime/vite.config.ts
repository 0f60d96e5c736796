import { resolve } from "node:path";
import { gzipSync } from "node:zlib";
import { defineConfig, type Plugin, type Rolldown } from "vite";
import { shipFontLicences } from "../../scripts/ship-font-licences.ts";
import { shipLibraryLicences } from "../../scripts/ship-library-licences.ts";
import { PACKED, SCRIPT_FOLDER } from "./src/standalone/packed-names.ts";

const folder = import.meta.dirname;

/** The standalone page that every exported game carries. */
export default defineConfig({
  root: folder,
  resolve: { tsconfigPaths: true },
  base: "./",
  publicDir: false,
  logLevel: "warn",
  plugins: [shipFontLicences(), shipLibraryLicences(), nameEngine(), packEngine()],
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

/** Brings the engine a second time, for slow lines: `standalone/engine-script.ts` unpacks it. */
function packEngine(): Plugin {
  return {
    name: "pack-engine",
    enforce: "post",
    generateBundle(_options, bundle) {
      const engine = Object.values(bundle).find(isEngine);
      if (!engine) return;
      if (engine.code.includes("import.meta")) this.error("An unpacked script has no address of its own.");
      const script = engine.code.replace(/(from\s*|import\s*)(["'`])\.\//g, `$1$2${SCRIPT_FOLDER}`);
      const source = gzipSync(script, { level: 9 });
      this.emitFile({ type: "asset", fileName: engine.fileName + PACKED, source });
    },
  };
}

function isEngine(file: Rolldown.OutputAsset | Rolldown.OutputChunk): file is Rolldown.OutputChunk {
  return file.type === "chunk" && file.name === "create-game";
}

/** Tells the page where the engine's script lies, so that it can travel before the title asks for it. */
function nameEngine(): Plugin {
  return {
    name: "name-engine",
    transformIndexHtml: {
      order: "post",
      handler(_page, { bundle = {} }) {
        const engine = Object.values(bundle).find(isEngine);
        return [{ tag: "link", attrs: { id: "engine", href: `./${engine?.fileName}` }, injectTo: "head" }];
      },
    },
  };
}
