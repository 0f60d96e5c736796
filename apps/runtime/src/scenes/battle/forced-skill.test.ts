import type { EventCommand } from "@halvane/shared/model/commands";
import type { Skill } from "@halvane/shared/model/skills";
import { expect, it } from "vitest";
import { starter } from "../../fixtures/event-field";
import { type GameWithoutWindow, startWithoutWindow } from "../../fixtures/game-without-window";
import { openField } from "../../fixtures/open-field";
import { loadSave, saveGame } from "../save-slots";

const SECOND = 62;
const HERO = "actor-hero";
const FOE_HP = 10_000;

const [{ animationAction: _swing, ...blow }] = starter.database.skills as [Skill];
const cost = { resourceCost: 1 };
const strike: Skill = { ...blow, ...cost, id: "skill-blow" };
const shot: Skill = {
  ...blow,
  ...cost,
  id: "skill-shot",
  target: "directional",
  projectileAssetId: "asset-projectile-arrow",
};
const help: Skill = { ...blow, ...cost, id: "skill-help", target: "self", basePower: -20 };
const skills = [strike, shot, help];

async function startFight(): Promise<GameWithoutWindow> {
  const { database, maps } = starter;
  const actors = database.actors.map((actor) => ({ ...actor, skillIds: skills.map(({ id }) => id) }));
  const game = await startWithoutWindow({
    ...starter,
    maps: maps.map((map) => openField(map)),
    database: { ...database, actors, skills: [...database.skills, ...skills] },
  });
  const { scene, debug, playUntil } = game;
  const { world } = scene;
  void debug.startBattle([database.enemies[0]!.id], "on-map");
  await playUntil(() => world.combat !== undefined, SECOND);
  const { object, combatant } = world.enemyVisuals[0]!;
  Object.assign(combatant, { hp: FOE_HP, stats: { ...combatant.stats, maxHp: FOE_HP } });
  world.enemyVisuals[0]!.stunnedUntilMs = Number.POSITIVE_INFINITY;
  world.playerDirection = "east";
  object.setPosition(world.player!.x + 22, world.player!.y);
  return game;
}

const forced = ({ id }: Skill): EventCommand => ({
  type: "forceAction",
  target: { kind: "leader" },
  skillId: id,
});

it.each([
  ["each forced attack hits once", [strike, strike]],
  ["a forced shot hits", [shot]],
])("%s", async (_what, used) => {
  const { scene, debug, play } = await startFight();
  const { world, state } = scene;
  const mp = state.actorMp[HERO]!;
  const hits: number[] = [];
  const { combatant } = world.enemyVisuals[0]!;
  void debug.runCommands(used.map(forced));
  for (let frame = 0, hp = FOE_HP; frame < 3 * SECOND; frame += 1) {
    await play(1);
    if (combatant.hp < hp) hits.push(hp - combatant.hp);
    hp = combatant.hp;
  }
  expect(hits).toHaveLength(used.length);
  expect(state.actorMp[HERO]).toBe(mp - used.length);
});

it("a forced healing skill restores health, even outside of battle", async () => {
  const { scene, debug, play } = await startFight();
  debug.defeatEnemies();
  await play(3 * SECOND);
  expect(scene.world.combat).toBeUndefined();
  scene.state.actorHp[HERO] = 1;
  void debug.runCommands([forced(help)]);
  await play(2);
  expect(scene.world.playerSwing?.clip.action).toBe("cast");
  await play(2 * SECOND);
  expect(scene.state.actorHp[HERO]).toBeGreaterThan(1);
});

it("a forced skill that waits for an attack in progress doesn't run in a game loaded meanwhile", async () => {
  const { scene, debug, play } = await startFight();
  saveGame(scene, 0);
  scene.world.actionLockedUntil = scene.time.now + 500;
  void debug.runCommands([forced(strike)]);
  await play(2);
  expect(loadSave(scene, 0)).toBe(true);
  const mp = scene.state.actorMp[HERO];
  await play(SECOND);
  expect(scene.state.actorMp[HERO]).toBe(mp);
});
