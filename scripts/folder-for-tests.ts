import { spawn } from "node:child_process";
import { once } from "node:events";
import { mkdtemp } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { TestProject } from "vitest/node";

/** Waits until whoever started it has ended or says so. Browsers may be writing there for a moment longer. */
const REMOVE_AT_THE_END = `
  const { rm } = require("node:fs/promises");
  process.stdin.resume().on("close", () => {
    for (const folder of process.argv.slice(1)) rm(folder, { recursive: true, force: true, maxRetries: 20 });
  });
`;

/**
 * Gives a test run a temporary folder of its own: for the tests, for the applications that they start and for their
 * browsers. Another process removes it, so that nothing stays after Ctrl+C or a crash either.
 */
export default async function setup({ vitest }: TestProject): Promise<() => Promise<void>> {
  const folder = await mkdtemp(join(tmpdir(), "halvane-tests-"));
  // Those that vitest has made for itself would stay where it is interrupted.
  const folders = [folder, ...vitest.projects.map(({ tmpDir }) => tmpDir)];
  const remover = spawn(process.execPath, ["--eval", REMOVE_AT_THE_END, ...folders], {
    detached: true,
    stdio: ["pipe", "ignore", "ignore"],
    windowsHide: true,
  });
  // Each system goes by another of these.
  for (const name of ["TMPDIR", "TEMP", "TMP"]) process.env[name] = folder;
  return async () => {
    remover.stdin.end();
    await once(remover, "exit");
  };
}
