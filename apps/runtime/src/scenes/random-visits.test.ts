import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { SaveData } from "@halvane/shared/rules/save-data";
import { expect, it } from "vitest";
import { cellOf } from "../core/cell-under";
import { entryBody } from "../core/game-world";
import { type GameWithoutWindow, startWithoutWindow } from "../fixtures/game-without-window";
import { Chance, randomGame, randomSteps, type Step } from "../fixtures/random-visits";
import { savedGamesOf } from "../saves/saved-games";
import { isWall } from "../systems/movement/walls";
import { currentSave } from "./current-save";
import { loadSave, quickSave } from "./save-slots";

/**
 * Plays small random games, and each again with a load, several loads or a fight in its middle. Usually the same ones,
 * so that a failure means a change. To look for faults that show rarely:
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
/** In which whatever begins anew with a load has come to its end. */
const PAUSE = 2 * SECOND;
const FOE = "enemy-crawler";

function seedsInTurn(): number[][] {
  if (SEED > 0) return [[SEED]];
  const first = GAMES > 0 ? 1 + Math.floor(Math.random() * 1_000_000) : 1;
  const seeds = Array.from({ length: GAMES || GAMES_AT_ONCE }, (_, index) => first + index);
  return seeds.flatMap((_, index) =>
    index % GAMES_AT_ONCE === 0 ? [seeds.slice(index, index + GAMES_AT_ONCE)] : [],
  );
}

/** What the player sees of the map and the screen. */
function seen({ scene }: GameWithoutWindow) {
  const { world, layers, state, cameras, map } = scene;
  const rounded = (place: number) => Math.round(place * 10) / 10;
  const figures = world.eventVisuals.map(({ event, object, direction }) => [
    event.id,
    object.visible
      ? {
          x: rounded(object.x),
          y: rounded(object.y),
          alpha: object.alpha,
          direction,
          sheet: "anims" in object && object.texture.key,
          solid: entryBody(object)?.enable,
        }
      : "hidden",
  ]);
  const { player } = world;
  return {
    ...Object.fromEntries(figures),
    player: {
      x: rounded(player!.x),
      y: rounded(player!.y),
      alpha: player!.alpha,
      direction: world.playerDirection,
    },
    followersVisible: world.followersVisible,
    pictures: layers.pictures.kept,
    parallax: layers.parallax.offsets().map(({ assetId }) => assetId),
    tint: state.screenTint.opacity,
    weather: state.weather,
    zoom: cameras.main.zoom,
    walls: map!.collision.flatMap((isWall, cell) => (isWall ? [cell] : [])).join(),
    music: world.audio?.playing("map")?.assetId,
    ambience: world.audio?.playing("ambience")?.assetId,
  };
}

/** How many cells the player can walk to. */
function cellsInReach({ scene }: GameWithoutWindow): number {
  const { world } = scene;
  const map = scene.map!;
  const cellUnder = (place: { x: number; y: number }) => {
    const { x, y } = cellOf(map, place);
    return y * map.width + x;
  };
  const taken = new Set(
    world.eventVisuals
      .filter(({ event, object }) => entryBody(object)?.enable && !world.moveRoutes.has(event.id))
      .map(({ object }) => cellUnder({ x: object.x, y: object.y })),
  );
  const reached = new Set([cellUnder(world.player!)]);
  for (const cell of reached) {
    const x = cell % map.width;
    const next = [x > 0 && cell - 1, x < map.width - 1 && cell + 1, cell - map.width, cell + map.width];
    for (const neighbour of next) {
      if (neighbour === false || map.collision[neighbour] !== false || taken.has(neighbour)) continue;
      reached.add(neighbour);
    }
  }
  return reached.size;
}

class Player {
  readonly game: GameWithoutWindow;
  readonly #beginning: SaveData;

  constructor(game: GameWithoutWindow) {
    this.game = game;
    this.#beginning = { ...currentSave(game.scene, 0), visit: undefined };
  }

