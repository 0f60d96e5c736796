import { createSampleProjectBundle } from "@halvane/shared/content/sample-game/sample-game";
import { expect, it } from "vitest";
import { startWithoutWindow } from "../../fixtures/game-without-window";

const SECOND = 62;

it("shows a boss's second phase at half health, even during a series of hits", async () => {
  const { scene, debug, play, playUntil } = await startWithoutWindow(createSampleProjectBundle());
  const { world, state, actionQueue } = scene;
  state.actorHp[state.controlledActorId] = 100_000;
  void debug.startBattle(["enemy-grave-warden"], "on-map");
  await play(2);
  const { object, combatant } = world.enemyVisuals[0]!;
  combatant.hp = combatant.stats.maxHp / 2 + 1;
  const changes = () => world.animations!.currentClipFrame(object)?.clip.action === "phase-transition";
  const strike = () => {
    world.player!.setPosition(object.x - 30, object.y);
    world.playerDirection = "east";
    actionQueue.push("attack");
  };
  const began = await playUntil(() => {
    strike();
    return changes();
  }, 20 * SECOND);
  expect(began).toBe(true);
  const { hp } = combatant;
  await play(SECOND / 4);
  let seenFrames = 0;
  await playUntil(() => {
    strike();
    seenFrames += 1;
    return !changes();
  }, 2 * SECOND);
  expect(seenFrames).toBeGreaterThan(SECOND / 2);
  expect(combatant.hp).toBeLessThan(hp);
});
