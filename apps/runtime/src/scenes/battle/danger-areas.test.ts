import type { Skill } from "@halvane/shared/model/skills";
import { expect, it } from "vitest";
import { DEFAULT_EFFECTS } from "../../core/default-effects";
import { starter } from "../../fixtures/event-field";
import { startWithoutWindow } from "../../fixtures/game-without-window";
import { blastCircle } from "../../systems/battle/skill-kinds";

const FRAME_MS = 16;
const SECOND = 62;

/** Starts a battle and waits until the enemy casts a spell on the ground under the hero. */
async function awaitSpell(castTimeMs: number, hasPicture = true) {
  const bundle = structuredClone(starter);
  if (!hasPicture) bundle.assets = bundle.assets.filter(({ id }) => id !== DEFAULT_EFFECTS.dangerArea);
  const { skills, enemies } = bundle.database;
  const spell: Skill = { ...skills[0]!, id: "skill-stars", animationAction: "cast", range: 300, castTimeMs };
  skills.push(spell);
  Object.assign(enemies[0]!, {
    spriteAssetId: "asset-sprite-grave_caller-idle",
    animationSetId: "grave_caller",
    skillIds: [spell.id],
  });
  const { scene, debug, play, playUntil } = await startWithoutWindow(bundle);
  const { world, children } = scene;
  void debug.startBattle([enemies[0]!.id], "on-map");
  await playUntil(() => world.enemyVisuals[0]?.attack !== undefined, 3 * SECOND);
  const isMarked = () =>
    children.list.some(
      (thing) =>
        thing.type === "Arc" ||
        ("texture" in thing && (thing.texture as { key: string }).key === DEFAULT_EFFECTS.dangerArea),
    );
  return {
    scene,
    play,
    playUntil,
    isMarked,
    enemy: world.enemyVisuals[0]!,
    hero: world.combat!.combatants[0]!,
  };
}

it.each([
  ["half a second by default", 0, 560, true],
  ["as long as its wind-up, even if the animation is shorter", 1500, 1500, true],
  ["in a project without the starter library's picture, too", 1500, 1500, false],
])(
  "the ground under the hero is marked before a spell hits it: %s",
  async (_, castTimeMs, warningMs, hasPicture) => {
    const { playUntil, isMarked, hero } = await awaitSpell(castTimeMs, hasPicture);
    const { hp } = hero;
    let frames = 0;
    await playUntil(() => {
      if (hero.hp === hp) expect(isMarked()).toBe(true);
      frames += 1;
      return hero.hp < hp;
    }, 3 * SECOND);
    expect(frames * FRAME_MS).toBeGreaterThan(warningMs - 3 * FRAME_MS);
    expect(frames * FRAME_MS).toBeLessThan(warningMs + 3 * FRAME_MS);
    expect(isMarked()).toBe(false);
  },
);

it("the plain mark covers the area of the spell, with an edge that is also visible on red ground", async () => {
  const { scene, enemy } = await awaitSpell(1500, false);
  const mark = scene.children.list.find(({ type }) => type === "Arc") as Phaser.GameObjects.Arc;
  const { skill, release } = enemy.attack!;
  expect(mark).toMatchObject(release!.blastPoint!);
  expect(mark.displayWidth).toBe(2 * blastCircle(skill, mark).radius);
  expect(mark.strokeColor).not.toBe(mark.fillColor);
});

it("the mark disappears when a hit interrupts the spell", async () => {
  const { scene, play, playUntil, isMarked, enemy, hero } = await awaitSpell(1500);
  const { player } = scene.world;
  player!.setPosition(enemy.object.x - 20, enemy.object.y);
  scene.world.playerDirection = "east";
  scene.actionQueue.push("attack");
  await playUntil(() => !enemy.attack, SECOND);
  expect(isMarked()).toBe(false);
  await play(SECOND);
  expect(hero.hp).toBe(hero.stats.maxHp);
});

it("the mark disappears when the hero is defeated before the spell lands", async () => {
  const { scene, play, isMarked } = await awaitSpell(1500);
  scene.battle.beginFinish("defeat");
  await play(1);
  expect(isMarked()).toBe(false);
});
