/*
 * Checks when a fighter turns translucent because it hides the player, by pinning a boss, a low
 * enemy and a follower to positions around the player and reading their opacity. The last step
 * ends the battle and expects the follower to become opaque again in a position that made it fade
 * before.
 */
import { createSampleProjectBundle } from "@halvane/shared/content/sample-game/sample-game";
import { expect, it } from "vitest";
import type { EntitySprite } from "../../core/game-world";
import { startWithoutWindow } from "../../fixtures/game-without-window";

const SECOND = 62;

it("bosses and followers fade while they hide the player", async () => {
  const { scene, debug, play, playUntil } = await startWithoutWindow(createSampleProjectBundle());
  const { world } = scene;
  debug.recruit(["actor-lyra"]);
  void debug.startBattle(["enemy-grave-warden", "enemy-crawler"], "on-map");
  await playUntil(() => world.combat !== undefined, SECOND);
  const [boss, crawler] = world.enemyVisuals.map(({ object }) => object) as [EntitySprite, EntitySprite];
  const lyra = world.partyFollowers[0]!.object;
  /** Returns the opacity of a fighter who stays at this position relative to the player, in pixels. */
  const opacityAt = async (fighter: EntitySprite, x: number, y: number) => {
    // The position is set again before each frame, so that neither fighter nor player can drift
    // out of place. Fading from 1 to 0.6 takes 0.4 * 150 = 60 ms, so these 16 frames are enough to
    // reach the limit exactly.
    for (let frame = 0; frame < SECOND / 4; frame += 1) {
      fighter.setPosition(world.player!.x + x, world.player!.y + y);
      await play(1);
    }
    return fighter.alpha;
  };
  expect(await opacityAt(boss, 0, 24), "the boss in front of the player").toBe(0.6);
  expect(await opacityAt(boss, 4, 0), "at the same height").toBe(0.6);
  expect(await opacityAt(boss, 0, -24), "behind").toBe(1);
  // At 24 pixels to the side, the boss may reach one shoulder but not both.
  expect(await opacityAt(boss, 24, 10), "beside the player").toBe(1);
  expect(await opacityAt(boss, 0, 80), "further down").toBe(1);
  expect(await opacityAt(crawler, 0, 3), "a low enemy").toBe(1);
  expect(await opacityAt(lyra, 0, 6), "a follower in front of the player").toBe(0.6);
  scene.battle.beginFinish("escape");
  await playUntil(() => world.combat === undefined, SECOND);
  expect(await opacityAt(lyra, 0, 6), "after the battle").toBe(1);
});
