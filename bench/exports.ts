/*
 * Measures two things an author or player waits for: building a Linux game, and opening a web game
 * up to its first map. Both start from a new starter project in a temporary folder, which `close`
 * deletes. The first times the whole export, while the second exports once in `prepare` and times
 * only the page.
 */
import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import type { OpenedProject } from "../apps/editor/src/bridge/operations";
import { BuildWork } from "../apps/editor/src/host/exports/build-work";
import { DesktopExporter } from "../apps/editor/src/host/exports/desktop-exporter";
import { WebExporter } from "../apps/editor/src/host/exports/web-exporter";
import { ProjectService } from "../apps/editor/src/host/project/project-service";
import { openBrowser, serveFolder } from "../apps/runtime/e2e/served-game";
import type { Bench } from "./bench";
import { appears } from "./window/appears";

const ROOT = join(import.meta.dirname, "..");
/**
 * The exporters read the runtime from its `dist` folder, so it must be built before these
 * benchmarks run.
 */
const SOURCES = { runtimeDistPath: join(ROOT, "apps/runtime/dist"), templatesRoot: join(ROOT, "templates") };
/**
 * With the warm-up run, the game is built four times.
 */
const ROUNDS = 3;

const buildOptions = (outputDirectory: string) => ({
  outputDirectory,
  developmentBuild: false,
  includeDebugTools: false,
  includeSourceMaps: false,
});

/**
 * The caller owns the folder and has to delete it. Exports are written into it as well, so one
 * deletion removes everything.
 */
async function createStarterProject(): Promise<{ folder: string; project: OpenedProject }> {
  const folder = await mkdtemp(join(tmpdir(), "halvane-bench-"));
  const service = new ProjectService(SOURCES.templatesRoot);
  return { folder, project: await service.createProject(folder, DEFAULT_PROJECT_OPTIONS) };
}

export const benches: Bench[] = [
  {
    name: "exports: build the starter project for Linux",
    rounds: ROUNDS,
    async prepare() {
      const { folder, project } = await createStarterProject();
      const output = join(folder, "linux");
      const paths = {
        ...SOURCES,
        gameShellSourcePath: join(ROOT, "apps/editor/resources/game-shell"),
        desktopRuntimePath: join(ROOT, "packages/desktop-runtime/release"),
      };
      const options = { ...buildOptions(output), platform: "linux" as const };
      return {
        async run() {
          // Each round builds into an empty place. `force` is needed for the first run, when there
          // is no output yet. The deletion is part of the measured time.
          await rm(output, { recursive: true, force: true });
          await new DesktopExporter().export(
            project.bundle,
            project.rootPath,
            paths,
            options,
            new BuildWork(),
          );
        },
        close: () => rm(folder, { recursive: true }),
      };
    },
  },
  {
    name: "exports: open a game's page, start a new game, see its first map",
    limitMs: 2000,
    async prepare() {
      const { folder, project } = await createStarterProject();
      const output = join(folder, "web");
      const options = buildOptions(output);
      await new WebExporter().export(project.bundle, project.rootPath, SOURCES, options, new BuildWork());
      const game = await serveFolder(output, "/game/");
      const browser = await openBrowser();
      // Holds the time of the latest round for `lastMs`, which replaces the time of the whole
      // `run`. Creating and closing the page are therefore left out.
      let ms = 0;
      return {
        async run() {
          const page = await browser.newPage();
          const start = performance.now();
          await page.goto(game.url);
          // The click waits until the button is there, so loading the title screen is included in
          // the time.
          await page.getByRole("button", { name: "New Game" }).click();
          await appears(page, "[data-runtime-status=running]");
          ms = performance.now() - start;
          await page.close();
        },
        lastMs: () => ms,
        async close() {
          // The server still uses the folder, so it is closed before the folder is deleted.
          await Promise.all([browser.close(), game.close()]);
          await rm(folder, { recursive: true });
        },
      };
    },
  },
];
