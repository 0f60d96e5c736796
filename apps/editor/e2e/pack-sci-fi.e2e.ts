/*
 * Plays one route through the Deep Station pack, from the concourse over the habitat to the boss
 * on the lower decks and back. It also checks the frame of the first dialogue, and it loads a save
 * both before and after the fight.
 */
import { afterAll, expect, it } from "vitest";
import type { Editor } from "./driver";
import { progress, saveAndLoad, startPackGame } from "./pack-game";

let editor: Editor | undefined;

afterAll(() => editor?.kill());

it("defeats Captain Ruane on the lower decks of Deep Station, and returns", async () => {
  const game = await startPackGame("Deep Station");
  editor = game.editor;
  const { player, complaints } = game;
  const { page } = editor;

  await player.use("map-sci-fi-concourse-concourse-quartermaster");
  // The computed value is "none" without a border image and "url(...)" with an image file. The
  // dialogue must still be open here, because the style is read from the element on the page.
  const frame = await page
    .locator(".runtime-dialogue")
    .evaluate((dialogue) => getComputedStyle(dialogue).borderImageSource);
  expect(frame, "messages have the frame of the pack's theme").toContain("url");

  await player.use("concourse-habitat-hatch");
  await player.use("map-sci-fi-habitat-ring-locker-3");
  await player.use("map-sci-fi-habitat-ring-bunk-2");
  await player.use("habitat-concourse-hatch");
  await player.use("concourse-lower-hatch");
  await saveAndLoad(page, player);
  expect((await progress(page)).mapId).toBe("map-sci-fi-lower-decks");

  await player.use("lower-breach-captain");
  expect((await progress(page)).items).toContain("item-sci-fi-command-key");
  await saveAndLoad(page, player);
  await player.use("lower-concourse-hatch");
  expect((await progress(page)).mapId).toBe("map-sci-fi-concourse");
  expect(complaints).toEqual([]);
});
