import { someCommand } from "@halvane/shared/events/visit-commands";
import { mapIndex } from "@halvane/shared/maps/cells";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { SaveData } from "@halvane/shared/rules/save-data";
import { expect, it } from "vitest";
import { cellUnder } from "../core/cell-under";
import { entryBody } from "../core/game-world";
import { type GameWithoutWindow, startWithoutWindow } from "../fixtures/game-without-window";
import { Chance, randomGame, randomSteps, type Step, updatedGame } from "../fixtures/random-visits";
import { savedGamesOf } from "../saves/saved-games";
import { commandsOf, showsObject } from "../systems/events/showing/event-appearance";
import { walksAbout } from "../systems/events/ways/event-cells";
import { isWall } from "../systems/movement/walls";
import { currentSave } from "./current-save";
import { loadSave, quickSave } from "./save-slots";

/**
 * Fuzz test: plays small random games, then repeats each with a load, a battle or an update halfway through. By
 * default the seeds are fixed, so that a new failure comes from a change in the code. To search for rare faults:
 *
 *   HALVANE_RANDOM_GAMES=1000 npx vitest run random-visits     # random seeds
 *   HALVANE_RANDOM_SEED=4711 npx vitest run random-visits      # one failed game
 */
const GAMES = Number(process.env.HALVANE_RANDOM_GAMES ?? 0);
const SEED = Number(process.env.HALVANE_RANDOM_SEED ?? 0);
const GAMES_AT_ONCE = 25;
const STEPS = 12;
const SECOND = 62;
const LONGEST_SCENE = 6 * SECOND;
/** Matches the first message of an arrival page. Later ones can repeat in a loop. */
const FIRST_WORDS = /\d$/;
/** Long enough for everything that restarts after a load. */
const PAUSE = 2 * SECOND;
const FOE = "enemy-crawler";
const isTransfer = ({ type }: EventCommand) => type === "transferPlayer";

function seedsInTurn(): number[][] {
  if (SEED > 0) return [[SEED]];
  const first = GAMES > 0 ? 1 + Math.floor(Math.random() * 1_000_000) : 1;
  const seeds = Array.from({ length: GAMES || GAMES_AT_ONCE }, (_, index) => first + index);
  return seeds.flatMap((_, index) =>
    index % GAMES_AT_ONCE === 0 ? [seeds.slice(index, index + GAMES_AT_ONCE)] : [],
  );
}

/** The visible and audible state of the map and the screen. */
function seen({ scene }: GameWithoutWindow): Record<string, unknown> {
  const { world, layers, state, cameras, map } = scene;
  const { player, audio, playerDirection, followersVisible } = world;
  const at = ({ x, y }: { x: number; y: number }) => [x, y].map((pixels) => Math.round(pixels * 10) / 10);
  const figures = world.eventVisuals
    .filter(({ object }) => object.visible)
    .map(({ event, object, direction }) => {
      const sheet = "anims" in object && object.cameraFilter === 0 ? object.texture.key : "";
      // Only objects have a meaningful frame, such as an open chest. Characters move on the spot.
      const frame = "anims" in object && showsObject(sheet) && object.frame.name;
      return [event.id, [at(object), object.alpha, direction, sheet, frame, entryBody(object)?.enable]];
    });
  return {
    ...Object.fromEntries(figures),
    player: [at(player!), player!.alpha, playerDirection],
    followersVisible,
    pictures: layers.pictures.kept,
    parallax: layers.parallax.offsets().map(({ assetId }) => assetId),
    sky: [state.screenTint.opacity, state.weather],
    zoom: cameras.main.zoom,
    hasTimer: state.timerSeconds !== undefined,
    walls: map!.collision.flatMap((isWall, cell) => (isWall ? [cell] : [])),
    sounds: [audio?.playing("map")?.assetId, audio?.playing("ambience")?.assetId],
  };
}

/** The cells that the player can reach. Wandering characters don't count as obstacles. */
function cellsInReach({ scene }: GameWithoutWindow): Set<number> {
  const { world } = scene;
  const map = scene.map!;
  const firm = world.eventVisuals.filter(
    (visual) => entryBody(visual.object)?.enable && !walksAbout(world, visual),
  );
  const taken = new Set(firm.map(({ object }) => cellUnder(map, object)));
  const reached = new Set([cellUnder(map, world.player!)]);
  for (const cell of reached) {
    const [x, y] = [cell % map.width, Math.floor(cell / map.width)];
    const next = [mapIndex(map, x - 1, y), mapIndex(map, x + 1, y), cell - map.width, cell + map.width];
    for (const open of next) if (map.collision[open] === false && !taken.has(open)) reached.add(open);
  }
  return reached;
}

