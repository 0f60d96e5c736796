/*
 * An attack key must still do something useful when its chosen skill can't be used, be it for lack
 * of MP, because of a cooldown or because the hero has no attack animation. The tests build skills
 * from the starter's strike, assign them to the attack keys through actorActionSkills and press
 * again and again until the enemy is hurt or the time is up. They then compare which skill was
 * swung, how much MP is left and which notices came. Changes go into copies, since the starter
 * project is shared.
 */
import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import { clipOwnerKey } from "@halvane/shared/model/animations";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import type { Skill } from "@halvane/shared/model/skills";
import { expect, it } from "vitest";
import { startWithoutWindow } from "../../fixtures/game-without-window";

const SECOND = 62;
const starter = createProjectBundle(DEFAULT_PROJECT_OPTIONS);
const [hero] = starter.database.actors;
const [foe] = starter.database.enemies;
const strike = starter.database.skills.find(({ id }) => id === "skill-strike")!;
/**
 * Costs 5 MP, one more than the 4 that harmsWithoutMp leaves the hero.
 */
const costly: Skill = { ...strike, id: "skill-costly", name: "Costly", resourceCost: 5 };
/**
 * Built from the costly skill, so it costs 5 MP as well.
 */
const shot: Skill = {
  ...costly,
  id: "skill-shot",
  target: "directional",
  projectileAssetId: "asset-projectile-arrow",
};
const freeShot: Skill = { ...shot, id: "skill-free-shot", resourceCost: 0 };
/**
 * The negative power makes it a healing skill. It's free, so the choice of a replacement must pass
 * over it for another reason than its price.
 */
const rest: Skill = { ...strike, id: "skill-rest", target: "self", basePower: -5 };

/**
 * Plays a battle in which both attack keys have skills that cost too much MP. Returns whether a press still hurts the
 * enemy, the MP left, and the notices.
 */
async function harmsWithoutMp(skills: readonly Skill[], press: "attack" | "ranged") {
  const bundle = structuredClone(starter);
  const { actors, enemies } = bundle.database;
  bundle.database.skills.push(costly, shot, freeShot, rest);
  // Replaces the hero's skills and removes his equipment, so the list in the test is what he has
  // to choose from.
  Object.assign(actors[0]!, { skillIds: skills.map(({ id }) => id), startingEquipment: {} });
  // So much health that the enemy outlives the test, while even one point of damage shows.
  enemies[0]!.stats.maxHp = 10_000;
  const { scene, debug, notices, playUntil } = await startWithoutWindow(bundle);
  const { state, world } = scene;
  // Both keys are set in every case, even if the hero doesn't have the skill. Such a choice is
  // expected to be ignored without a notice.
  state.actorActionSkills[hero!.id] = { melee: costly.id, ranged: shot.id };
  state.actorMp[hero!.id] = 4;
  void debug.startBattle([foe!.id], "on-map");
  await playUntil(() => world.combat !== undefined, SECOND);
  const [enemy] = world.enemyVisuals;
  enemy!.nextAttackAt = Number.POSITIVE_INFINITY;
  const harms = await playUntil(() => {
    scene.actionQueue.push(press);
    return enemy!.combatant.hp < 10_000;
  }, 5 * SECOND);
  // Repeated presses repeat the notice, so each text counts once. The first one is left out of the
  // comparison.
  return { harms, mp: state.actorMp[hero!.id], told: [...new Set(notices)].slice(1) };
}

it.each<[what: string, skills: Skill[], press: "attack" | "ranged"]>([
  ["a free one", [costly, rest, strike], "attack"],
  ["bare hands if every skill costs MP", [costly], "attack"],
  ["bare hands if the only shot costs too much", [shot], "attack"],
  ["bare hands if the only affordable skill heals", [rest], "attack"],
  ["a free shot", [shot, freeShot], "ranged"],
])("a hero without MP for the chosen skill attacks with %s", async (_, skills, press) => {
  // With [shot] and the attack key, the costly melee skill isn't among his skills, so no notice is
  // expected. With [costly] it is, and he is told that the MP don't suffice.
  const hasChoice = skills.includes(press === "attack" ? costly : shot);
  const told = hasChoice ? [`${hero!.name} does not have enough MP.`] : [];
  expect(await harmsWithoutMp(skills, press)).toEqual({ harms: true, mp: 4, told });
});

