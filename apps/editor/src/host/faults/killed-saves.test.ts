import { type ChildProcess, fork } from "node:child_process";
import { once } from "node:events";
import { mkdtemp, readdir, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { build } from "vite";
import { afterAll, beforeAll, expect, it } from "vitest";
import { isTemporaryName } from "../files/atomic-write";
import { listRelativeFiles } from "../files/relative-files";
import { ProjectService } from "../project/project-service";
import { saveProject } from "../project/save-project";
import { numberedProject } from "./saving-process";

/** Set it higher to look for a fault that shows rarely. */
const ROUNDS = Number(process.env.HALVANE_KILL_ROUNDS ?? 8);
/** Longer than two saves take, so that the kill falls into any step of one. */
const LONGEST_RUN_MS = 250;

let folder: string;
let script: string;
beforeAll(async () => {
  folder = await mkdtemp(path.join(tmpdir(), "halvane-kill-"));
  // Built once, because a process that compiles first takes a second to start.
  await build({
    configFile: false,
    logLevel: "error",
    ssr: { noExternal: true },
    build: { ssr: path.join(import.meta.dirname, "saving-process.ts"), outDir: folder, minify: false },
  });
  const [name] = await readdir(folder);
  script = path.join(folder, name!);
}, 60_000);
afterAll(() => rm(folder, { recursive: true, force: true }));

it(
  "opens the last whole save, or a later one, after the editor is killed at any moment",
  async () => {
    const rootPath = path.join(folder, "project");
    await saveProject(rootPath, numberedProject(0), { backup: false });
    let lastSaved = 0;
    for (let round = 0; round < ROUNDS; round += 1) {
      const saving = fork(script, [rootPath, String(lastSaved + 1)], { stdio: "inherit" });
      saving.on("message", (number) => {
        lastSaved = Number(number);
      });
      await once(saving, "message");
      await wait(Math.random() * LONGEST_RUN_MS);
      await kill(saving);

      const { bundle } = await new ProjectService().openProject(rootPath);
      const opened = Number(bundle.manifest.gameVersion);
      expect([lastSaved, lastSaved + 1]).toContain(opened);
      const { manifest: _saved, ...records } = bundle;
      const { manifest: _expected, ...expected } = numberedProject(opened);
      expect(records).toEqual(expected);
      lastSaved = opened;
    }
    const leftovers = (await listRelativeFiles(rootPath)).filter(isTemporaryName);
    // Unfinished recovery copies and journals go later.
    expect(leftovers.filter((file) => !/^\.halvane.(recovery|saves)/.test(file))).toEqual([]);
    for (const backup of await readdir(path.join(rootPath, ".halvane/backups"))) {
      await new ProjectService().openProject(path.join(rootPath, ".halvane/backups", backup));
    }
  },
  60_000 + ROUNDS * 5000,
);

async function kill(saving: ChildProcess): Promise<void> {
  const exited = once(saving, "exit");
  saving.kill("SIGKILL");
  await exited;
}