  /** Comes to the map of another game, as one who has just begun it. */
  async begin(seed: number): Promise<boolean> {
    const { scene, texts } = this.game;
    savedGamesOf(scene.bundle).save({
      ...this.#beginning,
      currentMapId: `map-${seed}`,
      playerPosition: { x: 0, y: 0 },
    });
    texts.length = 0;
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

const INTERRUPTIONS: Record<string, (player: Player) => Promise<void>> = {
  "a load": (player) => player.load(1),
  "several loads": (player) => player.load(4),
  "a fight on the map": (player) => player.fight("on-map"),
  "a fight in an arena": (player) => player.fight("separate-arena"),
};

/** Answers what was seen after each step, until an event never ended. */
async function playThrough(player: Player, seed: number, interrupt: (player: Player) => Promise<void>) {
  const { game } = player;
  const looks: {
    look: ReturnType<typeof seen>;
    reach: number;
    isStill: boolean;
    isLed: boolean;
    isInWall: boolean;
    begun: Set<string>;
  }[] = [];
  const lookAround = () =>
    looks.push({
      look: seen(game),
      reach: cellsInReach(game),
      isStill: game.scene.world.moveRoutes.size === 0,
      isLed: game.scene.world.moveRoutes.has("player"),
      isInWall: isWall(game.scene.map!, game.scene.world.player!.x, game.scene.world.player!.y),
      begun: new Set(game.texts),
    });
  if (!(await player.begin(seed))) return looks;
  lookAround();
  const steps = randomSteps(seed, STEPS);
  const middle = 2 + new Chance(seed).below(STEPS - 4);
  for (const [index, step] of steps.entries()) {
    if (index === middle) {
      await interrupt(player);
      lookAround();
    }
    if (!(await player.take(step))) return looks;
    lookAround();
  }
  return looks;
}

async function compare(player: Player, seed: number): Promise<void> {
  const expected = await playThrough(player, seed, ({ game }) => game.play(PAUSE));
  const middle = 3 + new Chance(seed).below(STEPS - 4);
  if (!expected[middle]) return;
  for (const [what, interrupt] of Object.entries(INTERRUPTIONS)) {
    const isFight = what.startsWith("a fight");
    // Time goes on in a fight on the map, and stands still in an arena.
    if (isFight && (!expected[middle].isStill || expected[middle - 1]!.isLed)) continue;
    // A load brings him out of it.
    if (expected[middle - 1]!.isInWall) continue;
    const looks = await playThrough(player, seed, interrupt);
    for (const [index, { look, reach, begun }] of looks.entries()) {
      const usual = expected[index];
      if (!usual) break;
      // What a map begins with may do so for the first time.
      if ([...begun].some((text) => !usual.begun.has(text))) break;
      const where = `seed ${seed}, ${what}, look ${index} (middle ${middle})`;
      expect(look, where).toEqual(usual.look);
      expect(reach, where).toBeGreaterThanOrEqual(usual.reach);
    }
  }
}

function difference(one: any, other: any) {
  if (typeof one !== "object" || !one) return [one, other];
  return Object.fromEntries(
    Object.keys({ ...one, ...other })
      .filter((key) => JSON.stringify(one[key]) !== JSON.stringify(other[key]))
      .map((key) => [key, [one[key], other[key]]]),
  );
}

it("a load and a won fight change nothing that a player sees", async () => {
  for (const seeds of seedsInTurn()) {
    const bundle: ProjectBundle = randomGame(seeds);
    const player = new Player(await startWithoutWindow(bundle));
    for (const seed of seeds)
      await compare(player, seed).catch((e) => {
        if (!process.env.ALL) throw e;

        console.log(
          "FAIL",
          e.message.split(": expected")[0],
          JSON.stringify(difference(e.expected, e.actual)),
        );
      });
  }
});
