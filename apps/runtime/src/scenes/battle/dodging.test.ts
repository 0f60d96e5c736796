/*
 * Dodges are pressed through the action queue of a game without a window, and the hero's
 * invulnerability is then read frame by frame. Each test calls startFight, which waits for the
 * combat, keeps the enemy from attacking and hands back the game with a dodge helper. The length
 * of a check may follow the scene's clock, but invulnerableUntilMs is compared with the combat's
 * own timeMs. The last test deals its hits through hitPlayer, so it needs no attack by the enemy.
 */
import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import { expect, it } from "vitest";
import { startWithoutWindow } from "../../fixtures/game-without-window";
import { SHIPPED_WORLDS } from "../../fixtures/shipped-worlds";
import { takeControl } from "../party";
import { hitPlayer } from "./skill-hits";

/**
 * Counts steps of play and playUntil, not milliseconds, unlike timeMs and durationMs.
 */
const SECOND = 62;
const starter = createProjectBundle(DEFAULT_PROJECT_OPTIONS);

/** Starts a battle in which the enemy does nothing. */
async function startFight(bundle: ProjectBundle) {
  const game = await startWithoutWindow(bundle);
  const { world } = game.scene;
  game.debug.recruit(bundle.database.actors.map(({ id }) => id));
  void game.debug.startBattle([bundle.database.enemies[0]!.id], "on-map");
  await game.playUntil(() => world.combat !== undefined, SECOND);
  // Neither value can be reached: the time of the next attack never comes, and infinite health
  // minus any damage stays infinite, so the battle can't end in the middle of a test.
  for (const enemy of world.enemyVisuals) {
    enemy.nextAttackAt = Number.POSITIVE_INFINITY;
    enemy.combatant.hp = Number.POSITIVE_INFINITY;
  }
  const dodge = async () => {
    game.scene.actionQueue.push("dodge");
    await game.play(1);
  };
  return { ...game, dodge };
}

it.each([["a new project", starter] as const, ...SHIPPED_WORLDS])(
  "every hero of %s is invulnerable for the whole dodge",
  async (_, bundle) => {
    const { scene, play, dodge } = await startFight(bundle);
    const { world, time } = scene;
    for (const actor of bundle.database.actors) {
      takeControl(scene, actor);
      await play(2);
      await dodge();
      // The protection is checked before each step for 200 ms, so a gap of a single frame in the
      // middle of the dodge fails the test as well.
      const endsAt = time.now + 200;
      while (time.now < endsAt) {
        const { combatants, timeMs } = world.combat!;
        expect(combatants[0]!.invulnerableUntilMs, actor.name).toBeGreaterThan(timeMs);
        await play(1);
      }
      // A second later the protection must have run out. Without this check, a hero who stays
      // invulnerable forever would pass.
      await play(SECOND);
      expect(world.combat!.combatants[0]!.invulnerableUntilMs, actor.name).toBeLessThan(world.combat!.timeMs);
    }
  },
);

it("a dodge protects the hero at once, even if only its second frame is marked as invulnerable", async () => {
  // The clips are changed below, so a copy keeps the starter project intact for the other tests.
  const bundle = structuredClone(starter);
  for (const { action, frames } of bundle.animations) {
    if (action !== "dodge") continue;
    // Frames 0 and 1 end after 2 × 90 = 180 ms, and the later frames switch the protection off. A
    // hero protected from the press on thus gets about 180 ms, between the bounds of 150 and 200;
    // the second frame alone would give 90.
    for (const [index, frame] of frames.entries()) {
      frame.durationMs = 90;
      frame.events = [{ type: "invulnerability", enabled: index === 1 }];
    }
  }
  const { scene, play, dodge } = await startFight(bundle);
  const [hero] = scene.world.combat!.combatants;
  await dodge();
  const begunAt = scene.world.combat!.timeMs;
  while (hero!.invulnerableUntilMs > scene.world.combat!.timeMs) await play(1);
  expect(scene.world.combat!.timeMs - begunAt).toBeGreaterThan(150);
  expect(scene.world.combat!.timeMs - begunAt).toBeLessThan(200);
});

it("a dodged attack inflicts no poison; otherwise the poison's damage is shown once a second", async () => {
  const bundle = structuredClone(starter);
  const { statusEffects, skills } = bundle.database;
  // 7 points a second for 2.5 seconds make 17.5. The test expects 17 in the end, so the half point
  // is never taken.
  const poison = { ...statusEffects[0]!, id: "state-test", damagePerSecond: 7, durationMs: 2500 };
  statusEffects.push(poison);
  const venom = { ...skills[0]!, id: "skill-venom", basePower: 1, statusEffectIds: [poison.id] };
  const { scene, play, dodge } = await startFight(bundle);
  const { world, children } = scene;
  const [leader] = world.combat!.combatants;
  const [enemy] = world.enemyVisuals;
  const statuses = () => leader!.statuses.map(({ id }) => id);
  await dodge();
  hitPlayer(scene, enemy!, venom);
  expect([leader!.hp, statuses()]).toEqual([leader!.stats.maxHp, []]);
  // Lets the dodge's protection run out, so that the same skill hits this time.
  await play(SECOND);
  hitPlayer(scene, enemy!, venom);
  expect(statuses()).toEqual([poison.id]);
  // Noted after the hit, so the difference at the end holds the poison's damage alone.
  const { hp } = leader!;
  // The text object is the key, so a number that stays visible for many frames counts once, with
  // the text it had last.
  const numbers = new Map<object, number>();
  for (let frame = 0; frame < 4 * SECOND; frame += 1) {
    await play(1);
    for (const thing of children.list) if ("text" in thing) numbers.set(thing, Number(thing.text));
  }
  const shown = [...numbers.values()];
  // One number for the hit, then one a second for the poison.
  expect(shown.length).toBeLessThanOrEqual(5);
  // The sum includes the hit's own number, so it is compared with full health and not with the
  // health noted after the hit.
  expect(shown.reduce((sum, points) => sum + points, 0)).toBe(leader!.stats.maxHp - leader!.hp);
  expect(hp - leader!.hp).toBe(17);
});
