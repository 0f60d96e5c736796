/*
 * Plays whole battles without a window to find enemies that can't hurt the hero or can't be
 * beaten. Helpers first multiply the enemies, one copy for each damaging skill, and then a single
 * game plays them one after another in both battle modes. Because the battles share that game,
 * each has to leave the hero's position, the keys and the battle state ready for the next. Faults
 * are collected as texts and compared with an empty list, so a failing test names the enemies
 * concerned. The later tests play single battles with unusual heroes and followers.
 */
import { groundTop } from "@halvane/shared/combat/arena-layout";
import { helpsAllies } from "@halvane/shared/combat/skill-targets";
import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import { expandGenrePack } from "@halvane/shared/content/packs/expand-pack";
import { installGenrePack } from "@halvane/shared/content/packs/install-pack";
import { PACKS } from "@halvane/shared/content/packs/registry";
import { type AnimationClip, clipOwnerKey } from "@halvane/shared/model/animations";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { Enemy } from "@halvane/shared/model/enemies";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import type { Skill } from "@halvane/shared/model/skills";
import { createEntry } from "@halvane/shared/rules/new-database-records";
import { expect, it } from "vitest";
import type { BattleMode } from "../../core/game-world";
import { carelessFighter, releaseKeys } from "../../fixtures/fighters";
import { type GameWithoutWindow, startWithoutWindow } from "../../fixtures/game-without-window";

/**
 * The number of steps that the tests count as one second when they call `playUntil`.
 */
const SECOND = 62;
const MODES: readonly BattleMode[] = ["on-map", "separate-arena"];
/**
 * Gives the hero enough health to outlast long fights. It is also the mark to compare with: any
 * lower value means that the hero was hurt.
 */
const HERO_HP = 100_000;
/**
 * `carelessFighter` turns every 6 frames by default, which matches the rhythm of some enemies' attacks: the hero
 * would always miss.
 */
const TURNS_EVERY = 7;
/** An asset whose file failed to load. */
const MISSING = "asset-icon-item-rations";
const starter = createProjectBundle(DEFAULT_PROJECT_OPTIONS);
// Changes the shared starter once, before the tests run, so the bundles derived from it below have
// the stronger hero too.
starter.database.actors[0]!.stats.attack = 40;
const [shambler] = starter.database.enemies;

/** One copy of the enemy for each skill that deals damage. */
function armed(enemy: Enemy, skills: readonly Skill[]): Enemy[] {
  // Low health keeps the battles short. The stats are copied, so the original enemy stays as it
  // was.
  const stats = { ...enemy.stats, maxHp: 30 };
  return skills
    .filter((skill) => !helpsAllies(skill))
    .map(({ id }) => ({ ...enemy, id: `${enemy.id}.${id}`, stats, skillIds: [id] }));
}

/** An enemy for every character of the starter art, including those without attack animations. */
function shippedFigures({ animations }: ProjectBundle): Enemy[] {
  // The map keeps one entry for each owner of clips. If an owner's clips use several sheets, the
  // sheet of the last clip wins.
  const sheets = new Map(animations.map((clip) => [clipOwnerKey(clip), clip.assetId]));
  return [...sheets].map(([animationSetId, spriteAssetId]) => ({
    ...shambler!,
    id: `enemy-${animationSetId}`,
    animationSetId,
    spriteAssetId,
  }));
}

/** Plays a battle and returns its faults: the enemy never hurts the hero, or the hero can't win. */
async function faultsIn(game: GameWithoutWindow, enemyId: string, mode: BattleMode): Promise<string[]> {
  // The battle has two phases. First the hero does nothing until the enemy hurts him or time runs
  // out, then he fights back. Both results are noted before the battle is forced to end.
  const { scene, debug, playUntil } = game;
  const { state, world } = scene;
  const hero = state.controlledActorId;
  // The place before the battle, to which the hero returns at the end.
  const { x, y } = world.player!;
  // Restores the health lost in the previous battle; otherwise the hero would count as hurt from
  // the start.
  state.actorHp[hero] = HERO_HP;
  let outcome: string | undefined;
  // Not awaited, because the promise settles only when the battle ends and the steps below have to
  // play it. Until then `outcome` stays undefined.
  void debug.startBattle([enemyId], mode).then((result) => {
    outcome = result;
  });
  await playUntil(() => world.combat !== undefined, 5 * SECOND);
  // Stops at the first loss of health, so a working enemy rarely needs the full 12 seconds.
  const isHurt = await playUntil(() => state.actorHp[hero]! < HERO_HP, 12 * SECOND);
  // Created anew for each battle, so no count of turns is carried over from the one before.
  const strike = carelessFighter(TURNS_EVERY);
  // The hero strikes only while there is a battle without an outcome. The condition is checked
  // again and again, which makes it the place to press keys as well.
  await playUntil(() => {
    if (world.combat && outcome === undefined) strike(game);
    return outcome !== undefined;
  }, 20 * SECOND);
  // A key that is still held down would keep acting in the next battle.
  releaseKeys(game);
  const isBeaten = outcome === "victory";
  // Ends an unfinished battle, so that the next one can start. `isBeaten` is already set, so this
  // forced victory isn't counted.
  if (!isBeaten) {
    debug.defeatEnemies();
    await playUntil(() => outcome !== undefined, 5 * SECOND);
  }
  // Moves the hero back and also stops his movement, so the next battle starts from the same
  // place.
  world.player!.body!.reset(x, y);
  if (isHurt && isBeaten) return [];
  const place = `${enemyId}, ${mode}`;
  // A battle can have both faults. An enemy that does neither gives two texts, each with its id
  // and the mode.
  return [...(isHurt ? [] : [`${place}: never hurts`]), ...(isBeaten ? [] : [`${place}: can't be beaten`])];
}

