/*
 * Checks the sound of a playtest in the browser's real audio context, from the first note to the
 * closing of the context. It reads the track's position and the sound counters from the debug
 * interface, but measures the output itself, since a track can report progress while it is silent.
 * The steps need one running playtest and stop it at the end.
 */
import { writeFile } from "node:fs/promises";
import { join } from "node:path";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { toneWave } from "@halvane/shared/fixtures/small-project-files";
import type { Page } from "playwright-core";
import { afterAll, expect, it } from "vitest";
import { type Editor, launchEditor } from "./driver";
import { openProjectFolder, writeMapProject } from "./map-project";

let editor: Editor | undefined;

afterAll(() => editor?.kill());

const BROOK = "assets/music/brook.wav";

it("loops the map's music and plays a sound at the same time, until the playtest ends", async () => {
  editor = await launchEditor();
  const { page } = editor;
  const project = createSmallProject();
  const theme = project.assets.find(({ category }) => category === "music")!;
  // Copies the music's record under a new id, category and path, so the other fields stay filled
  // in.
  project.assets.push({ ...theme, id: "asset-brook", category: "ambience", path: BROOK });
  const sound = { type: "playSound", assetId: "asset-brook", volume: 0.5 } as const;
  // A game contains only the sounds that its events use.
  project.commonEvents[0]!.commands.push(sound);
  const root = await writeMapProject(project);
  // The file must be in place before the editor opens the folder and builds the game from it.
  await writeFile(join(root, BROOK), toneWave(330, 60));
  await openProjectFolder(editor, root);
  await page.keyboard.press("F6");
  const dialog = page.getByRole("dialog", { name: "Playtest · Entire Game" });
  await dialog.getByLabel("Debug overlays").check();

  await expect.poll(() => musicPosition(page)).toBeGreaterThan(0);
  // The music lasts one second, so its position soon jumps back to the start while the sound continues.
  let latest = 0;
  // Compares the position with that of the previous attempt. Readings of 0.4, 0.9 and 0.2 give
  // false, false and true, because 0.2 is less than 0.9.
  const hasBegunAgain = async () => {
    const previous = latest;
    latest = await musicPosition(page);
    return latest < previous;
  };
  await expect.poll(hasBegunAgain).toBe(true);
  await expect.poll(() => loudness(page)).toBeGreaterThan(0.05);

  await page.evaluate((command) => window.halvaneGame!.debug!.runCommands([command]), sound);
  // Both must hold in the same snapshot: one sound is active, and the map's track still plays.
  await expect
    .poll(() => page.evaluate(() => window.halvaneGame!.debug!.snapshot().audio))
    .toMatchObject({ activeSfx: 1, mapTrack: { assetId: theme.id, playing: true } });

  // Keeps a handle to the context while the game exists, so its state can still be read after the
  // playtest has stopped.
  const context = await page.evaluateHandle(() => {
    const { sound } = window.halvaneGame!.game;
    return (sound as Phaser.Sound.WebAudioSoundManager).context;
  });
  // At another rate, most music would be converted and click where it repeats.
  expect(await context.evaluate(({ sampleRate }) => sampleRate)).toBe(44_100);
  await dialog.getByRole("button", { name: "Stop Playtest" }).click();
  await expect.poll(() => context.evaluate(({ state }) => state)).toBe("closed");
});

function musicPosition(page: Page): Promise<number> {
  // Gives 0 until a track plays, so the first poll can start before the game has loaded.
  return page.evaluate(() => window.halvaneGame?.debug?.snapshot().audio?.mapTrack?.seekSeconds ?? 0);
}

/** The peak of the sound that is sent to the speakers. */
function loudness(page: Page): Promise<number> {
  // An analyser hears nothing from before it was connected. The wait of 200 ms is longer than its
  // default window of 2048 samples, which is about 46 ms at 44,100 Hz.
  return page.evaluate(async () => {
    const { context, destination } = window.halvaneGame!.game.sound as Phaser.Sound.WebAudioSoundManager;
    const analyser = context.createAnalyser();
    destination.connect(analyser);
    const wave = new Float32Array(analyser.fftSize);
    await new Promise((resolve) => setTimeout(resolve, 200));
    analyser.getFloatTimeDomainData(wave);
    return Math.max(...wave);
  });
}
