/*
 * Simulated players fight whole battles to check that the difficulty is fair: bosses, roaming
 * enemies, a slow beginner, and somebody who just holds a key. Each test opens an adventure with
 * begin and passes its battles to fight, which resets the party, plays until victory, defeat or a
 * time limit, and answers with the share of health kept. A result of 0 means that the battle
 * wasn't won. Several battles share one game, so fight also has to clean up after a defeat. Seeded
 * random numbers make the results repeatable.
 */
import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import { installGenrePack } from "@halvane/shared/content/packs/install-pack";
import { PACKS } from "@halvane/shared/content/packs/registry";
import { createSampleProjectBundle } from "@halvane/shared/content/sample-game/sample-game";
import { seededRandom } from "@halvane/shared/fixtures/seeded-random";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import { expect, it } from "vitest";
import type { BattleMode } from "../../core/game-world";
import { carefulFighter, carelessFighter, type Fighter, releaseKeys } from "../../fixtures/fighters";
import { type GameWithoutWindow, startWithoutWindow } from "../../fixtures/game-without-window";

const SECOND = 62;
/**
 * Also counted in steps. A battle that lasts longer counts as not won.
 */
const LONGEST_FIGHT = 100 * SECOND;
const CHANCES = 1000;

interface Fight {
  mapId: string;
  /** Of whoever stands there before the fight. */
  place: { x: number; y: number };
  enemyIds: readonly string[];
  mode: BattleMode;
}

/**
 * A project together with what its tests need: the boss, and the strength of the party that meets
 * him.
 */
interface Adventure {
  name: string;
  bundle: ProjectBundle;
  bossId: string;
  /** Of somebody who has fought a third of what he met on the way. */
  level: number;
  companions: readonly string[];
}

const starter = createProjectBundle(DEFAULT_PROJECT_OPTIONS);
const packs = PACKS.map((pack): Adventure => {
  const { bundle } = installGenrePack(starter, pack, { makeStartingPoint: true });
  // The starter project has enemies of its own, so the prefix makes sure that the boss comes from
  // the pack.
  const boss = bundle.database.enemies.find(({ id, boss }) => boss && id.startsWith(`enemy-${pack.id}-`))!;
  return { name: pack.name, bundle, bossId: boss.id, level: 2, companions: [] };
});
const sample: Adventure = {
  name: "the sample game",
  bundle: createSampleProjectBundle(),
  bossId: "enemy-grave-warden",
  level: 4,
  companions: ["actor-lyra", "actor-orin"],
};

/** The event that waits for the hero. */
function bossFight({ bundle, bossId }: Adventure): Fight {
  // Looks through the commands directly on the pages, not those nested in conditions, and takes
  // the first battle that includes the boss. The place is one cell below the event, so an event at
  // (5, 7) gives (5, 8).
  for (const { id, events } of bundle.maps) {
    for (const { pages, x, y } of events) {
      for (const command of pages.flatMap(({ commands }) => commands)) {
        if (command.type !== "startBattle" || !command.enemyIds.includes(bossId)) continue;
        return { mapId: id, place: { x, y: y + 1 }, enemyIds: command.enemyIds, mode: command.battleMode };
      }
    }
  }
  throw new Error(`Nobody fights against "${bossId}".`);
}

/** Answers how much health the hero has kept, from 0 to 1. */
async function fight(
  game: GameWithoutWindow,
  { mapId, place, enemyIds, mode }: Fight,
  level: number,
  play: Fighter,
) {
  // The steps depend on their order: health and levels are set before the battle takes them over,
  // and the hero is noted while there is a combat to read him from.
  const { scene, debug, playUntil } = game;
  const { world, state } = scene;
  // Whoever has nothing noted is well.
  state.actorHp = {};
  state.actorMp = {};
  // Whoever has won has learned from it.
  for (const actorId of state.partyActorIds) state.actorLevel[actorId] = level;
  debug.transfer(mapId, place.x, place.y);
  // The promise of startBattle is what reports a victory. After a defeat it's gameOver that ends
  // the wait below.
  let won = false;
  void debug.startBattle(enemyIds, mode).then(() => {
    won = true;
  });
  await playUntil(() => world.combat !== undefined, 5 * SECOND);
  // Kept in a variable because world.combat is gone when the result is worked out.
  const hero = world.combat!.combatants[0]!;
  // The fighter acts each time the condition is checked, but not while the battle is already
  // finishing.
  await playUntil(() => {
    if (world.combat && !world.finishingBattle) play(game);
    return won || world.gameOver;
  }, LONGEST_FIGHT);
  // A key still held would carry over into the next fight of the same game.
  releaseKeys(game);
  await playUntil(() => world.combat === undefined, 5 * SECOND);
  // A defeat leaves these set, and the next fight in this game could not start properly with them.
  Object.assign(world, { busy: false, gameOver: false });
  // A victory with 30 of 120 points left gives 0.25. Defeat and timeout both give 0, whatever
  // health is left.
  return won ? hero.hp / hero.stats.maxHp : 0;
}

