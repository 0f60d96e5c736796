import { createSampleProjectBundle } from "@halvane/shared/content/sample-game/sample-game";
import { seededRandom } from "@halvane/shared/fixtures/seeded-random";
import { expect, it } from "vitest";
import { type Fighter, releaseKeys, slowFighter, steer } from "../../fixtures/fighters";
import { type GameWithoutWindow, startWithoutWindow } from "../../fixtures/game-without-window";
import { createWalker, isFreeToWalk, type Walker } from "../../fixtures/walker";

const sample = createSampleProjectBundle();
const CHANCES = 1000;
/** An event can start another one within this many frames. */
const QUIET_FRAMES = 16;

/** Everything that a player uses on the way from the village to the crystal in the catacombs. */
const WAY = [
  "event-elder",
  "event-guard",
  "event-recruit-lyra",
  "event-farm-chest",
  "event-forest-road",
  "event-recruit-orin",
  "event-forest-shrine",
  "event-graveyard-road",
  "event-crypt-door",
  "event-recruit-nadia",
  "event-catacomb-save",
];

/** Creates a player who fights whatever is in the way, and doesn't use potions. */
function walkerIn(game: GameWithoutWindow, fight: Fighter): Walker {
  const { scene, play } = game;
  const { world } = scene;
  return createWalker({
    scene,
    play,
    steer(way, runs = false) {
      steer(game, way);
      world.keys!.run.isDown = runs;
    },
    press(action) {
      if (action === "interact") scene.actionQueue.push(action);
    },
    async goOn() {
      for (let quiet = 0; quiet < QUIET_FRAMES; quiet = isFreeToWalk(scene) ? quiet + 1 : 0) {
        if (world.gameOver) throw new Error("The party has lost.");
        if (world.combat && !world.finishingBattle) fight(game);
        else releaseKeys(game);
        await play(1);
      }
    },
  });
}

it("Lyra and Orin take a beginner who only attacks to the crystal in the catacombs", async () => {
  const lost: string[] = [];
  for (const seed of [3, 4, 5]) {
    const draw = seededRandom(seed * CHANCES);
    const random = () => draw(CHANCES) / CHANCES;
    const game = await startWithoutWindow(sample, undefined, random);
    const player = walkerIn(game, slowFighter(random));
    try {
      for (const eventId of WAY) await player.use(eventId);
    } catch (error) {
      if (!game.scene.world.gameOver) throw error;
      lost.push(game.scene.world.enemyVisuals.map(({ definition }) => definition.name).join(" and "));
    }
  }
  // Without a single potion, bad luck may end one journey.
  expect(lost.length, `${lost}`).toBeLessThanOrEqual(1);
});
