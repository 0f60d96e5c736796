import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import { beforeEach, expect, it } from "vitest";
import { type GameWithoutWindow, startWithoutWindow } from "../fixtures/game-without-window";
import { savedGamesOf } from "../saves/saved-games";
import { loadSave, quickSave, saveByPlayer, saveGame } from "./save-slots";

const LONG = 18_000;
const bundle = createProjectBundle(DEFAULT_PROJECT_OPTIONS);
bundle.manifest.settings.saveSlots = 3;

beforeEach(() => {
  for (let slot = 0; slot < 3; slot += 1) savedGamesOf(bundle).delete(slot);
});

/** Saves a game of five hours to slot 1, then begins a new one. */
async function startNewGame(): Promise<GameWithoutWindow> {
  const game = await startWithoutWindow(bundle);
  const { state, dependencies } = game.scene;
  Object.assign(dependencies, { onReturnToTitle() {} });
  state.playTimeSeconds = LONG;
  quickSave(game.scene);
  state.playTimeSeconds = 60;
  return game;
}

/** The play time in each slot. */
const playTimes = () =>
  [0, 1, 2].map((slot) => {
    const loaded = savedGamesOf(bundle).load(slot);
    return loaded.kind === "ok" ? loaded.save.playTimeSeconds : undefined;
  });

it.each<[string, (game: GameWithoutWindow) => void]>([
  ["F5", ({ scene }) => quickSave(scene)],
  ["a save point", ({ scene }) => saveGame(scene, 0)],
])("%s in a new game keeps the old game in an empty slot", async (_, save) => {
  const game = await startNewGame();
  const { scene, notices } = game;
  save(game);
  save(game);
  expect(playTimes()).toEqual([60, LONG, undefined]);
  expect(notices).toContain("The game from slot 1 is now in slot 2.");
  expect(loadSave(scene, 1)).toBe(true);
  expect(scene.state.playTimeSeconds).toBe(LONG);
});

it("replaces an old game without a copy if the player has confirmed it or all slots are full", async () => {
  const { scene } = await startNewGame();
  await saveByPlayer(scene, 0, true);
  expect(playTimes()).toEqual([60, undefined, undefined]);

  for (const slot of [1, 2]) await saveByPlayer(scene, slot);
  scene.state.playTimeSeconds = 30;
  quickSave(scene);
  expect(playTimes()).toEqual([30, 60, 60]);
});
