import { pathToFileURL } from "node:url";
import { startTests, type VitestRunner } from "@vitest/runner";
import { disableSymlinks, simulateOneDrive } from "./simulate-windows";

const TIME_LIMIT_MS = 300_000;

const runner: VitestRunner = {
  config: {
    root: import.meta.dirname,
    setupFiles: [],
    name: undefined,
    passWithNoTests: false,
    testNamePattern: undefined,
    allowOnly: false,
    sequence: { seed: 0, hooks: "stack", setupFiles: "list" },
    chaiConfig: undefined,
    maxConcurrency: 1,
    testTimeout: TIME_LIMIT_MS,
    hookTimeout: TIME_LIMIT_MS,
    retry: 0,
    includeTaskLocation: false,
    tags: [],
    tagsFilter: undefined,
    strictTags: false,
  },
  importFile: (file) => import(pathToFileURL(file).href),
  onAfterRunTask({ name, result }) {
    const [error] = result?.errors ?? [];
    const state = error?.syscall === "symlink" ? "skip" : result?.state;
    console.log(JSON.stringify({ name, state, error: error?.stack }));
  },
};

disableSymlinks();
simulateOneDrive();
await startTests(process.argv.slice(2), runner);
console.log("All tests have run.");
process.exit();
