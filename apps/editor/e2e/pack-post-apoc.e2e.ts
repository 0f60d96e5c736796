/*
 * Plays one route through The Commons pack: the settlement and the old town, a cot in the
 * longhouse, then the boss below and the way back up. The gates, doors and hatch between the maps
 * are used like other events, so an exit that fails leaves the player on the wrong map for the
 * next step.
 */
import { afterAll, expect, it } from "vitest";
import type { Editor } from "./driver";
import { progress, saveAndLoad, startPackGame } from "./pack-game";

let editor: Editor | undefined;

afterAll(() => editor?.kill());

it("defeats the Overseer of The Commons, and brings his key back to the surface", async () => {
  const game = await startPackGame("The Commons");
  editor = game.editor;
  const { player, complaints } = game;
  const { page } = editor;

  await player.use("map-post-apoc-commons-commons-elder");
  await player.use("map-post-apoc-commons-crate");
  await player.use("commons-oldtown-gate");
  await player.use("map-post-apoc-old-town-chest");
  await player.use("oldtown-commons-gate");
  await player.use("commons-longhouse-door");
  await player.use("map-post-apoc-longhouse-cabinet");
  await player.use("map-post-apoc-longhouse-cot-3");
  await saveAndLoad(page, player);
  expect((await progress(page)).mapId).toBe("map-post-apoc-longhouse");

  await player.use("longhouse-commons-door");
  await player.use("commons-deep-hatch");
  await player.use("deep-overseer");
  // Checks the key before the way back, because the check after the hatch looks at the map alone.
  expect((await progress(page)).items).toContain("item-post-apoc-deep-key");
  await player.use("deep-commons-hatch");
  expect((await progress(page)).mapId).toBe("map-post-apoc-commons");
  expect(complaints).toEqual([]);
});