class Player {
  readonly game: GameWithoutWindow;
  readonly #beginning: SaveData;

  constructor(game: GameWithoutWindow) {
    this.game = game;
    const save = currentSave(game.scene, 0);
    const visit = save.visit && { ...save.visit, begun: [], hasBegun: false, hasWayOut: false };
    this.#beginning = { ...save, movedEvents: {}, erasedEventIds: [], visit };
  }

  /** Starts a new game on the map of this seed. */
  async begin(seed: number): Promise<boolean> {
    this.game.texts.length = 0;
    const currentMapId = `map-${seed}`;
    return this.goOn({ ...this.#beginning, currentMapId, playerPosition: { x: 0, y: 0 } });
  }

  async goOn(save: SaveData): Promise<boolean> {
    const { scene } = this.game;
    savedGamesOf(scene.bundle).save(save);
    expect(loadSave(scene, 0)).toBe(true);
    return this.settle();
  }

  /** Waits until no event is running. Returns false if one never ends. */
  async settle(): Promise<boolean> {
    const { play, playUntil, scene } = this.game;
    await play(3);
    return playUntil(() => !scene.world.busy, LONGEST_SCENE);
  }

  async take(step: Step): Promise<boolean> {
    const { scene, play } = this.game;
    if (step.press === "interact") {
      scene.actionQueue.push("interact");
    } else {
      const key = scene.world.keys![step.press];
      key.isDown = true;
      await play(step.frames);
      key.isDown = false;
    }
    return this.settle();
  }

  async load(times: number): Promise<void> {
    const { scene, play } = this.game;
    for (let time = 0; time < times; time += 1) {
      // A cutscene saved halfway through plays again after the load, and some cutscenes never end.
      if (scene.world.busy && !(await this.settle())) return;
      quickSave(scene);
      expect(loadSave(scene, 0)).toBe(true);
      await play(PAUSE / times);
    }
  }

  async fight(mode: "on-map" | "separate-arena"): Promise<void> {
    const { scene, debug, playUntil, play } = this.game;
    void debug.startBattle([FOE], mode);
    expect(await playUntil(() => scene.world.enemyVisuals.length > 0, SECOND)).toBe(true);
    debug.defeatEnemies();
    expect(await playUntil(() => scene.world.battleMode === undefined, 4 * SECOND)).toBe(true);
    await playUntil(() => scene.world.moveRoutes.size === 0, PAUSE);
    await play(SECOND);
  }
}

type Interruption = (player: Player) => Promise<void>;

const LOADS: Record<string, Interruption> = {
  "a load": (player) => player.load(1),
  "four loads": (player) => player.load(4),
};
const FIGHTS: Record<string, Interruption> = {
  "a load between two battles": async (player) => {
    await player.fight("separate-arena");
    await player.load(1);
    await player.fight("on-map");
  },
  "a battle on the map": (player) => player.fight("on-map"),
  "a battle in an arena": (player) => player.fight("separate-arena"),
};

function lookAround(game: GameWithoutWindow) {
  const { world, map } = game.scene;
  return {
    sight: seen(game),
    reach: cellsInReach(game),
    isStill: world.moveRoutes.size === 0,
    isLed: world.moveRoutes.has("player"),
    isInWall: isWall(map!, world.player!.x, world.player!.y),
    bodies: world.eventVisuals
      .map(({ object }) => [entryBody(object)?.height, entryBody(object)?.checkCollision.none])
      .join(),
    /** The names of the arrival pages that have started. A page's first message is its name. */
    begun: new Set(game.texts),
    begunTwice: game.texts.filter(
      (text, index) => FIRST_WORDS.test(text) && game.texts.indexOf(text) < index,
    ),
  };
}

const middleOf = (seed: number) => 2 + new Chance(seed).below(STEPS - 4);

/** Plays a game and returns its visible state before each step. Stops if an event never ends. */
async function playThrough(player: Player, seed: number, interrupt: Interruption) {
  const looks: ReturnType<typeof lookAround>[] = [];
  if (!(await player.begin(seed))) return looks;
  for (const [index, step] of randomSteps(seed, STEPS).entries()) {
    looks.push(lookAround(player.game));
    if (index === middleOf(seed)) {
      await interrupt(player);
      looks.push(lookAround(player.game));
    }
    if (!(await player.take(step))) break;
  }
  return looks;
}

/** Plays a game with each interruption. Returns the differences and a save made halfway through. */
async function playAgain(player: Player, seed: number) {
  const differences: string[] = [];
  let save: SaveData | undefined;
  const usual = await playThrough(player, seed, async ({ game }) => {
    save = currentSave(game.scene, 0);
    await game.play(PAUSE);
  });
  const before = usual[middleOf(seed)];
  const after = usual[middleOf(seed) + 1];
  // A load moves the player out of a wall, so the games would differ.
  if (!before || !after || before.isInWall || after.isInWall) return { differences, save: undefined, before };
  // During a battle on the map, move routes continue; during an arena battle they don't.
  const interruptions = after.isStill && !before.isLed ? { ...LOADS, ...FIGHTS } : LOADS;
  for (const [what, interrupt] of Object.entries(interruptions)) {
    const looks = await playThrough(player, seed, interrupt);
    for (const text of looks.at(-1)?.begunTwice ?? [])
      differences.push(`seed ${seed}, ${what}: ${text} starts again`);
    for (const [index, { sight, reach, begun, bodies }] of looks.entries()) {
      const expected = usual[index];
      // If an arrival page starts here for the first time, the games can't be compared any further.
      if (!expected || [...begun].some((text) => !expected.begun.has(text))) break;
      const changed = Object.keys({ ...sight, ...expected.sight }).filter(
        (key) => JSON.stringify(sight[key]) !== JSON.stringify(expected.sight[key]),
      );
      const isFree = reach.size >= expected.reach.size;
      if (changed.length === 0 && isFree) continue;
      // A load or battle rebuilds the map, which resets some bodies: that of a door that has become a chest, or of a
      // wandering character who lets the player pass. The player may then walk to another place.
      const hasWalked = index > middleOf(seed) + 1;
      if (changed.join() === "player" && isFree && hasWalked && bodies !== expected.bodies) break;
      const values = changed.map(
        (key) => `${key} ${JSON.stringify(sight[key])} instead of ${JSON.stringify(expected.sight[key])}`,
      );
      differences.push(`seed ${seed}, ${what}, look ${index}: ${values.join("; ") || "cells in reach"}`);
      break;
    }
  }
  return { differences, save, before };
}

interface SavedGame {
  seed: number;
  save: SaveData;
  begun: ReadonlySet<string>;
}

/** The save as early versions wrote it, without the state of the visit and with fewer details of events. */
function asEarlyVersion({ save, ...game }: SavedGame): SavedGame {
  const events = Object.entries(save.movedEvents).map(([id, { x, y, direction, opacity }]) => [
    id,
    { x, y, direction, opacity },
  ]);
  return { ...game, save: { ...save, movedEvents: Object.fromEntries(events), visit: undefined } };
}

/** Whether the player can still reach the cell where the game started. */
async function canGoOn(player: Player, { save, begun }: SavedGame): Promise<boolean> {
  const { game } = player;
  game.texts.length = 0;
  // An arrival page that starts for the first time may trap the player, or never end.
  if (!(await player.goOn(save)) || game.texts.some((text) => !begun.has(text))) return true;
  const map = game.scene.map!;
  // A transfer within the map can lead to a closed area in any game.
  if (someCommand(commandsOf(map.events.flatMap(({ pages }) => pages)), isTransfer)) return true;
  const { x, y } = map.moved ?? { x: 0, y: 0 };
  const entrance = mapIndex(map, x, y);
  // The cell itself may be blocked by an event or a wall.
  const isTaken = game.scene.world.eventVisuals.some(({ object }) => cellUnder(map, object) === entrance);
  return isTaken || map.collision[entrance] === true || cellsInReach(game).has(entrance);
}

// Many random games take a long time.
const timeout = GAMES > 0 ? { timeout: 0 } : {};

it("loads and battles change nothing visible, and an update never traps the player", timeout, async () => {
  const differences: string[] = [];
  for (const seeds of seedsInTurn()) {
    const game = randomGame(seeds);
    const player = new Player(await startWithoutWindow(game));
    const saved: SavedGame[] = [];
    for (const seed of seeds) {
      const { save, before, differences: found } = await playAgain(player, seed);
      differences.push(...found);
      if (save && before?.reach.has(0)) saved.push({ seed, save, begun: before.begun });
    }
    const later = new Player(await startWithoutWindow(updatedGame(game, seeds)));
    for (const one of saved) {
      const early = asEarlyVersion(one);
      const shutIn = [
        !(await canGoOn(later, one)) && "an update",
        !(await canGoOn(player, early)) && "a load of an early save",
        !(await canGoOn(later, early)) && "an update after an early save",
      ];
      for (const what of shutIn)
        if (what) differences.push(`seed ${one.seed}, ${what}: the player is trapped`);
    }
  }
  expect(differences).toEqual([]);
});
