/*
 * Checks where a skill's battle animation appears, depending on its anchor. The setup gives all
 * skills the same animation and spies on the layer that plays it, so the tests can compare the
 * last position with the sprite of the expected character. One test heals a follower, the other
 * lets the hero and then a follower hit an enemy.
 */
import { createSampleProjectBundle } from "@halvane/shared/content/sample-game/sample-game";
import type { BattleAnimation } from "@halvane/shared/model/battle-animations";
import type { Skill } from "@halvane/shared/model/skills";
import { expect, it, vi } from "vitest";
import { startWithoutWindow } from "../../fixtures/game-without-window";
import { hitEnemy } from "./skill-hits";

const [HERO, FRIEND] = ["actor-tobble", "actor-lyra"] as const;

/**
 * Starts a game in which every skill has a battle animation with this anchor, and records where the animations play.
 */
async function startWith(anchor: BattleAnimation["anchor"]) {
  const sample = createSampleProjectBundle();
  const [example] = sample.database.battleAnimations;
  const animation = { ...example!, id: "animation-own", anchor };
  const skills = sample.database.skills.map((skill) => ({ ...skill, battleAnimationId: animation.id }));
  // Without events, no event command can play an animation that would be counted.
  const maps = sample.maps.map((map) => ({ ...map, events: [] }));
  const database = { ...sample.database, battleAnimations: [animation], skills };
  const game = await startWithoutWindow({ ...sample, maps, database });
  const { scene, debug, play } = game;
  debug.recruit([FRIEND]);
  await play(60);
  // The spy still calls the real method. It is installed after the first frames, so the count
  // covers only what a test does itself.
  const played = vi.spyOn(scene.layers.battleAnimations, "play");
  // Only x is compared, because an animation at the attacker is raised above the head and so
  // differs from the sprite in y.
  return { ...game, lastX: () => played.mock.lastCall?.[1].x, count: () => played.mock.calls.length };
}

const spriteOf = ({ scene }: Awaited<ReturnType<typeof startWith>>, actorId: string) =>
  scene.followers.allySprite(actorId)!;

it.each<[BattleAnimation["anchor"], string]>([
  ["target", FRIEND],
  ["attacker", HERO],
])("the animation of a healing skill plays at the %s", async (anchor, place) => {
  const game = await startWith(anchor);
  const { scene } = game;
  // Healing skills are recognized by their negative base power.
  const heals = scene.bundle.database.skills.find(({ basePower }) => basePower < 0) as Skill;
  scene.followers.helpAlly(scene.records.actors.get(HERO)!, heals, FRIEND);
  expect(game.count()).toBe(1);
  expect(game.lastX()).toBe(spriteOf(game, place).x);
});

it("an animation anchored to the attacker plays above the character who attacked", async () => {
  const game = await startWith("attacker");
  const { scene, debug, play } = game;
  const [strikes] = scene.bundle.database.skills as [Skill];
  void debug.startBattle([scene.bundle.database.enemies[0]!.id], "on-map");
  // The lines below rely on the battle having its combatants and enemies after these five frames.
  await play(5);
  const [enemy] = scene.world.enemyVisuals;
  const weak = { ...strikes, basePower: 1 };
  hitEnemy(scene, scene.world.combat!.combatants[0]!, enemy!, weak);
  expect(game.lastX(), "the hero").toBe(spriteOf(game, HERO).x);
  // A follower's hit is shown only if it does damage. Without damage no new animation would play,
  // and the last position would still be the hero's.
  hitEnemy(scene, scene.followers.combatantFor(FRIEND)!, enemy!, weak);
  expect(game.lastX(), "the follower").toBe(spriteOf(game, FRIEND).x);
});
