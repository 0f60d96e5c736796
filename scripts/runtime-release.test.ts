import { spawnSync } from "node:child_process";
import { mkdtemp, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, it, onTestFinished } from "vitest";
import { LAUNCHER } from "./runtime-release";

it.runIf(process.platform === "linux").each([
  ["the system's libraries first", "exit 0", /:FOLDER\/libraries$/],
  ["the bundled libraries first if the browser can't use the system's", "exit 1", /^FOLDER\/libraries:/],
])("a game for Linux loads %s", async (_order, answer, order) => {
  const folder = await mkdtemp(join(tmpdir(), "Salt & Iron's "));
  onTestFinished(() => rm(folder, { recursive: true }));
  const programs = {
    electron: LAUNCHER,
    "browser.bin": `#!/bin/sh\n${answer}\n`,
    "node.bin": '#!/bin/sh\necho "$LD_LIBRARY_PATH"\n',
  };
  for (const [name, text] of Object.entries(programs)) {
    await writeFile(join(folder, name), text, { mode: 0o755 });
  }
  const { stdout } = spawnSync(join(folder, "electron"), { encoding: "utf8" });
  expect(stdout.trim().replaceAll(folder, "FOLDER")).toMatch(order);
});
