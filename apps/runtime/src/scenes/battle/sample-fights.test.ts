/*
 * Fights the sample game's troops, and the battles in the command lists of its map events, while
 * one key is held down. Each fight runs twice in a fresh game, once with attack and once with
 * guard, and neither run may end in a victory.
 */
import { createSampleProjectBundle } from "@halvane/shared/content/sample-game/sample-game";
import type { EventCommand } from "@halvane/shared/model/commands";
import { expect, it } from "vitest";
import { startWithoutWindow } from "../../fixtures/game-without-window";
import type { KeyBinding } from "../../input/game-keys";

const SECOND = 60;
const bundle = createSampleProjectBundle();
const { database, maps } = bundle;

/** Everybody whom the player can have with him by then, the strongest first. */
const COMPANIONS = ["actor-rosa", "actor-mateo"];

/**
 * Troops are fought on the map, while battles from events keep the mode of their command. Commands
 * nested inside other commands aren't searched.
 */
const fights = [
  ...database.troops.map(({ name, members }) => ({
    name,
    battleMode: "on-map" as const,
    enemyIds: members.map(({ enemyId }) => enemyId),
  })),
  ...maps.flatMap(({ events }) =>
    events.flatMap(({ name, pages }) =>
      pages
        .flatMap(({ commands }) => commands)
        .flatMap((command: EventCommand) => (command.type === "startBattle" ? [{ name, ...command }] : [])),
    ),
  ),
];

it.each(fights)("$name isn't beaten by holding one key", async ({ enemyIds, battleMode }) => {
  for (const key of ["attack", "guard"] satisfies KeyBinding[]) {
    const { scene, debug, play, playUntil } = await startWithoutWindow(bundle);
    debug.recruit(COMPANIONS);
    debug.transfer("map-farmland", 12, 14);
    await play(10);
    let won = false;
    // The promise isn't awaited, because the battle only advances with the frames played below.
    void debug.startBattle(enemyIds, battleMode).then(() => {
      won = true;
    });
    await playUntil(() => scene.world.combat !== undefined, 5 * SECOND);
    scene.world.keys![key].isDown = true;
    if (key === "attack") scene.actionQueue.push("attack");
    // Running out of time, after 40 * 60 = 2400 frames, counts as not winning, just like a defeat.
    await playUntil(() => won || scene.world.gameOver, 40 * SECOND);
    expect([key, won]).toEqual([key, false]);
  }
});
