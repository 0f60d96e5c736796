import { spawn } from "node:child_process";
import { once } from "node:events";
import { mkdtemp } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";

/** Waits until whoever started it has ended or says so. Browsers may be writing there for a moment longer. */
const REMOVE_AT_THE_END = `
  process.stdin.resume().on("close", () =>
    require("node:fs/promises").rm(process.argv[1], { recursive: true, force: true, maxRetries: 20 }));
`;

/**
 * Gives a test run a temporary folder of its own: for the tests, for the applications that they start and for their
 * browsers. Another process removes it, so that nothing stays after Ctrl+C or a crash either.
 */
export default async function setup(): Promise<() => Promise<void>> {
  const folder = await mkdtemp(join(tmpdir(), "halvane-tests-"));
  const remover = spawn(process.execPath, ["--eval", REMOVE_AT_THE_END, folder], {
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