/**
 * Starts one game whose database holds just these enemies, and in which the file of one asset
 * fails to load.
 */
async function faultsOf(bundle: ProjectBundle, enemies: readonly Enemy[]): Promise<string[]> {
  const database = { ...bundle.database, enemies: [...enemies] };
  const game = await startWithoutWindow({ ...bundle, database }, ({ id }) => id === MISSING);
  const faults: string[] = [];
  for (const { id } of enemies) {
    // The battles are awaited in turn because they share one world and one hero.
    for (const mode of MODES) faults.push(...(await faultsIn(game, id, mode)));
  }
  return faults;
}

it("every character of the starter art can fight with every skill", async () => {
  const enemies = shippedFigures(starter).flatMap((enemy) => armed(enemy, starter.database.skills));
  expect(await faultsOf(starter, enemies)).toEqual([]);
});

// The enemies and skills come from the expanded pack alone, while the battles run in the starter
// project with the pack installed.
it.each(PACKS)("every enemy of $name can fight with every skill of the pack", async (pack) => {
  const { bundle } = installGenrePack(starter, pack);
  const { enemies, skills } = expandGenrePack(pack).database;
  expect(
    await faultsOf(
      bundle,
      enemies.flatMap((enemy) => armed(enemy, skills)),
    ),
  ).toEqual([]);
});

// Builds odd looks from the starter's shambler and arms each with the normal skills and two
// unusual ones.
it("enemies with missing or unusual pictures can fight", async () => {
  const clips = starter.animations.filter((clip) => clipOwnerKey(clip) === "shambler");
  // Copies the clips for a new owner. The owner's id is put before the clip's id, so the copies
  // don't clash with the originals.
  const redrawn = (ownerId: string, change: (clip: AnimationClip) => Partial<AnimationClip>) =>
    clips.map((clip) => ({ ...clip, ...change(clip), id: `${ownerId}.${clip.id}`, ownerId }));
  // Three sets that are hard to play: clips that never end by themselves, frames without boxes,
  // and clips whose sheet is missing.
  const animations = [
    ...starter.animations,
    ...redrawn("tireless", () => ({ loop: true })),
    ...redrawn("unfinished", ({ frames }) => ({ frames: frames.map((frame) => ({ ...frame, boxes: [] })) })),
    ...redrawn("lost", () => ({ assetId: MISSING })),
  ];
  // Removes the pictures from the base enemy, so that each look below brings its own or has none.
  const { spriteAssetId: _sprite, animationSetId: _set, ...artless } = shambler!;
  // An image without a frame width, so it isn't divided into frames.
  const plain = starter.assets.find(({ type, metadata }) => type === "image" && !metadata.frameWidth)!;
  const shot = starter.database.skills.find(({ projectileAssetId }) => projectileAssetId)!;
  // Adds a projectile whose picture is missing, and a skill with a range of 0.
  const skills = [
    ...starter.database.skills,
    { ...shot, id: "skill-unseen", projectileAssetId: MISSING },
    { ...starter.database.skills[0]!, id: "skill-without-range", range: 0 },
  ];
  // The keys become enemy ids, such as `enemy-giant`. That id is set last, so it also replaces the
  // shambler's own id, which the giant and the dwarf bring along.
  const odd: Record<string, Partial<Enemy>> = {
    artless: {},
    picture: { spriteAssetId: plain.id },
    missing: { spriteAssetId: MISSING },
    ...Object.fromEntries(
      ["tireless", "unfinished", "lost"].map((animationSetId) => [
        animationSetId,
        { animationSetId, spriteAssetId: shambler!.spriteAssetId },
      ]),
    ),
    giant: { ...shambler, spriteScale: 4 },
    dwarf: { ...shambler, spriteScale: 0.25 },
  };
  const enemies = Object.entries(odd).flatMap(([id, look]) =>
    armed({ ...artless, ...look, id: `enemy-${id}` }, skills),
  );
  const bundle = { ...starter, animations, database: { ...starter.database, skills } };
  expect(await faultsOf(bundle, enemies)).toEqual([]);
});

