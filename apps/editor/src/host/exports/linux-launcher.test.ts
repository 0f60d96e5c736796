import { spawnSync } from "node:child_process";
import { chmod, mkdtemp, rm, stat, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { afterEach, beforeEach, expect, it } from "vitest";
import { linuxLauncher } from "./linux-launcher";

let folder: string;
beforeEach(async () => {
  folder = await mkdtemp(path.join(tmpdir(), "Salt & Iron's "));
  await chmod(folder, 0o755);
});
afterEach(() => rm(folder, { recursive: true }));

async function writeProgram(name: string, content: string | Uint8Array): Promise<string> {
  const program = path.join(folder, name);
  await writeFile(program, content, { mode: 0o755 });
  return program;
}

const runsHere = process.platform === "linux" && (process.arch === "x64" || process.arch === "arm64");

it.runIf(runsHere)(
  "the Linux launcher starts the game, without a sandbox if the system doesn't allow one",
  async () => {
    const game = await writeProgram("Salt & Iron", linuxLauncher(process.arch as "x64" | "arm64"));
    await writeProgram("game.bin", '#!/bin/sh\nprintf "%s|" "$0" "$@" "$GREETING"\nexit 7\n');
    const probe = (status: number) => writeProgram("unshare", `#!/bin/sh\nexit ${status}\n`);
    const id = (user: number) => writeProgram("id", `#!/bin/sh\necho ${user}\n`);
    const start = (program: string, cwd: string) => {
      const env = { PATH: `${folder}:${process.env.PATH}`, GREETING: "hello" };
      const { stdout, stderr, status } = spawnSync(program, ["a  b", "$HOME"], {
        cwd,
        env,
        encoding: "utf8",
      });
      expect([stderr, status]).toEqual(["", 7]);
      return stdout;
    };
    const said = (...switches: string[]) =>
      [path.join(folder, "game.bin"), ...switches, "a  b", "$HOME", "hello", ""].join("|");
    await id(1000);
    await probe(0);
    // File managers, terminals and `PATH` start the game by different paths.
    expect(start(game, "/")).toBe(said());
    expect(start("./Salt & Iron", folder)).toBe(said());
    expect(start("Salt & Iron", "/")).toBe(said());
    await probe(1);
    expect(start(game, "/")).toBe(said("--no-sandbox"));
    await probe(0);
    await id(0);
    expect(start(game, "/")).toBe(said("--no-sandbox"));
    const handler = await writeProgram("chrome_crashpad_handler", "");
    for (const program of [handler, path.join(folder, "game.bin")]) await chmod(program, 0o644);
    expect(start(game, "/")).toBe(said("--no-sandbox"));
    expect((await stat(handler)).mode & 0o111).toBe(0o111);
  },
);
