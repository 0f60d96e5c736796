import { createSampleProjectBundle } from "@halvane/shared/content/sample-game/sample-game";
import { expect, it } from "vitest";
import { startWithoutWindow } from "../../fixtures/game-without-window";

const SECOND = 62;

it.each(["shambler", "runner", "armored", "crawler"])(
  "a standing hero can hit back at a %s that attacks from below",
  async (name) => {
    const { scene, debug, play, playUntil } = await startWithoutWindow(createSampleProjectBundle());
    const { world, state } = scene;
    state.actorHp[state.controlledActorId] = 100_000;
    void debug.startBattle([`enemy-${name}`], "on-map");
    await play(2);
    const [foe] = world.enemyVisuals;
    foe!.object.setPosition(world.player!.x, world.player!.y + 80);
    expect(await playUntil(() => foe!.attack !== undefined, 10 * SECOND)).toBe(true);
    const { hp } = foe!.combatant;
    world.playerDirection = "south";
    debug.performAction("attack");
    expect(await playUntil(() => foe!.combatant.hp < hp, SECOND)).toBe(true);
  },
);
