/*
 * Measures how long a player with a slow connection waits for the exported sample game. `prepare`
 * creates and exports the project once and opens a browser. Each round serves the export and loads
 * it in a new page. `run` takes the time itself and passes it on through `lastMs`, so starting the
 * server and closing the page don't count.
 */
import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { BuildWork } from "../apps/editor/src/host/exports/build-work";
import { WebExporter } from "../apps/editor/src/host/exports/web-exporter";
import { ProjectService } from "../apps/editor/src/host/project/project-service";
import { openBrowser, serveFolder } from "../apps/runtime/e2e/served-game";
import { SlowLine } from "../apps/runtime/e2e/slow-line";
import type { Bench, Measured } from "./bench";
import { appears } from "./window/appears";

const ROOT = join(import.meta.dirname, "..");
/** A connection like that of a phone or a hotel. */
const LINE = { megabits: 4, delayMs: 40 };

type Moment = "title" | "first map";

/** Simulates a player who follows a link to the sample game and presses "New Game" as soon as it appears. */
async function followLink(until: Moment, compresses: boolean): Promise<Measured> {
  const folder = await mkdtemp(join(tmpdir(), "halvane-bench-"));
  const project = await new ProjectService(join(ROOT, "templates")).createSampleProject(folder);
  const output = join(folder, "web");
  const options = {
    outputDirectory: output,
    developmentBuild: false,
    includeDebugTools: false,
    includeSourceMaps: false,
  };
  // The export takes the runtime from its `dist` folder, so the runtime has to be built first.
  const sources = {
    runtimeDistPath: join(ROOT, "apps/runtime/dist"),
    templatesRoot: join(ROOT, "templates"),
  };
  await new WebExporter().export(project.bundle, project.rootPath, sources, options, new BuildWork());
  const browser = await openBrowser();
  let ms = 0;
  return {
    async run() {
      const game = await serveFolder(output, "/game/", { line: new SlowLine(LINE), compresses });
      // The new page has a browser context of its own, so it doesn't find files of earlier rounds
      // in a cache.
      const page = await browser.newPage();
      const start = performance.now();
      // Continues as soon as the response arrives. Waiting for the page's load event could delay
      // the click on "New Game".
      await page.goto(game.url, { waitUntil: "commit" });
      await appears(page, ".title-menu button");
      // The clock keeps running, so the time to the first map includes the time to the title.
      if (until === "first map") {
        await page.getByRole("button", { name: "New Game" }).click();
        await appears(page, "[data-runtime-status=running]");
      }
      ms = performance.now() - start;
      await page.close();
      await game.close();
    },
    lastMs: () => ms,
    async close() {
      await browser.close();
      await rm(folder, { recursive: true });
    },
  };
}

export const benches: Bench[] = [
  { until: "title", limitMs: 2000 },
  { until: "first map", limitMs: 5000 },
].flatMap(({ until, limitMs }) =>
  [false, true].map((compresses) => ({
    name: `slow connection: ${until}, ${compresses ? "with" : "without"} compression by the server`,
    limitMs,
    rounds: 3,
    // TypeScript widens `until` to `string` in the list above, hence the cast.
    prepare: () => followLink(until as Moment, compresses),
  })),
);
