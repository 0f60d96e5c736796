/*
 * Plays one route through the Northgate pack, from a new project over the precinct and the flats
 * to the boss in the car park and back to the street. The save is loaded halfway, so the second
 * half continues from the restored state.
 */
import { afterAll, expect, it } from "vitest";
import type { Editor } from "./driver";
import { progress, saveAndLoad, startPackGame } from "./pack-game";

let editor: Editor | undefined;

afterAll(() => editor?.kill());

it("defeats the Foreman under Northgate, and returns to the high street", async () => {
  const game = await startPackGame("Northgate");
  editor = game.editor;
  const { player, complaints } = game;
  const { page } = editor;

  await player.use("map-modern-high-street-street-police");
  await player.use("street-precinct-door");
  await player.use("map-modern-precinct-crate");
  await player.use("precinct-street-door");
  await player.use("street-flats-door");
  await player.use("map-modern-flats-bed");
  await saveAndLoad(page, player);
  // The map and the money must be right after the load. toMatchObject ignores the items, which
  // progress also returns.
  expect(await progress(page)).toMatchObject({ mapId: "map-modern-flats", money: 25 });

  await player.use("flats-street-door");
  await player.use("street-carpark-ramp");
  await player.use("carpark-foreman");
  expect((await progress(page)).items).toContain("item-modern-sledgehammer");
  await player.use("carpark-street-ramp");
  expect((await progress(page)).mapId).toBe("map-modern-high-street");
  expect(complaints).toEqual([]);
});
