/*
 * Tests what happens when a random encounter coincides with something else: an event on the same
 * cell, the pause menu, or a save loaded meanwhile. Both tests share a setup that puts the player
 * one step from a fight and then advance the game frame by frame. The first lets an event and the
 * fight compete for one step. The second keeps the battle loading for as long as it needs, so that
 * other actions can fall into that gap.
 */
import type { EventCommand } from "@halvane/shared/model/commands";
import { EnemyTroopSchema } from "@halvane/shared/model/troops";
import { expect, it, vi } from "vitest";
import { starter } from "../../fixtures/event-field";
import { startWithoutWindow } from "../../fixtures/game-without-window";
import { openField } from "../../fixtures/open-field";
import { askForPauseMenu } from "../menus/pause-menu";
import { loadSave, quickSave } from "../save-slots";

const SECOND = 62;
const TROOP = EnemyTroopSchema.parse({
  schemaVersion: 1,
  id: "troop-crawler",
  name: "Crawler",
  members: [{ enemyId: "enemy-crawler" }],
});
const PLACE = { x: 12, y: 12 };

/** Starts on an open field where the next step triggers a random encounter, and an event if there are commands. */
async function startBeforeFight(commands?: EventCommand[]) {
  const [map] = starter.maps;
  const { spriteAssetId: _sprite, ...example } = map!.events[0]!;
  const page = { ...example.pages[0]!, trigger: "player-touch" as const, conditions: [], collision: false };
  const event = { ...example, ...PLACE, movement: "stationary" as const };
  // Without commands the map has no events at all, so only the encounter can react to the step.
  const events = commands ? [{ ...event, pages: [{ ...page, commands }] }] : [];
  const encounters = [{ troopId: TROOP.id, weight: 1, regionIds: [] }];
  const game = await startWithoutWindow({
    ...starter,
    maps: [{ ...openField(map!), events, encounters, encounterSteps: 1000 }],
    database: { ...starter.database, troops: [TROOP] },
  });
  const { scene, play } = game;
  await play(2);
  const step = () => {
    const { tileWidth, tileHeight } = map!;
    // The counter is set by hand, because the map's own 1000 steps would put the fight far off.
    scene.world.encounterStepsRemaining = 1;
    // With the cell at 12, 12 the player lands at 12.5 tiles across and 12.9 tiles down, which is
    // inside the event's cell.
    scene.world.player!.setPosition((PLACE.x + 0.5) * tileWidth, (PLACE.y + 0.9) * tileHeight);
    return play(1);
  };
  return { ...game, step };
}

it("a random encounter comes first if the same step touches an event", async () => {
  const { scene, texts, step, play, playUntil, debug } = await startBeforeFight([
    { type: "showText", speaker: "", text: "An old inscription." },
  ]);
  await step();
  expect(await playUntil(() => scene.world.combat !== undefined, SECOND)).toBe(true);
  await play(SECOND);
  // A second into the fight the text is still held back. It must not be lost either, so the test
  // then waits for it after the victory.
  expect(texts).toEqual([]);
  debug.defeatEnemies();
  expect(await playUntil(() => texts.length > 0, 5 * SECOND)).toBe(true);
});

it("a battle that is still loading blocks the menu, and doesn't start in a game loaded meanwhile", async () => {
  const { scene, step, play } = await startBeforeFight();
  quickSave(scene);
  const arrivals: (() => void)[] = [];
  const need = vi.spyOn(scene.arriving, "need");
  // These promises stay open until the test calls the collected functions, which keeps the battle
  // in its loading phase. The mock has to be in place before the step that triggers the fight.
  need.mockImplementation(() => new Promise((resolve) => arrivals.push(resolve)));
  await step();
  askForPauseMenu(scene);
  expect([scene.menus.depth, scene.world.battleMode]).toEqual([0, undefined]);

  need.mockRestore();
  loadSave(scene, 0);
  // The old promises resolve only after the save is loaded, so whatever still waited for them
  // continues in the loaded game.
  for (const arrive of arrivals) arrive();
  await play(SECOND);
  expect(scene.world.battleMode).toBeUndefined();
});
