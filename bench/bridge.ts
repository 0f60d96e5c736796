/*
 * Measures how long calls from a page through the desktop runtime's bridge take. Each benchmark
 * launches its own application with a temporary user data folder, then runs its calls inside the
 * page. The page is prepared before the first round, and `close` removes what the launch has
 * created.
 */
import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import {
  type LaunchedApplication,
  launchApplication,
} from "@halvane/desktop-runtime/automation/launch-application";
import type { Bench } from "./bench";

const RUNTIME_FOLDER = join(import.meta.dirname, "../packages/desktop-runtime");
/**
 * One byte each in ASCII, so 20 MB.
 */
const LONG_TEXT_CHARACTERS = 20_000_000;

interface TestBridge {
  call(channel: string, ...args: unknown[]): Promise<unknown>;
}
type TestWindow = Window & { bridge: TestBridge; longText: string };

/** Measures requests in the desktop runtime's test application, which replies to them without doing any work. */
async function measureInPage(request: (application: LaunchedApplication) => Promise<unknown>) {
  const userData = await mkdtemp(join(tmpdir(), "halvane-bench-"));
  const application = await launchApplication({
    command: [
      process.execPath,
      join(RUNTIME_FOLDER, "dist/main.js"),
      join(RUNTIME_FOLDER, "e2e/application"),
      `--user-data-dir=${userData}`,
    ],
  });
  // The text is made in the page beforehand. Otherwise, building it or sending it there would
  // count as part of the request.
  await application.page.evaluate((length) => {
    (window as unknown as TestWindow).longText = "x".repeat(length);
  }, LONG_TEXT_CHARACTERS);
  return {
    run: () => request(application),
    async close() {
      // The application has to end first, because it uses the folder that is deleted next.
      await application.close();
      await rm(userData, { recursive: true, force: true });
    },
  };
}

export const benches: Bench[] = [
  {
    name: "bridge: 100 small round trips",
    limitMs: 200,
    prepare: () =>
      measureInPage(({ page }) =>
        page.evaluate(async () => {
          const { bridge } = window as unknown as TestWindow;
          // Each call waits for the previous reply, so the limit of 200 ms allows about 2 ms per
          // round trip.
          for (let count = 0; count < 100; count += 1) await bridge.call("echo", count);
        }),
      ),
  },
  {
    name: "bridge: reply of 20 MB",
    limitMs: 1000,
    rounds: 5,
    prepare: () =>
      measureInPage(({ page }) =>
        page.evaluate(async (length) => {
          // The reply isn't returned from the page, so passing it on to the benchmark adds no
          // time.
          await (window as unknown as TestWindow).bridge.call("ascii", length);
        }, LONG_TEXT_CHARACTERS),
      ),
  },
  {
    name: "bridge: request of 20 MB",
    limitMs: 1000,
    rounds: 5,
    prepare: () =>
      measureInPage(({ page }) =>
        page.evaluate(async () => {
          const { bridge, longText } = window as unknown as TestWindow;
          await bridge.call("length", longText);
        }),
      ),
  },
];
