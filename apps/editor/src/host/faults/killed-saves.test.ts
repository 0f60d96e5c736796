import { type ChildProcess, fork } from "node:child_process";
import { once } from "node:events";
import { mkdir, mkdtemp, readdir, readFile, rename, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { build } from "vite";
import { afterAll, beforeAll, expect, it } from "vitest";
import { isTemporaryName } from "../files/atomic-write";
import { listRelativeFiles } from "../files/relative-files";
import { shareKeyBeside } from "../fixtures/key-beside";
import { removeFolder } from "../fixtures/remove-folder";
import { ProjectService } from "../project/project-service";
import { saveProject } from "../project/save-project";
import { CONTENT } from "./creating-process";
import { numberedSquare, numberedWork } from "./recovering-process";
import { numberedProject } from "./saving-process";

/** The number of times that an editor is killed. Set HALVANE_KILL_ROUNDS higher to look for rare faults. */
const ROUNDS = Number(process.env.HALVANE_KILL_ROUNDS ?? 8);
/** Longer than two saves take, so that the process can be killed at any step. */
const LONGEST_RUN_MS = 250;

let folder: string;
beforeAll(async () => {
  folder = await mkdtemp(path.join(tmpdir(), "halvane-kill-"));
  await shareKeyBeside(path.join(folder, "project"));
  // Built once, because a process that compiles first takes a second to start.
  await build({
    configFile: false,
    resolve: { tsconfigPaths: true },
    logLevel: "error",
    ssr: { noExternal: true },
    build: {
      ssr: true,
      outDir: path.join(folder, "scripts"),
      minify: false,
      rolldownOptions: {
        input: ["saving", "recovering", "creating"].map((name) =>
          path.join(import.meta.dirname, `${name}-process.ts`),
        ),
        output: { entryFileNames: "[name].mjs" },
      },
    },
  });
});
afterAll(() => removeFolder(folder));

it(
  "opens the last finished save, or a later one, after the editor is killed at any moment and the folder renamed",
  async () => {
    let rootPath = path.join(folder, "project");
    await saveProject(rootPath, numberedProject(0), { backup: false });
    let lastSaved = 0;
    for (let round = 0; round < ROUNDS; round += 1) {
      const saving = start("saving", [rootPath, String(lastSaved + 1)]);
      saving.on("message", (number) => {
        lastSaved = Number(number);
      });
      await once(saving, "message");
      await wait((round / ROUNDS) * LONGEST_RUN_MS);
      await kill(saving);

      const renamed = path.join(folder, `project-${round}`);
      await rename(rootPath, renamed);
      rootPath = renamed;
      const { bundle } = await new ProjectService().openProject(rootPath);
      const opened = Number(bundle.manifest.gameVersion);
      expect([lastSaved, lastSaved + 1]).toContain(opened);
      const { manifest: _saved, ...records } = bundle;
      const { manifest: _expected, ...expected } = numberedProject(opened);
      expect(records).toEqual(expected);
      lastSaved = opened;
    }
    const leftovers = (await listRelativeFiles(rootPath)).filter(isTemporaryName);
    // Unfinished recovery copies and journals are removed later.
    expect(leftovers.filter((file) => !/^\.halvane.(recovery|saves)/.test(file))).toEqual([]);
    const backups = await readdir(path.join(rootPath, ".halvane/backups"));
    // Skips a backup that the last kill has interrupted: the next save reuses its folder.
    for (const backup of backups.filter((name) => !isTemporaryName(name))) {
      await new ProjectService().openProject(path.join(rootPath, ".halvane/backups", backup));
    }
  },
  ROUNDS * 60_000,
);

it(
  "restores the last finished recovery copy, or a later one, with its painted pixels",
  async () => {
    const rootPath = path.join(folder, "unsaved");
    await saveProject(rootPath, numberedProject(0), { backup: false });
    let lastWritten = 0;
    for (let round = 0; round < ROUNDS; round += 1) {
      const recovering = start("recovering", [rootPath, String(lastWritten + 1)]);
      recovering.on("message", (number) => {
        lastWritten = Number(number);
      });
      await once(recovering, "message");
      await wait((round / ROUNDS) * LONGEST_RUN_MS);
      await kill(recovering);

      const service = new ProjectService();
      await service.openProject(rootPath);
      const { maps } = await service.restoreRecovery(rootPath);
      const { squares, losses } = await service.restoreRecoveredPixels(rootPath);
      await service.end();
      const restored = Number(maps[0]!.name);
      expect([lastWritten, lastWritten + 1]).toContain(restored);
      expect(maps[0]!.layers.map(({ data }) => Array.from(data))).toEqual(
        numberedWork(restored).maps[0]!.layers.map(({ data }) => data),
      );
      expect([lastWritten, lastWritten + 1].map((number) => numberedSquare(number).pixels[0])).toContain(
        squares[0]!.pixels[0],
      );
      expect(losses).toEqual([]);
      lastWritten = restored;
    }
  },
  ROUNDS * 60_000,
);

it(
  "leaves no half-created project that looks complete or blocks the next try",
  async () => {
    const { maps, assets } = CONTENT.createSample();
    const templates = path.join(folder, "templates");
    for (const { path: file } of assets) {
      const shipped = path.join(templates, "sample-action-rpg", file);
      await mkdir(path.dirname(shipped), { recursive: true });
      await writeFile(shipped, file);
    }
    let longestRun = 0;
    for (let round = 0; round <= ROUNDS; round += 1) {
      const parent = path.join(folder, `creation-${round}`);
      await mkdir(parent);
      const creating = start("creating", [parent, templates]);
      await once(creating, "message");
      const startedAt = performance.now();
      creating.send("go");
      // The first round measures how long it takes to create a project.
      if (round === 0) await once(creating, "message");
      else await wait((round / ROUNDS) * longestRun);
      longestRun ||= performance.now() - startedAt;
      await kill(creating);

      const service = new ProjectService(templates, CONTENT);
      const openLeft = async () => {
        const [left = "nothing"] = await readdir(parent);
        return service.openProject(path.join(parent, left));
      };
      await openLeft().catch(() => service.createSampleProject(parent));
      const { rootPath, bundle } = await openLeft();
      expect(bundle.maps).toEqual(maps);
      for (const { path: file } of assets)
        expect(await readFile(path.join(rootPath, file), "utf8")).toBe(file);
    }
  },
  ROUNDS * 60_000,
);

function start(name: "saving" | "recovering" | "creating", args: string[]): ChildProcess {
  return fork(path.join(folder, "scripts", `${name}-process.mjs`), args, { stdio: "inherit" });
}

async function kill(child: ChildProcess): Promise<void> {
  const exited = once(child, "exit");
  child.kill("SIGKILL");
  await exited;
}