/**
 * The game and the careful fighter draw from the same sequence. One more draw anywhere shifts
 * those that follow, so a change elsewhere can alter how a fight goes.
 */
async function begin({ bundle, companions }: Adventure) {
  const draw = seededRandom(7);
  const random = () => draw(CHANCES) / CHANCES;
  const game = await startWithoutWindow(bundle, () => false, random);
  game.debug.recruit(companions);
  return { game, random };
}

it.each([...packs, sample])(
  "The boss of $name beats the careless, and not the careful",
  async (adventure) => {
    const { game, random } = await begin(adventure);
    const boss = bossFight(adventure);
    const careless = await fight(game, boss, adventure.level, carelessFighter());
    const careful = [];
    for (let tries = 0; tries < 3; tries += 1)
      careful.push(await fight(game, boss, adventure.level, carefulFighter(random)));
    // The careful fighter may lose one of three tries, so a single unlucky course doesn't fail the
    // test. Both results are in one object, so a failure shows them together.
    expect({ careless, lost: careful.filter((kept) => kept === 0).length }).toEqual({
      careless: 0,
      lost: expect.toSatisfy((lost) => lost <= 1),
    });
  },
);

it.each(packs)("What roams in $name can be survived, but not for nothing", async (adventure) => {
  const { game } = await begin(adventure);
  const { mapId, place } = bossFight(adventure);
  const { encounters } = adventure.bundle.maps.find(({ id }) => id === mapId)!;
  const kept = [];
  // Each troop is fought with full health at level 1, so what is lost in one fight doesn't weaken
  // the hero in the next.
  for (const { troopId } of encounters) {
    const troop = adventure.bundle.database.troops.find(({ id }) => id === troopId)!;
    const enemyIds = troop.members.map(({ enemyId }) => enemyId);
    kept.push(await fight(game, { mapId, place, enemyIds, mode: "on-map" }, 1, carelessFighter()));
  }
  expect(Math.min(...kept)).toBeGreaterThan(0);
  // Adds up what each fight has cost. Shares of 0.9 and 0.85 give 0.1 + 0.15 = 0.25, which is
  // enough. It also fails for a map without encounters, where the minimum above would be Infinity
  // and pass.
  expect(kept.reduce((sum, share) => sum + 1 - share, 0)).toBeGreaterThan(1 / 5);
});

it.each([...packs, { ...sample, companions: [] }])(
  "A beginner in $name who reads for three seconds survives the first fight",
  async (adventure) => {
    const { game } = await begin(adventure);
    const { mapId, place } = bossFight(adventure);
    // The first encounter in the order of the maps, fought at the boss's place all the same.
    const [first] = adventure.bundle.maps.flatMap(({ encounters }) => encounters);
    const troop = adventure.bundle.database.troops.find(({ id }) => id === first!.troopId)!;
    const enemyIds = troop.members.map(({ enemyId }) => enemyId);
    const play = carelessFighter();
    const kept = await fight(game, { mapId, place, enemyIds, mode: "on-map" }, 1, (current) => {
      // Before three seconds of combat have passed, no key is pressed, while the enemies may
      // already attack.
      if (current.scene.world.combat!.timeMs > 3000) play(current);
    });
    expect(kept).toBeGreaterThan(0);
  },
);

/** Whoever waits on the maps of the sample game or roams there, fought where nobody else joins in. */
const sampleFights = sample.bundle.maps
  .flatMap(({ events, encounters }) => [
    ...events
      .flatMap(({ pages }) => pages.flatMap(({ commands }) => commands))
      .flatMap((command) => (command.type === "startBattle" ? [command] : [])),
    ...encounters.map(({ troopId }) => ({
      enemyIds: sample.bundle.database.troops
        .find(({ id }) => id === troopId)!
        .members.map(({ enemyId }) => enemyId),
      battleMode: "on-map" as const,
    })),
  ])
  .map(
    ({ enemyIds, battleMode }): Fight => ({
      mapId: "map-farmland",
      place: { x: 12, y: 14 },
      enemyIds,
      mode: battleMode,
    }),
  );

it.each(["attack", "guard"] as const)("Holding %s wins no fight of the sample game", async (key) => {
  // The strongest companions that a beginner can have: they must not win it for him.
  const { game } = await begin({ ...sample, companions: ["actor-rosa", "actor-mateo"] });
  const won = [];
  for (const one of sampleFights) {
    const kept = await fight(game, one, 1, ({ scene }) => {
      // The press is queued once, when the key goes down, and the key then stays down; pushing it
      // each time would test hammering instead of holding. Guarding needs no press in the queue.
      const held = scene.world.keys![key];
      if (key === "attack" && !held.isDown) scene.actionQueue.push("attack");
      held.isDown = true;
    });
    // Collects the enemies instead of failing at once, so the message names each battle that is
    // too easy.
    if (kept > 0) won.push(one.enemyIds);
  }
  expect(won).toEqual([]);
});
