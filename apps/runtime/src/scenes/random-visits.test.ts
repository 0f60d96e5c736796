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
 * Plays small random games, and each again with loads, a fight or an update of the game in its middle. Usually the same
 * ones, so that a failure means a change. To look for faults that show rarely:
 *
 *   HALVANE_RANDOM_GAMES=1000 npx vitest run random-visits     # other games each time
 *   HALVANE_RANDOM_SEED=4711 npx vitest run random-visits      # one that failed
 */
const GAMES = Number(process.env.HALVANE_RANDOM_GAMES ?? 0);
const SEED = Number(process.env.HALVANE_RANDOM_SEED ?? 0);
const GAMES_AT_ONCE = 25;
const STEPS = 12;
const SECOND = 62;
const LONGEST_SCENE = 6 * SECOND;
/** Of a page that begins with its map. What it says later may be said in a loop. */
const FIRST_WORDS = /\d$/;
/** In which whatever begins anew with a load has come to its end. */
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

/** What the player sees of the map and the screen, and hears. */
function seen({ scene }: GameWithoutWindow): Record<string, unknown> {
  const { world, layers, state, cameras, map } = scene;
  const { player, audio, playerDirection, followersVisible } = world;
  const at = ({ x, y }: { x: number; y: number }) => [x, y].map((pixels) => Math.round(pixels * 10) / 10);
  const figures = world.eventVisuals
    .filter(({ object }) => object.visible)
    .map(({ event, object, direction }) => {
      const sheet = "anims" in object && object.cameraFilter === 0 ? object.texture.key : "";
      // People move on the spot; a chest is open or closed.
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

/** The cells to which the player can walk. Whoever is on his way will be gone. */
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

  /** Comes to the map of another game, as one who has just begun it. */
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

  /** False: an event never ends. */
  async settle(): Promise<boolean> {
    const { play, playUntil, scene } = this.game;
    await play(3);
    return playUntil(() => !scene.world.busy, LONGEST_SCENE);
  }

  async take(step: Step): Promise<boolean> {
    const { scene, play } = this.game;
    // The engine's steps are a little longer than frames: the same ones have to fall into this step of the player.
    Object.assign(scene.physics.world, { _elapsed: 0 });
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
      // A scene that is saved in its middle is played again, and some never end.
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
  "a load between two fights": async (player) => {
    await player.fight("separate-arena");
    await player.load(1);
    await player.fight("on-map");
  },
  "a fight on the map": (player) => player.fight("on-map"),
  "a fight in an arena": (player) => player.fight("separate-arena"),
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
    /** The events that have begun with the map: they say so. */
    begun: new Set(game.texts),
    begunTwice: game.texts.filter(
      (text, index) => FIRST_WORDS.test(text) && game.texts.indexOf(text) < index,
    ),
  };
}

const middleOf = (seed: number) => 2 + new Chance(seed).below(STEPS - 4);

/** Answers what there was to see after each step, until an event never ended. */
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

/** Answers what was different, and the save from the middle of the game. */
async function playAgain(player: Player, seed: number) {
  const differences: string[] = [];
  let save: SaveData | undefined;
  const usual = await playThrough(player, seed, async ({ game }) => {
    save = currentSave(game.scene, 0);
    await game.play(PAUSE);
  });
  const before = usual[middleOf(seed)];
  const after = usual[middleOf(seed) + 1];
  // A load brings him out of a wall.
  if (!before || !after || before.isInWall || after.isInWall) return { differences, save: undefined, before };
  // Time goes on in a fight on the map, and stands still in an arena.
  const interruptions = after.isStill && !before.isLed ? { ...LOADS, ...FIGHTS } : LOADS;
  for (const [what, interrupt] of Object.entries(interruptions)) {
    const looks = await playThrough(player, seed, interrupt);
    for (const text of looks.at(-1)?.begunTwice ?? [])
      differences.push(`seed ${seed}, ${what}: ${text} begins anew`);
    for (const [index, { sight, reach, begun, bodies }] of looks.entries()) {
      const expected = usual[index];
      // What a map begins with may do so for the first time.
      if (!expected || [...begun].some((text) => !expected.begun.has(text))) break;
      const changed = Object.keys({ ...sight, ...expected.sight }).filter(
        (key) => JSON.stringify(sight[key]) !== JSON.stringify(expected.sight[key]),
      );
      const isFree = reach.size >= expected.reach.size;
      if (changed.length === 0 && isFree) continue;
      // Until the map stands anew, a door that has become a chest is as deep as a door, and whoever walks about and has
      // let him by still does.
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

/** As versions wrote it that kept no more of a visit than where events stood. */
function asEarlyVersion({ save, ...game }: SavedGame): SavedGame {
  const events = Object.entries(save.movedEvents).map(([id, { x, y, direction, opacity }]) => [
    id,
    { x, y, direction, opacity },
  ]);
  return { ...game, save: { ...save, movedEvents: Object.fromEntries(events), visit: undefined } };
}

/** Whether the player, who could get to where the game had begun, still can. */
async function canGoOn(player: Player, { save, begun }: SavedGame): Promise<boolean> {
  const { game } = player;
  game.texts.length = 0;
  // Whatever begins for the first time may shut him in, or never end.
  if (!(await player.goOn(save)) || game.texts.some((text) => !begun.has(text))) return true;
  const map = game.scene.map!;
  // Everybody may come to where an event leads on the same map, and is as shut in there.
  if (someCommand(commandsOf(map.events.flatMap(({ pages }) => pages)), isTransfer)) return true;
  const { x, y } = map.moved ?? { x: 0, y: 0 };
  const entrance = mapIndex(map, x, y);
  // An event may stand there, or have walled it up: nobody comes to that cell, wherever else he can walk.
  const isTaken = game.scene.world.eventVisuals.some(({ object }) => cellUnder(map, object) === entrance);
  return isTaken || map.collision[entrance] === true || cellsInReach(game).has(entrance);
}

// Whoever asks for a thousand games waits for them.
const timeout = GAMES > 0 ? { timeout: 0 } : {};

it(
  "a load and a won fight change nothing that a player sees, and after an update he can go on",
  timeout,
  async () => {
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
        for (const what of shutIn) if (what) differences.push(`seed ${one.seed}, ${what}: he is shut in`);
      }
    }
    expect(differences).toEqual([]);
  },
);
