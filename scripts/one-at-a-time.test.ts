/*
 * Tests the lock between real processes, because it's a socket that the system releases when its
 * owner ends. Each process imports a copy of the module and runs a short script. The tests wait
 * for a process's output before they take the next step, and so control who holds the lock.
 */
import { spawn } from "node:child_process";
import { once } from "node:events";
import { copyFileSync, mkdtempSync } from "node:fs";
import { tmpdir } from "node:os";
import { dirname, join } from "node:path";
import { text } from "node:stream/consumers";
import { pathToFileURL } from "node:url";
import { expect, it } from "vitest";

/** A copy in its own folder has its own lock, so real starts don't interfere. */
const MODULE = join(mkdtempSync(join(tmpdir(), "one-at-a-time-")), "copy.mjs");
copyFileSync(join(import.meta.dirname, "one-at-a-time.mjs"), MODULE);

function start(script: string) {
  const takeTurns = `const { oneAtATime, editorAddress, isEditorOpen } = await import("${pathToFileURL(MODULE)}");`;
  return spawn(process.execPath, ["--input-type=module", "--eval", takeTurns + script], {
    stdio: ["pipe", "pipe", "inherit"],
  });
}

/** Prints a line when its work begins, and ends the work when its input closes. */
const startWorker = () =>
  start(`
    await oneAtATime(async () => {
      console.log("begins");
      for await (const _ of process.stdin);
      console.log("ends");
    });
  `);

it("a second start waits until the first has finished or been killed", async () => {
  const killed = startWorker();
  // The first worker must hold the lock before the next one starts, otherwise either could get it.
  await once(killed.stdout, "data");
  const first = startWorker();
  expect(String((await once(first.stdout, "data"))[0])).toContain("already starting");
  killed.kill("SIGKILL");
  // The kill closes the waiting worker's connection, which makes it try for the lock again.
  expect(String((await once(first.stdout, "data"))[0])).toBe("begins\n");

  const second = startWorker();
  // With its input already closed, the second worker would finish at once if it didn't have to
  // wait for the lock.
  second.stdin.end();
  // Consumes the waiting message, so that the texts compared below contain only the work's own
  // lines.
  await once(second.stdout, "data");
  first.stdin.end();
  const [firstSaid, secondSaid] = await Promise.all([text(first.stdout), text(second.stdout)]);
  expect([firstSaid, secondSaid]).toEqual(["ends\n", "begins\nends\n"]);
});

it("detects an open editor, even a hung one, but not a killed one", async () => {
  const isEditorOpen = () => text(start("console.log(await isEditorOpen())").stdout);
  const editor = start(`
    const { createServer } = await import("node:net");
    createServer((starter) => starter.destroy()).listen(editorAddress, () => console.log("open"));
  `);
  await once(editor.stdout, "data");
  expect(await isEditorOpen()).toBe("true\n");
  // A stopped process runs no code, but the system still accepts connections to its socket. That
  // is enough for `isEditorOpen`.
  if (process.platform !== "win32") editor.kill("SIGSTOP");
  expect(await isEditorOpen()).toBe("true\n");
  editor.kill("SIGKILL");
  // The system releases the socket when the process ends, so the last check has to wait for that.
  await once(editor, "exit");
  expect(await isEditorOpen()).toBe("false\n");
});

// 6 workers take the lock 20 times each. The pause between creating and deleting the folder gives
// an overlapping worker the chance to fail, and its exit code would then not be 0.
it.runIf(process.platform === "linux")("many simultaneous starts run one after another", async () => {
  const workers = Array.from({ length: 6 }, () =>
    start(`
      const { mkdirSync, rmdirSync } = await import("node:fs");
      const folder = ${JSON.stringify(join(dirname(MODULE), "at-work"))};
      for (let time = 0; time < 20; time += 1) {
        await oneAtATime(async () => {
          // Throws if another worker has already created it.
          mkdirSync(folder);
          await new Promise(setImmediate);
          rmdirSync(folder);
        });
      }
    `),
  );
  for (const worker of workers) worker.stdout.resume();
  const ends = await Promise.all(workers.map((worker) => once(worker, "exit")));
  expect(ends).toEqual(workers.map(() => [0, null]));
});
