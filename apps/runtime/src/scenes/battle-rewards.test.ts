/*
 * Checks what the player is told after a victory, a quest and a defeat, in a game that runs
 * without a window. The reward amounts are written into a copy of the starter project, and the
 * texts are then looked up among the collected notices. The game-over test instead watches the
 * options that are passed to the panel.
 */
import { expect, it, vi } from "vitest";
import { starter } from "../fixtures/event-field";
import { startWithoutWindow } from "../fixtures/game-without-window";
import { showGameOver } from "./battle/game-over";
import { completeQuest } from "./quests";
import { saveGame } from "./save-slots";

it.each([
  [12, 5, "Victory! +12 EXP, +5 currency", "Quest complete: First Defense (+5 currency)"],
  [12, 0, "Victory! +12 EXP", "Quest complete: First Defense"],
  [0, 5, "Victory! +5 currency", "Quest complete: First Defense (+5 currency)"],
  [0, 0, "Victory!", "Quest complete: First Defense"],
])(
  "a victory notice for %d experience and %d money mentions only rewards that aren't zero",
  async (experience, money, victory, quest) => {
    // The starter is shared between tests, so the rewards are changed in a copy.
    const project = structuredClone(starter);
    const [foe] = project.database.enemies;
    const [item] = project.database.items;
    // The same item twice, to check that equal drops are merged into one notice with "2 ×".
    const dropItemIds = [item!.id, item!.id];
    Object.assign(foe!, { experienceReward: experience, currencyReward: money, dropItemIds });
    Object.assign(project.database.quests[0]!, { rewardExperience: experience, rewardCurrency: money });
    const { scene, debug, notices, play, playUntil } = await startWithoutWindow(project);
    // Not awaited, because the battle has to go on while the next lines defeat the enemies.
    void debug.startBattle([foe!.id], "on-map");
    await play(5);
    debug.defeatEnemies();
    expect(await playUntil(() => notices.includes(victory), 500), notices.join()).toBe(true);
    expect(notices).toContain(`Received 2 × ${item!.name}.`);
    completeQuest(scene, "quest-first-defense");
    expect(notices).toContain(quest);
  },
);

it("the game-over panel offers to load a save only if there is one", async () => {
  const { scene } = await startWithoutWindow(starter);
  const panel = vi.spyOn(scene.ui, "showGameOver");
  showGameOver(scene);
  expect(panel.mock.lastCall![0]).not.toHaveProperty("onLoad");
  // Clears both flags, so that the second call starts from a world that is neither busy nor over.
  scene.world.busy = false;
  scene.world.gameOver = false;
  saveGame(scene, 2);
  showGameOver(scene);
  expect(panel.mock.lastCall![0]).toHaveProperty("onLoad");
});
