import { spawn } from "node:child_process";
import { once } from "node:events";
import { mkdtemp } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { TestProject } from "vitest/node";

/**
 * Deletes the folders when the parent process closes the input or ends. Retries, because browsers may still be
 * writing there.
 */
const REMOVE_AT_THE_END = `
  const { rm } = require("node:fs/promises");
  process.stdin.resume().on("close", () => {
    for (const folder of process.argv.slice(1)) rm(folder, { recursive: true, force: true, maxRetries: 20 });
  });
`;

/**
 * Creates a temporary folder for a test run, which the tests, their applications and browsers use. A separate process
 * deletes it, so it's also gone after Ctrl+C or a crash.
 */
export default async function setup({ vitest }: TestProject): Promise<() => Promise<void>> {
  const folder = await mkdtemp(join(tmpdir(), "halvane-tests-"));
  // Vitest's own temporary folders are included, because Vitest leaves them behind if it's interrupted.
  const folders = [folder, ...vitest.projects.map(({ tmpDir }) => tmpDir)];
  const remover = spawn(process.execPath, ["--eval", REMOVE_AT_THE_END, ...folders], {
    detached: true,
    stdio: ["pipe", "ignore", "ignore"],
    windowsHide: true,
  });
  // Each system uses a different one of these variables.
  for (const name of ["TMPDIR", "TEMP", "TMP"]) process.env[name] = folder;
  return async () => {
    remover.stdin.end();
    await once(remover, "exit");
  };
}
