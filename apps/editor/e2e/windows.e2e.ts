/*
 * Bundles the listed host tests with Vite, runs them with Node for Windows, and judges them by the
 * lines they print. Each entry is named after the last part of its path, so these last parts must
 * differ. Aliases put the kit's own modules in place of `vitest` and `electron`. Without a Node
 * for Windows, the test is skipped.
 */
import path from "node:path";
import { build, type Plugin } from "vite";
import { expect, it } from "vitest";
import { ROOT_FOLDER } from "../../../scripts/root-folder";
import { hasWindowsNode, runOnWindows, windowsPath } from "../../../scripts/windows/windows-node";

const HOST = path.join(ROOT_FOLDER, "apps/editor/src/host");
const KIT = path.join(ROOT_FOLDER, "scripts/windows");

/** Tests of the host's file handling, from a page's request to the disk. */
const TESTS = [
  "handlers/register-handlers",
  "faults/disk-faults",
  "faults/locked-files",
  "faults/killed-games",
  "faults/damaged-recovery",
  "project/known-folders",
  "project/renamed-index",
  "project/recovery-copy",
  "files/large-json",
  "exports/web-exporter",
  "exports/desktop-exporter",
  "plugins/plugin-service",
  "assets/asset-files",
];

/**
 * Replaces `import.meta.dirname` with the Windows path of the source file's folder, because the bundled code is in a
 * different folder.
 */
const placesOnWindows: Plugin = {
  name: "places-on-windows",
  enforce: "pre",
  transform(code, id) {
    if (id.includes("node_modules") || !code.includes("import.meta.dirname")) return;
    // `JSON.stringify` adds the quotes and doubles the backslashes, so that a Windows path becomes
    // a valid string literal.
    return code.replaceAll("import.meta.dirname", JSON.stringify(windowsPath(path.dirname(id))));
  },
};

it.skipIf(!hasWindowsNode())("passes the host's file tests with Node for Windows", async () => {
  const folder = path.join(process.env.TMPDIR!, "on-windows");
  await build({
    configFile: false,
    logLevel: "error",
    ssr: { noExternal: true },
    plugins: [placesOnWindows],
    resolve: {
      tsconfigPaths: true,
      alias: {
        vitest: path.join(KIT, "vitest-on-windows.ts"),
        electron: path.join(KIT, "electron-on-windows.ts"),
      },
    },
    build: {
      ssr: true,
      outDir: folder,
      minify: false,
      rolldownOptions: {
        input: {
          "run-tests": path.join(KIT, "run-tests.ts"),
          ...Object.fromEntries(
            TESTS.map((name) => [path.basename(name), path.join(HOST, `${name}.test.ts`)]),
          ),
        },
        output: { entryFileNames: "[name].mjs" },
      },
    },
  });
  const files = TESTS.map((name) => windowsPath(path.join(folder, `${path.basename(name)}.mjs`)));
  const said = (await runOnWindows(path.join(folder, "run-tests.mjs"), files)).trim().split("\n");
  // A run that breaks off halfway may have printed no failure, so its last line has to show that
  // it got to the end.
  expect(said.at(-1)).toBe("All tests have run.");
  const results = said.flatMap((line) => (line.startsWith("{") ? JSON.parse(line) : []));
  expect(results.filter(({ state }) => state === "fail")).toEqual([]);
  // Guards against bundles that hardly run any tests: the 13 files must give at least 14 passes.
  expect(results.filter(({ state }) => state === "pass").length).toBeGreaterThan(TESTS.length);
});
