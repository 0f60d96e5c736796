/*
 * A follower whose health reaches zero in battle has to lie where he fell, and what ends the
 * battle decides whether he gets up. startFightWithMateo brings the party to an open field, starts
 * a battle with a passive enemy and sets Mateo's health to 0; its helpers tell whether and where
 * he lies, and make the hero walk away. The tests then heal him, win, escape or lose. They run
 * with and without defeat clips, because the pose is shown in a different way for each.
 */
import { createSampleProjectBundle } from "@halvane/shared/content/sample-game/sample-game";
import { clipOwnerKey } from "@halvane/shared/model/animations";
import { expect, it } from "vitest";
import type { BattleMode } from "../../core/game-world";
import { startWithoutWindow } from "../../fixtures/game-without-window";
import { openField } from "../../fixtures/open-field";

const SECOND = 62;
const MATEO = "actor-mateo";
const sample = createSampleProjectBundle();
/**
 * A copy under an id of its own, so the original map stays in the project unchanged.
 */
const field = { ...openField(sample.maps.find(({ id }) => id === "map-farmland")!), id: "map-field" };
const mateo = sample.database.actors.find(({ id }) => id === MATEO)!;
/**
 * Drops Mateo's defeat clips alone; the other figures keep theirs.
 */
const withoutPictures = sample.animations.filter(
  (clip) => clipOwnerKey(clip) !== mateo.animationSetId || clip.action !== "defeat",
);

async function startFightWithMateo(mode: BattleMode, animations = sample.animations) {
  const game = await startWithoutWindow({ ...sample, animations, maps: [...sample.maps, field] });
  const { scene, debug, play, playUntil } = game;
  const { world, state } = scene;
  debug.recruit([MATEO, "actor-lyra"]);
  debug.transfer(field.id, 12, 12);
  await play(SECOND);
  // Also used for a second battle, whose enemies are new and have to be made passive again.
  const begin = async () => {
    void debug.startBattle(["enemy-shambler"], mode);
    await playUntil(() => world.combat !== undefined, 5 * SECOND);
    for (const enemy of world.enemyVisuals) enemy.nextAttackAt = Number.POSITIVE_INFINITY;
  };
  // Looked up at each call, so the helpers stay right if the list of followers has been replaced
  // in the meantime.
  const follower = () => world.partyFollowers.find(({ actorId }) => actorId === MATEO)!;
  // Two signs count as lying: a turned picture, which works without a clip, or a frame of the
  // defeat clip.
  const lies = () => {
    const { object } = follower();
    return object.angle !== 0 || world.animations!.currentClipFrame(object)?.clip.action === "defeat";
  };
  const place = () => ({ x: follower().object.x, y: follower().object.y });
  const walk = async () => {
    world.keys!.left.isDown = true;
    await play(SECOND);
    world.keys!.left.isDown = false;
  };
  await begin();
  // Set after the battle has begun, so he falls during it; the second that follows leaves time for
  // the pose.
  state.actorHp[MATEO] = 0;
  await play(SECOND);
  return { ...game, begin, lies, place, walk };
}

it.each<[string, BattleMode, typeof sample.animations]>([
  ["on the map", "on-map", sample.animations],
  ["on the map, without a defeat animation,", "on-map", withoutPictures],
  ["in an arena", "separate-arena", sample.animations],
])(
  "a follower defeated %s stays on the ground until the battle is won, and then follows",
  async (_, mode, clips) => {
    const { scene, debug, play, playUntil, begin, lies, place, walk } = await startFightWithMateo(
      mode,
      clips,
    );
    const { world, state } = scene;
    const fallenAt = place();
    expect(lies()).toBe(true);
    // The hero moves away first. A follower who still followed would have left his place by the
    // comparison below.
    await walk();
    scene.actionQueue.push("switch");
    await play(10);
    // Control passes to Lyra and not to Mateo, although he was recruited before her: the switch
    // skips whoever is down.
    expect([world.controlledActorId, lies(), place()]).toEqual(["actor-lyra", true, fallenAt]);
    debug.defeatEnemies();
    await playUntil(() => world.battleMode === undefined, 10 * SECOND);
    // Victory brings him back with a single point of health.
    expect([state.actorHp[MATEO], lies()]).toEqual([1, false]);
    // The next battle shows that nothing of the defeat is left over, neither the pose nor the
    // reason behind his decisions.
    await begin();
    await play(SECOND);
    const { ai } = world.partyFollowers.find(({ actorId }) => actorId === MATEO)!;
    expect(lies()).toBe(false);
    expect(ai.decision.reason).not.toBe("defeated → follow");
  },
);

it.each([["with"], ["without"]])("a follower healed in battle gets up, %s defeat animation", async (how) => {
  const clips = how === "with" ? sample.animations : withoutPictures;
  const { scene, play, lies, place, walk } = await startFightWithMateo("on-map", clips);
  // Health alone is restored, with no command to stand up, so the game has to notice it by itself.
  scene.state.actorHp[MATEO] = 20;
  await play(2);
  const before = place();
  await walk();
  expect(lies()).toBe(false);
  expect(place()).not.toEqual(before);
});

it("a defeated follower follows after an escape, and is on the ground again in the next battle", async () => {
  const { scene, play, playUntil, begin, lies, place, walk } = await startFightWithMateo("on-map");
  const { world, state } = scene;
  scene.battle.beginFinish("escape");
  await playUntil(() => world.battleMode === undefined, 10 * SECOND);
  const before = place();
  await walk();
  // Unlike a victory, an escape leaves his health at 0. He walks nevertheless, so outside a battle
  // his health doesn't decide the pose.
  expect([state.actorHp[MATEO], lies()]).toEqual([0, false]);
  expect(place()).not.toEqual(before);
  await begin();
  await play(SECOND);
  expect(lies()).toBe(true);
});

it("after a lost battle, defeated party members stay on the ground and enemies stay standing", async () => {
  const { scene, play, playUntil, lies, place } = await startFightWithMateo("separate-arena");
  const { world } = scene;
  const fallenAt = place();
  // Health and the alive flag are set together, as the combatant would otherwise contradict
  // itself.
  Object.assign(world.combat!.combatants[0]!, { hp: 0, alive: false });
  await playUntil(() => world.combat === undefined, 10 * SECOND);
  await play(SECOND);
  expect([world.gameOver, lies(), place()]).toEqual([true, true, fallenAt]);
  // The length counts too: one enemy was fought, and exactly one active object must remain.
  expect(world.enemyVisuals.map(({ object }) => object.active)).toEqual([true]);
});

it("a defeated hero is on the ground even without a defeat animation", async () => {
  // Takes the clips from everybody, the hero included, so the turned picture is what remains to
  // show his defeat.
  const animations = sample.animations.filter(({ action }) => action !== "defeat");
  const { scene, play } = await startFightWithMateo("on-map", animations);
  const { world } = scene;
  Object.assign(world.combat!.combatants[0]!, { hp: 0, alive: false });
  await play(2 * SECOND);
  expect([world.gameOver, world.player!.angle]).toEqual([true, 90]);
});
