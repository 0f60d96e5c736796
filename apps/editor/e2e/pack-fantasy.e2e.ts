/*
 * Plays the High Fantasy pack in the real editor, from a new project through the village and the
 * barrow to the boss and back. The scripted player uses one event after another by its id, and the
 * steps form one route: a later step starts on the map where the earlier one ended.
 */
import { afterAll, expect, it } from "vitest";
import type { Editor } from "./driver";
import { progress, saveAndLoad, startPackGame } from "./pack-game";

let editor: Editor | undefined;

afterAll(() => editor?.kill());

it("defeats the Grey King of High Fantasy, and leaves the barrow again", async () => {
  const game = await startPackGame("High Fantasy");
  editor = game.editor;
  const { player, complaints } = game;
  const { page } = editor;

  await player.use("map-fantasy-greenhollow-greenhollow-elder");
  await player.use("stamp-fantasy-thatched-cottage-door-3");
  // There is a wall behind this door, so the hero can't walk up the front of the house.
  await page.keyboard.down("w");
  await page.evaluate(() => window.playFrames(60));
  await page.keyboard.up("w");
  const feet = await page.evaluate(() => window.halvaneGame!.debug!.snapshot().position.y);
  // Walking up lowers y, so a hero who got through the wall would end at 20.4 or less.
  expect(feet).toBeGreaterThan(20.4);
  await player.use("stamp-fantasy-thatched-cottage-door-2");
  await player.use("stamp-fantasy-smithy-smith");
  await player.use("stamp-fantasy-smithy-crate");
  await player.use("forge-street-door");
  await player.use("greenhollow-barrow-gate");
  await player.use("stamp-fantasy-dungeon-cell-bed");
  await saveAndLoad(page, player);
  expect(await progress(page)).toMatchObject({ mapId: "map-fantasy-barrow", money: 12 });

  await player.use("barrow-grey-king");
  // This is read once, without polling, so the fight must be over and the item given when the call
  // above resolves.
  expect((await progress(page)).items).toContain("item-fantasy-flame-brand");
  await saveAndLoad(page, player);
  await player.use("stamp-fantasy-crypt-chamber-chest");
  await player.use("barrow-surface-gate");
  expect((await progress(page)).mapId).toBe("map-fantasy-greenhollow");
  expect(complaints).toEqual([]);
});
