import { isHitFrame } from "@halvane/shared/combat/skill-clips";
import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import { expect, it } from "vitest";
import { fieldProject, starter } from "../../fixtures/event-field";
import { carelessFighter } from "../../fixtures/fighters";
import { startWithoutWindow } from "../../fixtures/game-without-window";
import { startTroopBattle } from "./battles";

const SECOND = 62;

/** Starts a battle with an enemy that has its own attack and too much health to be defeated. */
async function startFight(
  superArmor: boolean,
  frameMs = 50,
  isRandom = false,
  elementRates: Record<string, number> = {},
) {
  const bundle = createProjectBundle(DEFAULT_PROJECT_OPTIONS);
  const [skill] = bundle.database.skills;
  const [foe] = bundle.database.enemies;
  const [troop] = bundle.database.troops;
  const blow = { ...skill!, id: "skill-foe", superArmor, animationAction: "attack" };
  bundle.database.skills.push(blow);
  Object.assign(foe!, { elementRates, skillIds: [blow.id], stats: { ...foe!.stats, maxHp: 100_000 } });
  for (const clip of bundle.animations) {
    if (clip.ownerId === foe!.animationSetId && clip.action === "attack")
      for (const frame of clip.frames) frame.durationMs = frameMs;
  }
  const game = await startWithoutWindow(bundle);
  const { world, state } = game.scene;
  state.actorHp[state.controlledActorId] = 100_000;
  if (isRandom) void startTroopBattle(game.scene, { ...troop!, members: [{ enemyId: foe!.id, x: 0, y: 0 }] });
  else void game.debug.startBattle([foe!.id], "on-map");
  await game.playUntil(() => world.combat !== undefined, SECOND);
  return { game, enemy: world.enemyVisuals[0]! };
}

it("staggers an enemy with every hit", async () => {
  const { game, enemy } = await startFight(false);
  const { combat } = game.scene.world;
  const play = carelessFighter();
  let { hp } = enemy.combatant;
  const reeled: boolean[] = [];
  await game.playUntil(() => {
    play(game);
    if (enemy.combatant.hp < hp) reeled.push(enemy.stunnedUntilMs! > combat!.timeMs);
    hp = enemy.combatant.hp;
    return reeled.length === 8;
  }, 20 * SECOND);
  expect(reeled).toEqual(Array(8).fill(true));
});

it('shows "Immune" when the weapon can\'t hurt the enemy', async () => {
  const { game, enemy } = await startFight(false, 50, false, { physical: 0 });
  const { hp } = enemy.combatant;
  const play = carelessFighter();
  const words = () => game.scene.children.list.map((thing) => ("text" in thing ? thing.text : undefined));
  const isTold = await game.playUntil(() => {
    play(game);
    return words().includes("Immune");
  }, 10 * SECOND);
  expect([isTold, enemy.combatant.hp]).toEqual([true, hp]);
});

it("an enemy's attack hits on the frame with the attack box", async () => {
  const { game, enemy } = await startFight(true);
  await game.playUntil(() => enemy.attack !== undefined, 10 * SECOND);
  const { frames } = enemy.attack!.clip!;
  const startedAt = game.scene.world.combat!.timeMs;
  await game.playUntil(() => enemy.attack?.resolved === true, 2 * SECOND);
  const wait = frames.findIndex(isHitFrame) * 50;
  expect(Math.abs(game.scene.world.combat!.timeMs - startedAt - wait)).toBeLessThan(40);
});

it.each([
  ["within a second in a battle started by an event", false, false, [0, 900]],
  ["after a second in a random encounter", true, false, [1000, 1100]],
  ["earlier in a random encounter if it is hit", true, true, [0, 999]],
])("an enemy attacks %s", async (_when, isRandom, hasStruck, [earliest, latest]) => {
  const { game, enemy } = await startFight(true, 50, isRandom);
  const play = carelessFighter();
  await game.playUntil(() => {
    if (hasStruck) play(game);
    return enemy.attack !== undefined;
  }, 10 * SECOND);
  const { timeMs } = game.scene.world.combat!;
  expect(timeMs).toBeGreaterThanOrEqual(earliest!);
  expect(timeMs).toBeLessThanOrEqual(latest!);
});

const SHOT = {
  id: "skill-shot",
  animationAction: "release",
  projectileAssetId: "asset-projectile-corruption",
  cooldownMs: 0,
};

/** Gives the first enemy a skill that shoots, and returns the enemy's id. */
function armShooter({ database: { skills, enemies } }: ProjectBundle): string {
  skills.push({ ...skills[0]!, ...SHOT });
  return Object.assign(enemies[0]!, { animationSetId: "spitter", skillIds: [SHOT.id] }).id;
}

it("an enemy without a cooldown moves into line for its shots", async () => {
  const bundle = createProjectBundle(DEFAULT_PROJECT_OPTIONS);
  const shooter = armShooter(bundle);
  const { scene, debug, playUntil } = await startWithoutWindow(bundle);
  const { world } = scene;
  void debug.startBattle([shooter], "on-map");
  await playUntil(() => world.combat !== undefined, SECOND);
  const [enemy] = world.enemyVisuals;
  enemy!.object.setPosition(world.player!.x + 150, world.player!.y + 50);
  const [hero] = world.combat!.combatants;
  const { hp } = hero!;
  expect(await playUntil(() => hero!.hp < hp, 10 * SECOND)).toBe(true);
});

it("an enemy that shoots doesn't stay behind a guard, where the hero couldn't reach it", async () => {
  const [guard] = starter.maps[0]!.events;
  const inGap = { ...guard!, x: 12, y: 12 };
  const bundle = structuredClone(fieldProject(inGap, [], [], (column, row) => row === 12 && column !== 12));
  const shooter = armShooter(bundle);
  const { scene, debug, play, playUntil } = await startWithoutWindow(bundle);
  const { world, state } = scene;
  state.actorHp[state.controlledActorId] = 100_000;
  debug.transfer(state.currentMapId, 12, 14);
  await play(2);
  void debug.startBattle([shooter], "on-map");
  await playUntil(() => world.combat !== undefined, SECOND);
  const { object } = world.enemyVisuals[0]!;
  object.setPosition(world.player!.x, world.player!.y - 130);
  const gap = world.eventVisuals[0]!.object.y;
  expect(object.y).toBeLessThan(gap);
  expect(await playUntil(() => object.y > gap, 10 * SECOND)).toBe(true);
});
