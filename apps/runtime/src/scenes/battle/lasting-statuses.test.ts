import { createSampleProjectBundle } from "@halvane/shared/content/sample-game/sample-game";
import { expect, it } from "vitest";
import type { BattleMode } from "../../core/game-world";
import { startWithoutWindow } from "../../fixtures/game-without-window";
import { loadSave, quickSave } from "../save-slots";

const SECOND = 62;
const WOUND = "state-wound";
const HERO = "actor-tobble";
const FRIEND = "actor-lyra";

/** Starts with a hero and a follower who have a status of nine seconds that outlasts battles. */
async function startWounded() {
  const sample = createSampleProjectBundle();
  const [status] = sample.database.statusEffects;
  const wound = { ...status!, id: WOUND, durationMs: 9000, persistAfterBattle: true };
  sample.database.statusEffects.push(wound);
  const maps = sample.maps.map((map) => ({ ...map, events: [] }));
  const game = await startWithoutWindow({ ...sample, maps });
  const { scene, debug, play, playUntil } = game;
  const { state, world } = scene;
  debug.recruit([FRIEND]);
  const isWounded = (actorId: string) => state.actorStatusEffectIds[actorId]!.includes(WOUND);
  const wounds = (apply = true) =>
    debug.runCommands([
      { type: "changeStatusEffect", target: { kind: "party" }, statusEffectId: WOUND, apply },
    ]);
  const secondsLeft = () =>
    (world.combat?.combatants[0]?.statuses.find(({ id }) => id === WOUND)?.remainingMs ?? 0) / 1000;
  /** Plays a battle of this length. Returns the seconds that the leader's status had left when the battle began. */
  const fight = async (seconds: number, mode: BattleMode = "on-map", during = () => {}) => {
    void debug.startBattle([scene.bundle.database.enemies[0]!.id], mode);
    expect(await playUntil(() => world.combat !== undefined, 4 * SECOND)).toBe(true);
    world.combat!.combatants[0]!.invulnerableUntilMs = Number.POSITIVE_INFINITY;
    const atFirst = secondsLeft();
    during();
    await play(seconds * SECOND);
    debug.defeatEnemies();
    expect(await playUntil(() => !world.battleMode, 8 * SECOND)).toBe(true);
    return atFirst;
  };
  await wounds();
  return { ...game, fight, wounds, isWounded };
}

it("a status that outlasts battles wears off after its total time, even over several short battles", async () => {
  const { scene, fight, isWounded } = await startWounded();
  expect(await fight(3)).toBeCloseTo(9, 0);
  expect(await fight(3, "separate-arena")).toBeCloseTo(6, 0);
  quickSave(scene);
  expect(await fight(1)).toBeCloseTo(3, 0);
  expect(loadSave(scene, 0)).toBe(true);
  expect(await fight(4)).toBeCloseTo(3, 0);
  expect([HERO, FRIEND].map(isWounded)).toEqual([false, false]);
});

it("a character switch doesn't extend a status, and a status inflicted again lasts its full time", async () => {
  const { scene, fight, wounds } = await startWounded();
  const { world } = scene;
  await fight(3);
  await fight(3, "on-map", () => scene.actionQueue.push("switch"));
  expect(world.controlledActorId).toBe(FRIEND);
  expect(await fight(0)).toBeCloseTo(3, 0);
  await wounds(false);
  await wounds();
  expect(await fight(0)).toBeCloseTo(9, 0);
});