/** The outcome of a battle on the map in which the hero only attacks. */
async function outcomeOfStriking(bundle: ProjectBundle): Promise<string | undefined> {
  const { scene, debug, playUntil } = await startWithoutWindow(bundle);
  scene.state.actorHp[scene.state.controlledActorId] = HERO_HP;
  let outcome: string | undefined;
  void debug.startBattle([bundle.database.enemies[0]!.id], "on-map").then((result) => {
    outcome = result;
  });
  // Adds an attack at each check, so the hero keeps striking without moving or turning.
  await playUntil(() => {
    scene.actionQueue.push("attack");
    return outcome !== undefined;
  }, 30 * SECOND);
  return outcome;
}

it("a hero without attack boxes can hit an enemy who attacks", async () => {
  // Removes the attack boxes from all clips, those of the enemies included. The other boxes stay.
  const animations = starter.animations.map((clip) => ({
    ...clip,
    frames: clip.frames.map((frame) => ({
      ...frame,
      boxes: frame.boxes.filter(({ kind }) => kind !== "attack"),
    })),
  }));
  expect(await outcomeOfStriking({ ...starter, animations })).toBe("victory");
});

it("a hero without pictures can win the first battle of a blank project", async () => {
  const blank = createProjectBundle({ ...DEFAULT_PROJECT_OPTIONS, template: "blank" });
  expect(await outcomeOfStriking(blank)).toBe("victory");
});

it.each(["with", "without"])("a hero without skills can win, %s pictures", async (pictures) => {
  const [hero] = starter.database.actors;
  const { spriteAssetId: _sprite, animationSetId: _set, ...plain } = hero!;
  // Skills can also come from equipment, so both lists have to be empty for a hero without skills.
  const helpless = { ...(pictures === "with" ? hero! : plain), skillIds: [], startingEquipment: {} };
  const database = { ...starter.database, actors: [helpless] };
  expect(await outcomeOfStriking({ ...starter, database })).toBe("victory");
});

/** Starts with the starter's hero and new followers, who have no pictures yet. */
async function startWithFollowers(count: number) {
  // Works on a copy, because the new actors and the party limit would otherwise remain in the
  // shared starter.
  const bundle = structuredClone(starter);
  const followers = Array.from({ length: count }, () => createEntry("actors", bundle));
  bundle.database.actors.push(...followers);
  // Makes room for the hero and all followers; with a lower limit, some would be put in the
  // reserve.
  bundle.manifest.settings.gameplay.maxActiveParty = 1 + count;
  const game = await startWithoutWindow(bundle);
  game.debug.recruit(followers.map(({ id }) => id));
  return { ...game, followerId: followers[0]!.id };
}

it("a follower without a picture follows and fights", async () => {
  const { scene, debug, playUntil } = await startWithFollowers(1);
  const { player, partyFollowers } = scene.world;
  const [follower] = partyFollowers;
  // Moves the hero away by 200 pixels, so the follower has to walk to come within 32 again.
  player!.setPosition(player!.x + 200, player!.y);
  expect(await playUntil(() => Math.abs(follower!.object.x - player!.x) < 32, 5 * SECOND)).toBe(true);
  scene.state.actorHp[scene.state.controlledActorId] = HERO_HP;
  let outcome: string | undefined;
  // The test queues no attack for the hero, so the victory depends on what the follower does.
  void debug.startBattle([shambler!.id], "on-map").then((result) => {
    outcome = result;
  });
  await playUntil(() => outcome !== undefined, 30 * SECOND);
  expect(outcome).toBe("victory");
});

it("the next party member takes over with their own health when an event removes the hero in battle", async () => {
  const { scene, debug, play, followerId } = await startWithFollowers(1);
  const { state, world } = scene;
  void debug.startBattle([shambler!.id], "on-map");
  await play(2);
  // An unusual value, which shows that the new fighter's health is their own and not the removed
  // hero's.
  state.actorHp[followerId] = 7;
  await debug.runCommands([{ type: "removeActor", actorId: state.controlledActorId }]);
  expect(world.combat!.combatants[0]).toMatchObject({ id: followerId, hp: 7 });
});

it("places the largest party on the ground of an arena, not in its sky", async () => {
  const { scene, debug, playUntil } = await startWithFollowers(7);
  const { world } = scene;
  void debug.startBattle([shambler!.id], "separate-arena");
  await playUntil(() => world.combat !== undefined, 5 * SECOND);
  const party = [world.player!, ...world.partyFollowers.map(({ object }) => object)];
  // Larger y values are further down, so the smallest one belongs to the highest member. If that
  // one stands on the ground, so do the others.
  expect(Math.min(...party.map(({ y }) => y))).toBeGreaterThanOrEqual(groundTop(scene.scale.gameSize.height));
});
