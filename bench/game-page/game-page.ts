import { createHalvGame, type GameController } from "@halvane/runtime/create-game";
import type { GameScene } from "@halvane/runtime/scenes/game-scene";
import { createLargeProject } from "@halvane/shared/fixtures/large-project";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { EventCondition } from "@halvane/shared/model/conditions";
import type { GameMap } from "@halvane/shared/model/maps";
import { keepShooting, startBattle } from "./battle";

const FRAME_MS = 1000 / 60;
const RESOLUTION = { width: 1280, height: 720 };

/** Returns the top left corner of a map, so that maps of different sizes have the same kinds of tiles and walls. */
function cutOut(map: GameMap, width: number, height: number): GameMap {
  const corner = <Value>(cells: readonly Value[]) =>
    Array.from({ length: width * height }, (_, cell) => {
      const row = Math.floor(cell / width);
      return cells[row * map.width + (cell % width)]!;
    });
  return {
    ...map,
    width,
    height,
    collision: corner(map.collision),
    regions: corner(map.regions),
    layers: map.layers.map((layer) => ({ ...layer, data: corner(layer.data) })),
  };
}

/**
 * Two of each event's three pages have these conditions. Only the last condition is false, so that all of them are
 * checked in every frame.
 */
const CONDITIONS: EventCondition[] = [
  { type: "switch", switchId: "switch-asked", value: false },
  { type: "variable", variableId: "variable-visits", operator: "<", value: 5 },
  { type: "self-switch", key: "A", value: true },
];

function withWanderers(map: GameMap, count: number): GameMap {
  const [example] = createSmallProject().maps.flatMap(({ events }) => events);
  const events = Array.from({ length: count }, (_, index) => ({
    ...example!,
    id: `event-wanderer-${index}`,
    x: 2 + (index % 10) * 4,
    y: 2 + Math.floor(index / 10) * 4,
    movement: "random" as const,
    spriteAssetId: "engine-default-enemy",
    light: { color: "#ffd9a0", radius: 4, intensity: 1, flicker: 0.5 },
    pages: [[], CONDITIONS, CONDITIONS].map((conditions, page) => ({
      ...example!.pages[0]!,
      id: `page-${page}`,
      conditions,
    })),
  }));
  return { ...map, events };
}

const SPARKS = {
  color: "#ffb347",
  speed: 165,
  spread: Math.PI,
  direction: 0,
  lifetimeMs: 380,
  gravity: 460,
  size: 4.5,
  endScale: 0.1,
};

/**
 * Disables drawing: the benchmarks run without a graphics card, and software rendering takes many times as long as the
 * game's code.
 */
for (const drawing of ["drawElements", "drawArrays", "clear"] as const) {
  WebGLRenderingContext.prototype[drawing] = () => {};
}

let game: GameController;

const gamePage = {
  async start(size: number, wanderers: number): Promise<void> {
    const project = createLargeProject();
    const large = project.maps.at(-1)!;
    const map = withWanderers(size < large.width ? cutOut(large, size, size) : large, wanderers);
    const { settings } = project.manifest;
    settings.startingMapId = map.id;
    settings.startingPosition = { x: 20, y: 12 };
    settings.display.resolution = RESOLUTION;
    const bundle = { ...project, maps: [map], assets: [] };
    await new Promise<void>((resolve, reject) => {
      game = createHalvGame(document.body, bundle, { onFailure: reject });
      const wait = setInterval(() => {
        if (document.body.dataset.runtimeStatus !== "running") return;
        clearInterval(wait);
        resolve();
      }, 10);
    });
    game.game.loop.sleep();
  },

  /** The number of events that have moved from their original positions. */
  strayed(): number {
    const { world, map } = game.game.scene.getScene<GameScene>("GameScene");
    const { tileWidth, tileHeight } = map!;
    return world.eventVisuals.filter(({ event, object }) => {
      const x = (event.x + 0.5) * tileWidth;
      const y = (event.y + 1) * tileHeight;
      return Math.hypot(object.x - x, object.y - y) > 1;
    }).length;
  },

  /** Updates only the events, for this number of frames. */
  runEvents(frames: number): void {
    const { eventSystem } = game.game.scene.getScene<GameScene>("GameScene");
    for (let frame = 0; frame < frames; frame += 1) {
      eventSystem.timer.tick(FRAME_MS);
      eventSystem.refreshPages();
      eventSystem.routes.update(FRAME_MS);
      eventSystem.wandering.update(FRAME_MS);
      eventSystem.triggers.checkTouchEvents();
    }
  },

  /** Starts the most demanding scene: a storm at night among torches, with the maximum number of sparks. */
  beginStorm(): void {
    const scene = game.game.scene.getScene<GameScene>("GameScene");
    scene.layers.screenEffects.setWeather("storm", 1, 0);
    scene.layers.lighting.setMap({ ...scene.map!.lighting, darkness: 0.8, playerLightRadius: 5 });
    scene.events.on("preupdate", () => {
      const { particles } = scene.layers;
      particles.emit({ ...SPARKS, ...scene.cameras.main.midPoint, count: 600 - particles.count });
    });
  },

  async startBattle(foes: number, followers: number): Promise<void> {
    game = await startBattle(foes, followers);
  },

  playBattle(frames: number, shots: number): void {
    const scene = game.game.scene.getScene<GameScene>("GameScene");
    for (let frame = 0; frame < frames; frame += 1) {
      if (shots > 0) keepShooting(scene, shots);
      now += FRAME_MS;
      game.game.step(now, FRAME_MS);
    }
  },

  /** Runs whole frames while the hero walks to the right. */
  play(frames: number): void {
    window.dispatchEvent(new KeyboardEvent("keydown", { code: "KeyD" }));
    for (let frame = 0; frame < frames; frame += 1) {
      now += FRAME_MS;
      game.game.step(now, FRAME_MS);
    }
  },
};

let now = performance.now();

export type GamePage = typeof gamePage;

Object.assign(window, { gamePage });
