import { resolve } from "node:path";
import { gzipSync } from "node:zlib";
import { defineConfig, type Plugin, type Rolldown } from "vite";
import { shipFontLicenses } from "../../scripts/ship-font-licenses.ts";
import { shipLibraryLicenses } from "../../scripts/ship-library-licenses.ts";
import { PACKED, SCRIPT_FOLDER } from "./src/standalone/packed-names.ts";

const folder = import.meta.dirname;

/** Builds the standalone page that every exported game includes. */
export default defineConfig({
  root: folder,
  resolve: { tsconfigPaths: true },
  base: "./",
  publicDir: false,
  logLevel: "warn",
  plugins: [shipFontLicenses(), shipLibraryLicenses(), nameEngine(), packEngine()],
  build: {
    outDir: resolve(folder, "dist"),
    emptyOutDir: true,
    // The oldest supported versions, because players use their own browsers.
    target: ["chrome120", "firefox128", "safari16.4"],
    sourcemap: true,
    assetsInlineLimit: 0,
    modulePreload: false,
    // The game's styles are small, and the engine would have to wait for a separate style sheet.
    cssCodeSplit: false,
    chunkSizeWarningLimit: 10_000,
  },
});

/** Adds a compressed copy of the engine for slow connections, which `standalone/engine-script.ts` unpacks. */
function packEngine(): Plugin {
  return {
    name: "pack-engine",
    enforce: "post",
    generateBundle(_options, bundle) {
      const engine = Object.values(bundle).find(isEngine);
      if (!engine) return;
      if (engine.code.includes("import.meta"))
        this.error("The engine can't use import.meta, because its unpacked copy has a blob URL.");
      const script = engine.code.replace(/(from\s*|import\s*)(["'`])\.\//g, `$1$2${SCRIPT_FOLDER}`);
      const source = gzipSync(script, { level: 9 });
      this.emitFile({ type: "asset", fileName: engine.fileName + PACKED, source });
    },
  };
}

function isEngine(file: Rolldown.OutputAsset | Rolldown.OutputChunk): file is Rolldown.OutputChunk {
  return file.type === "chunk" && file.name === "create-game";
}

/** Tells the page the URL of the engine's script, so that it can load while the player reads the title. */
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
