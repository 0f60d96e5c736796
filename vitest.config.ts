import { configDefaults, defineConfig } from "vitest/config";

const ON_WINDOWS = "apps/editor/e2e/windows.e2e.ts";

/** `unit` tests run from the sources; `journeys` drive the built editor in its real window. */
export default defineConfig({
  test: {
    globalSetup: "scripts/folder-for-tests.ts",
    projects: [
      {
        resolve: { tsconfigPaths: true },
        test: {
          name: "unit",
          include: ["{apps,packages}/*/src/**/*.test.{ts,tsx}", "{tools,scripts}/**/*.test.ts"],
          setupFiles: ["scripts/keep-test-awake.ts"],
          // Ready to run as it is: turning its ten megabytes over takes longer than the tests that use it.
          server: { deps: { external: [/phaser/] } },
          // Only what hangs may fail by time: other work on the machine can slow a test tenfold.
          testTimeout: 300_000,
          hookTimeout: 300_000,
          expect: { poll: { timeout: 120_000 } },
        },
      },
      {
        resolve: { tsconfigPaths: true },
        // Takes two minutes beside the unit tests, and begins first: projects run in the order of their names.
        test: { name: "on Windows", include: [ON_WINDOWS], testTimeout: 600_000 },
      },
      {
        resolve: { tsconfigPaths: true },
        test: {
          name: "journeys",
          include: ["{apps,packages}/*/e2e/**/*.e2e.ts"],
          exclude: [...configDefaults.exclude, ON_WINDOWS],
          globalSetup: "scripts/build-before-journeys.ts",
          testTimeout: 600_000,
          hookTimeout: 600_000,
          // Long enough for any machine: the usual second is too short for a busy one.
          expect: { poll: { timeout: 120_000 } },
          // After the unit tests, and a few at a time: each one runs a browser.
          maxWorkers: 4,
          sequence: { groupOrder: 1 },
        },
      },
    ],
  },
});
