/*
 * Checks that the game goes on when the only audio output disappears, and that sound returns with
 * it. A private PulseAudio server with a null sink plays the part of the headphones, and the
 * browser is started with the environment that leads to it. Whether sound is playing is judged by
 * the clock of the game's audio context, which advances only while audio is processed.
 */
import { execFileSync, spawn } from "node:child_process";
import { existsSync } from "node:fs";
import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { Page } from "playwright-core";
import { expect, it } from "vitest";
import { hasSoundService } from "../../../scripts/sound-service";
import { beginNewGame, exportedFiles, openBrowser, serveGame } from "./served-game";

/** Starts a separate sound server with one pair of headphones. */
async function startSoundService() {
  const folder = await mkdtemp(join(tmpdir(), "halvane-sound-"));
  const socket = join(folder, "socket");
  // Home, runtime folder and server address all point into the temporary folder, so neither the
  // browser nor `pactl` touches the sound settings of the machine.
  const env = { ...process.env, HOME: folder, PULSE_RUNTIME_PATH: folder, PULSE_SERVER: `unix:${socket}` };
  const protocol = `module-native-protocol-unix auth-anonymous=1 socket=${socket}`;
  // `-n` skips the default configuration, so no other devices are loaded, and the negative idle
  // time keeps the server running without clients.
  const service = spawn("pulseaudio", ["-n", "--exit-idle-time=-1", `--load=${protocol}`], { env });
  // The socket appears once the server accepts commands. `pactl` would fail before that.
  await expect.poll(() => existsSync(socket)).toBe(true);
  const control = (...words: string[]) => execFileSync("pactl", words, { env });
  control("load-module", "module-null-sink");
  return {
    env,
    unplug: () => control("unload-module", "module-null-sink"),
    plugIn: () => control("load-module", "module-null-sink"),
    async end() {
      service.kill();
      await rm(folder, { recursive: true, force: true });
    },
  };
}

const heardSeconds = (page: Page) =>
  page.evaluate(
    () => (window.halvaneGame!.game.sound as Phaser.Sound.WebAudioSoundManager).context.currentTime,
  );

it.skipIf(!hasSoundService())(
  "continues without headphones, and plays sound again once they are back",
  async () => {
    const headphones = await startSoundService();
    const project = createSmallProject();
    const chime = project.assets.find(({ category }) => category === "sounds")!.id;
    project.commonEvents[0]!.commands.push({ type: "playSound", assetId: chime, volume: 1 });
    const game = await serveGame(exportedFiles(project));
    // Playwright mutes the browser by default, which has to be undone for this test.
    const browser = await openBrowser({ env: headphones.env, ignoreDefaultArgs: ["--mute-audio"] });
    try {
      const page = await browser.newPage();
      await beginNewGame(page, game);
      await expect.poll(() => heardSeconds(page)).toBeGreaterThan(0);
      headphones.unplug();
      // The clock has stopped if it shows exactly the same time after 300 ms.
      const isSilent = async () => {
        const before = await heardSeconds(page);
        await page.waitForTimeout(300);
        return (await heardSeconds(page)) === before;
      };
      await expect.poll(isSilent).toBe(true);
      // The promise is returned, so the test waits for the commands. Waiting for the end of a
      // sound must not block the game forever while nothing can play.
      await page.evaluate(
        (assetId) =>
          window.halvaneGame!.debug!.runCommands([
            { type: "playMe", assetId, volume: 1, waitForCompletion: true },
          ]),
        chime,
      );

      const before = await heardSeconds(page);
      headphones.plugIn();
      // More than a whole second must be added, so a short jump of the clock isn't enough.
      await expect.poll(() => heardSeconds(page)).toBeGreaterThan(before + 1);
    } finally {
      await browser.close();
      await game.close();
      await headphones.end();
    }
  },
);
