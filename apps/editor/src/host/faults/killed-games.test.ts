import { spawn } from "node:child_process";
import { once } from "node:events";
import { mkdtemp, readdir, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { createInterface } from "node:readline";
import { setTimeout as wait } from "node:timers/promises";
import { pathToFileURL } from "node:url";
import { afterEach, beforeEach, expect, it } from "vitest";
import { KeptFiles } from "../../../resources/game-shell/kept-files.mjs";
import { fillUp, mountSmallDisk, unmount } from "../fixtures/small-disk";

/** The number of times that a game is killed. Set HALVANE_KILL_ROUNDS higher to look for rare faults. */
const ROUNDS = Number(process.env.HALVANE_KILL_ROUNDS ?? 8);
const LONGEST_RUN_MS = 30;
const SLOT = "halvane:Quest:save:0";
const KEPT_FILES = pathToFileURL(
  path.join(import.meta.dirname, "../../../resources/game-shell/kept-files.mjs"),
).href;

/** Saves again and again, like the window of a desktop game, and reports each finished save. */
const SAVING = `
import { KeptFiles } from ${JSON.stringify(KEPT_FILES)};
const files = new KeptFiles(process.argv[1]);
for (let number = Number(process.argv[2]); ; number += 1) {
  const text = JSON.stringify({ number, rest: "x".repeat(40_000) });
  const told = await files.change([["${SLOT}", text]]).then(() => number, () => "refused");
  process.stdout.write(told + "\\n");
}`;

let folder: string;
beforeEach(async () => {
  folder = await mkdtemp(path.join(tmpdir(), "halvane-games-"));
});
afterEach(() => rm(folder, { recursive: true }));

/** Returns the last save that was reported before the process was killed. */
async function saveUntilKilled(saves: string, first: number, runMs: number): Promise<number | undefined> {
  const game = spawn(process.execPath, ["--input-type=module", "-e", SAVING, "--", saves, String(first)], {
    stdio: ["ignore", "pipe", "inherit"],
  });
  const closed = once(game, "close");
  let last: number | undefined;
  const lines = createInterface(game.stdout).on("line", (line) => {
    if (line !== "refused") last = Number(line);
  });
  await once(lines, "line");
  await wait(runMs);
  game.kill("SIGKILL");
  await closed;
  return last;
}

async function savedNumber(saves: string): Promise<number> {
  const texts = await new KeptFiles(saves).read();
  return JSON.parse(texts[SLOT]).number;
}

async function expectNothingLost(saves: string, betweenRounds = async (_round: number) => {}) {
  let number = 0;
  for (let round = 0; round < ROUNDS; round += 1) {
    await betweenRounds(round);
    const told = (await saveUntilKilled(saves, number + 1, (round / ROUNDS) * LONGEST_RUN_MS)) ?? number;
    number = await savedNumber(saves);
    // The save after the last reported one may be complete, too.
    expect([told, told + 1]).toContain(number);
  }
  expect((await readdir(saves)).filter((name) => !name.endsWith(".tmp"))).toHaveLength(1);
}

it(
  "a killed game keeps every save that was reported to the player",
  () => expectNothingLost(path.join(folder, "saves")),
  ROUNDS * 60_000,
);

it(
  "a game killed on a full disk keeps every save that was reported to the player",
  async (context) => {
    const disk = await mountSmallDisk(context, folder, "400k");
    try {
      const saves = path.join(disk, "saves");
      await expectNothingLost(saves, async (round) => {
        if (round === 0) return;
        // In some rounds only a part of a save fits on the disk, in others all of it.
        const room = (round % 4) * 16 * 1024;
        await writeFile(path.join(disk, "filler"), Buffer.alloc((await fillUp(disk)) - room));
      });
    } finally {
      unmount(disk);
    }
  },
  ROUNDS * 60_000,
);