it("a hero attacks with a free skill during a long cooldown of the chosen one", async () => {
  const bundle = structuredClone(starter);
  // The cooldown of a minute is far longer than the ten seconds played, so this skill can be used
  // once at most.
  const rare = { ...strike, id: "skill-rare", name: "Rare", cooldownMs: 60_000 };
  bundle.database.skills.push(rare);
  bundle.database.actors[0]!.skillIds.push(rare.id);
  bundle.database.enemies[0]!.stats.maxHp = 10_000;
  const { scene, debug, notices, playUntil } = await startWithoutWindow(bundle);
  const { state, world } = scene;
  state.actorActionSkills[hero!.id] = { melee: rare.id };
  void debug.startBattle([foe!.id], "on-map");
  await playUntil(() => world.combat !== undefined, SECOND);
  const [enemy] = world.enemyVisuals;
  enemy!.nextAttackAt = Number.POSITIVE_INFINITY;
  const swung = new Set<string>();
  await playUntil(() => {
    scene.actionQueue.push("attack");
    if (world.playerSwing) swung.add(world.playerSwing.skill.id);
    // Waits for both skills and for more than 50 points of damage, so swings that hit nothing
    // aren't enough.
    return swung.size === 2 && enemy!.combatant.hp < 9_950;
  }, 10 * SECOND);
  // A set keeps the order of insertion: the chosen skill comes first, and the free one steps in
  // afterwards.
  expect([...swung]).toEqual([rare.id, strike.id]);
  expect(notices.at(-1)).toBe("Rare is still on cooldown.");
});

it.each(["attack", "ranged"] as const)(
  "the %s key costs no MP once the last enemy has fallen",
  async (press) => {
    const bundle = structuredClone(starter);
    bundle.database.skills.push(costly, shot);
    const { scene, debug, play, playUntil } = await startWithoutWindow(bundle);
    const { state, world, actionQueue } = scene;
    state.actorLearnedSkillIds[hero!.id] = [costly.id, shot.id];
    state.actorActionSkills[hero!.id] = { melee: costly.id, ranged: shot.id };
    // Exactly the price of either skill. The 5 MP left at the end therefore mean that nothing was
    // charged, not that he couldn't pay.
    state.actorMp[hero!.id] = 5;
    void debug.startBattle([foe!.id], "on-map");
    await playUntil(() => world.combat !== undefined, SECOND);
    debug.defeatEnemies();
    await play(1);
    actionQueue.push(press);
    await play(2);
    // The lock shows that the press did start an action; without it, an ignored press would pass
    // too.
    expect([world.actionLockedUntil > scene.time.now, state.actorMp[hero!.id]]).toEqual([true, 5]);
  },
);

it("every character of a new project without attack animations can win a battle as the hero", async () => {
  const figures = [...new Set(starter.animations.map(clipOwnerKey))];
  // The owner's key groups the clips by figure, so one matching clip is enough to take a figure
  // off the list.
  const ownStrikes = new Set(
    starter.animations.filter(({ action }) => /attack|strike/.test(action)).map(clipOwnerKey),
  );
  const peaceful = figures.filter((figure) => !ownStrikes.has(figure));
  // Guards against an empty list, with which the loop would prove nothing.
  expect(peaceful.length).toBeGreaterThan(5);
  const losers: string[] = [];
  for (const animationSetId of peaceful) {
    // Copies just the levels that change. The hero is the only actor and borrows the figure under
    // test.
    const bundle = { ...starter, database: { ...starter.database, actors: [{ ...hero!, animationSetId }] } };
    const { scene, debug, playUntil } = await startWithoutWindow(bundle);
    // The enemy does attack here, so the hero gets enough health to outlast him.
    scene.state.actorHp[hero!.id] = 100_000;
    let hasWon = false;
    void debug.startBattle([foe!.id], "on-map").then(() => {
      hasWon = true;
    });
    await playUntil(() => {
      scene.actionQueue.push("attack");
      return hasWon;
    }, 20 * SECOND);
    if (!hasWon) losers.push(animationSetId);
  }
  expect(losers).toEqual([]);
});
