import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { GameMap } from "@halvane/shared/model/maps";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import { expect, it, vi } from "vitest";
import { startWithoutWindow } from "../fixtures/game-without-window";
import { DEPTH } from "../visual/figures/depths";
import type { GameScene } from "./game-scene";
import { loadSave, saveGame } from "./save-slots";

const SECOND = 62;
const FOE = "enemy-crawler";
const ELSEWHERE = "map-elsewhere";

const starter = createProjectBundle(DEFAULT_PROJECT_OPTIONS);
starter.manifest.settings.display.mapTransition.style = "fade";
starter.manifest.settings.display.battleTransition.style = "fade";

const LEAVES: EventCommand = { type: "transferPlayer", mapId: ELSEWHERE, x: 4, y: 10 };
const fights = (battleMode: "on-map" | "separate-arena"): EventCommand => ({
  type: "startBattle",
  enemyIds: [FOE],
  battleMode,
});
const LOOKS_AWAY: EventCommand = {
  type: "scrollMap",
  direction: "east",
  distance: 20,
  speed: 4,
  waitForCompletion: false,
};

function startFields(look: Partial<GameMap> = {}) {
  const [map] = starter.maps;
  const field = { ...map!, events: [], collision: map!.collision.map(() => false), ...look };
  return startWithoutWindow({ ...starter, maps: [field, { ...field, id: ELSEWHERE }] });
}

/** The opacity of the transition's cover. At 1, nothing behind it is visible. */
function coverAlphaOf({ children }: GameScene): number {
  const covers = children.list.filter((object) => "depth" in object && object.depth === DEPTH.transition);
  return Math.max(...covers.map((cover) => (cover as Phaser.GameObjects.Rectangle).alpha));
}

it.each<[what: string, next: EventCommand]>([
  ["another map", LEAVES],
  ["the next battle", fights("separate-arena")],
])("closes the screen before the place changes, from an arena to %s", async (_what, next) => {
  const { scene, debug, play, playUntil } = await startFields();
  const { state, world } = scene;
  let ended = false;
  void debug.runCommands([fights("separate-arena"), next]).then(() => {
    ended = true;
  });
  const place = () => (world.combat ? `fight ${world.enemyVisuals[0]?.combatant.id}` : state.currentMapId);
  const coverAlpha = () => coverAlphaOf(scene);
  let before = place();
  const seen: number[] = [];
  const fought = await playUntil(() => {
    if (place() !== before) seen.push(coverAlpha());
    before = place();
    // Wins every battle at once.
    if (world.combat && !world.finishingBattle) debug.defeatEnemies();
    return ended;
  }, 20 * SECOND);
  expect(fought).toBe(true);
  expect(seen.length).toBeGreaterThanOrEqual(3);
  expect(Math.min(...seen)).toBeGreaterThan(0.95);
  await play(SECOND);
  expect(coverAlpha()).toBe(0);
});

it.each<[what: string, leads: EventCommand]>([
  ["another map", LEAVES],
  ["an arena", fights("separate-arena")],
])("shows a loaded game at once, even in the middle of a transition to %s", async (_what, leads) => {
  const { scene, debug, play, playUntil } = await startFields();
  saveGame(scene, 0);
  const stages = [
    (alpha: number) => alpha > 0.3,
    (alpha: number) => alpha === 1,
    (alpha: number) => alpha > 0 && alpha < 0.7,
  ];
  for (const last of stages.keys()) {
    void debug.runCommands([leads]);
    for (const isReached of stages.slice(0, last + 1))
      expect(await playUntil(() => isReached(coverAlphaOf(scene)), 2 * SECOND), `${last}`).toBe(true);
    expect(loadSave(scene, 0)).toBe(true);
    for (let frame = 0; frame < SECOND; frame += 1) {
      expect(coverAlphaOf(scene)).toBe(0);
      await play(1);
    }
  }
});

it.each<[what: string, next: EventCommand]>([
  ["starts a battle", fights("on-map")],
  ["arrives on the next map", LEAVES],
])("the camera shows the hero who %s, even if the event has moved the camera away", async (_what, next) => {
  const { scene, debug, play } = await startFields();
  void debug.runCommands([LOOKS_AWAY, next]);
  const camera = scene.cameras.main as Phaser.Cameras.Scene2D.Camera & { preRender(): void };
  for (let frame = 0; frame < 3 * SECOND; frame += 1) {
    await play(1);
    // The camera moves only when it renders.
    camera.preRender();
  }
  const { worldView } = camera;
  const { x, y } = scene.world.player!;
  expect(worldView.contains(x, y)).toBe(true);
  expect(Math.abs(worldView.centerX - x)).toBeLessThan(worldView.width / 3);
});

const TITLE = "asset-sprite-guard";
const SHOWS_TITLE: EventCommand = {
  type: "showPicture",
  pictureId: "title",
  assetId: TITLE,
  x: 0.5,
  y: 0.5,
  anchorX: 0.5,
  anchorY: 0.5,
  scale: 8,
  opacity: 1,
};

function pictureOf({ children }: GameScene): Phaser.GameObjects.Image {
  const picture = children.list.find((object) => "depth" in object && object.depth === DEPTH.pictures);
  return picture as Phaser.GameObjects.Image;
}

it.each([
  [0.25, 1],
  [1, 0.25],
  [0.25, 0.5],
])("a picture changes its size evenly from %f to %f", async (from, to) => {
  const { scene, debug, play } = await startFields();
  await debug.runCommands([{ ...SHOWS_TITLE, scale: from }]);
  const width = pictureOf(scene).displayWidth / from;
  const sizes: number[] = [];
  const grows = { type: "movePicture", pictureId: "title", x: 0.5, y: 0.5, opacity: 1 } as const;
  void debug.runCommands([{ ...grows, scale: to, durationMs: 500, waitForCompletion: false }]);
  for (let frame = 0; frame < SECOND; frame += 1) {
    sizes.push(pictureOf(scene).displayWidth / width);
    await play(1);
  }
  const steps = sizes.slice(1).map((size, frame) => Math.abs(size - sizes[frame]!));
  expect(sizes.at(-1)).toBeCloseTo(to);
  expect(Math.max(...steps)).toBeLessThan(0.05);
});

it("smooths a scaled-down picture only while its size changes", async () => {
  const { scene, debug, play } = await startFields();
  const filter = () => pictureOf(scene).texture.source[0]!.scaleMode;
  await debug.runCommands([{ ...SHOWS_TITLE, scale: 0.25 }]);
  const sharp = filter();
  const moves = { type: "movePicture", pictureId: "title", x: 0.5, y: 0.5, durationMs: 500 } as const;
  const filtersOf = async (scale: number, opacity: number) => {
    void debug.runCommands([{ ...moves, scale, opacity, waitForCompletion: false }]);
    await play(10);
    const moving = filter();
    await play(SECOND);
    return [moving === sharp, filter() === sharp];
  };
  expect(await filtersOf(0.5, 1)).toEqual([false, true]);
  expect(await filtersOf(0.5, 0.5)).toEqual([true, true]);
});

it("a battle is visible after a fade-out, and an arena hides pictures until it ends", async () => {
  const { scene, debug, play, playUntil } = await startFields();
  const { world, cameras } = scene;
  const title = () => pictureOf(scene);
  for (const mode of ["on-map", "separate-arena"] as const) {
    void debug.runCommands([SHOWS_TITLE, { type: "fadeOut", durationMs: 0 }, fights(mode)]);
    expect(await playUntil(() => world.combat !== undefined, 4 * SECOND)).toBe(true);
    const { isRunning, isComplete } = cameras.main.fadeEffect;
    expect(isRunning || isComplete, mode).toBe(false);
    expect(title().visible, mode).toBe(mode === "on-map");
    debug.defeatEnemies();
    await play(4 * SECOND);
    expect(title().visible, mode).toBe(true);
  }
});

it("hides the HUD behind a picture that fills the screen", async () => {
  const { scene, debug, play } = await startFields();
  scene.textures.getPixelAlpha = () => 255;
  // A place where the HUD doesn't cover the hero.
  debug.transfer(ELSEWHERE, 15, 12);
  const display = () =>
    scene.children.list.filter(
      (object) => "depth" in object && (object.depth === DEPTH.hudPanel || object.depth === DEPTH.hudText),
    ) as Phaser.GameObjects.Image[];
  const opacity = async () => {
    await play(2);
    return Math.max(...display().map(({ alpha }) => alpha));
  };
  const usual = await opacity();
  expect(usual).toBeGreaterThan(0.9);
  const { scale: _scale, ...look } = SHOWS_TITLE;
  const small: EventCommand = { ...look, scale: 1 };
  const large: EventCommand = { ...look, scale: 30 };
  const moves = (change: object, durationMs = 0): EventCommand => ({
    type: "movePicture",
    pictureId: "title",
    x: 0.5,
    y: 0.5,
    scale: 30,
    opacity: 1,
    ...change,
    durationMs,
    waitForCompletion: false,
  });
  for (const [what, command, expected] of [
    ["small", small, usual],
    ["grown", moves({}), 0],
    ["half on the screen", moves({ x: 3 }), usual],
    ["see-through", moves({ opacity: 0.5 }), usual],
    ["whole", large, 0],
    ["gone", { type: "erasePicture", pictureId: "title" }, usual],
  ] as [string, EventCommand, number][]) {
    await debug.runCommands([command]);
    expect(await opacity(), what).toBeCloseTo(expected);
  }
  await debug.runCommands([{ ...large, opacity: 0 }, moves({}, 1000)]);
  await play(SECOND / 2);
  expect(await opacity()).toBeCloseTo(usual / 2, 0.5);
  await play(SECOND);
  expect(await opacity()).toBe(0);

  scene.textures.getPixelAlpha = (x) => (x > 10 ? 0 : 255);
  await debug.runCommands([large]);
  expect(await opacity(), "a frame").toBeCloseTo(usual);
});

const HIDES: EventCommand = { type: "changeTransparency", target: { kind: "player" }, opacity: 0 };
const HIDES_ON_HIS_WAY: EventCommand = {
  type: "setMoveRoute",
  target: { kind: "player" },
  steps: [{ type: "opacity", value: 0 }],
  repeat: false,
  skipIfBlocked: true,
  waitForCompletion: true,
};

it.each<[string, EventCommand]>([
  ["at once", HIDES],
  ["on a move route", HIDES_ON_HIS_WAY],
])("a hero hidden by a cutscene %s stays hidden on other maps until it ends", async (_how, hides) => {
  const { scene, debug, play, playUntil } = await startFields();
  const { world } = scene;
  const opacity = () => world.player?.alpha;
  let isOver = false;
  void debug.runCommands([hides, LEAVES, { type: "wait", durationMs: 1000 }]).then(() => {
    isOver = true;
  });
  expect(await playUntil(() => opacity() === 0, SECOND)).toBe(true);
  while (!isOver) {
    expect(opacity()).toBe(0);
    await play(1);
  }
  expect(scene.state.currentMapId).toBe(ELSEWHERE);
  expect(opacity()).toBe(1);

  // If a cutscene ends with a hidden hero, the hero stays hidden until the next transfer.
  void debug.runCommands([hides]);
  await play(10);
  expect(opacity()).toBe(0);
  void debug.runCommands([{ ...LEAVES, mapId: scene.map!.id }]);
  expect(await playUntil(() => opacity() === 1, SECOND)).toBe(true);
});

it("a hidden hero is visible again on the map where the cutscene ends", async () => {
  const { scene, debug, playUntil } = await startFields();
  const ends: EventCommand = { type: "setSwitch", switchId: starter.database.switches[0]!.id, value: true };
  void debug.runCommands([HIDES, LEAVES, ends]);
  expect(await playUntil(() => scene.state.currentMapId === ELSEWHERE, 2 * SECOND)).toBe(true);
  expect(scene.world.player?.alpha).toBe(1);
});

it.each(["on-map", "separate-arena"] as const)(
  "a hidden hero is visible during a battle (%s), and hidden again after it",
  async (mode) => {
    const { scene, debug, play, playUntil } = await startFields();
    const { world } = scene;
    void debug.runCommands([HIDES, fights(mode), { type: "wait", durationMs: 3000 }]);
    expect(await playUntil(() => world.combat !== undefined, 4 * SECOND)).toBe(true);
    expect(world.player?.alpha).toBe(1);
    debug.defeatEnemies();
    expect(await playUntil(() => !world.battleMode, 4 * SECOND)).toBe(true);
    await play(2);
    expect(world.player?.alpha).toBe(0);
  },
);

it("a tint keeps its color while it fades out", async () => {
  const { scene, debug, play } = await startFields();
  const cover = () =>
    scene.children.list.find(
      (object) => "depth" in object && object.depth === DEPTH.tint,
    ) as Phaser.GameObjects.Rectangle;
  const tints = (color: string, opacity: number, durationMs: number) =>
    debug.runCommands([{ type: "tintScreen", color, opacity, durationMs }]);
  await tints("#102060", 0.6, 0);
  await tints("#000000", 0, 1000);
  await play(SECOND / 2);
  expect(cover().fillColor).toBe(0x102060);
  expect(cover().alpha).toBeGreaterThan(0.1);
  await play(SECOND);
  expect(cover().alpha).toBe(0);
  await tints("#ff8040", 0.3, 1000);
  await play(SECOND / 2);
  expect(cover().fillColor).toBe(0xff8040);
});

it("the camera stays in its region through a battle, until the player is moved out of it", async () => {
  const [map] = starter.maps;
  const inRoom = (cell: number) => cell % map!.width < 22 && cell / map!.width < 13;
  const { scene, debug, play } = await startFields({
    regions: map!.regions.map((_, cell) => (inRoom(cell) ? 1 : 0)),
  });
  void debug.runCommands([{ type: "lockCameraToRegion", regionId: 1 }, fights("on-map")]);
  await play(10);
  const { cameraArea } = scene;
  expect(cameraArea.width).toBe(22 * map!.tileWidth);
  debug.defeatEnemies();
  await play(2 * SECOND);
  expect(scene.cameraArea).toEqual(cameraArea);
  for (const [x, width] of [
    [12, cameraArea.width],
    [25, map!.width * map!.tileWidth],
  ] as const) {
    void debug.runCommands([{ type: "transferPlayer", mapId: map!.id, x, y: 4 }]);
    await play(2 * SECOND);
    expect(scene.cameraArea.width).toBe(width);
  }
});

it("a roof is already open when the player arrives below it", async () => {
  const { maps } = starter;
  const { scene, debug, play } = await startFields({
    regions: maps[0]!.regions.map(() => 1),
    roofRegions: [{ regionId: 1, fadeOpacity: 0.2 }],
  });
  const roof = () => scene.roofFading?.snapshot()[0]?.alpha;
  await play(SECOND);
  expect(roof()).toBeCloseTo(0.2);
  debug.transfer(ELSEWHERE, 5, 5);
  await play(1);
  expect(roof()).toBeCloseTo(0.2);
});

it.each<[string, (transfer: EventCommand) => EventCommand[]]>([
  ["a door", (transfer) => [transfer]],
  [
    "a door that asks first",
    (transfer) => [{ type: "showChoices", prompt: "", choices: [{ text: "In", commands: [transfer] }] }],
  ],
])(
  "a map behind %s appears with its tint, and its messages wait until the screen has opened",
  async (_what, door) => {
    const [map] = starter.maps;
    const [event] = map!.events;
    const begins = (id: string, ...commands: EventCommand[]) => ({
      ...event!,
      id,
      pages: [{ ...event!.pages[0]!, conditions: [], trigger: "map-enter" as const, commands }],
    });
    const night: EventCommand = { type: "tintScreen", color: "#102060", opacity: 0.5, durationMs: 0 };
    const speaks: EventCommand = { type: "showText", speaker: "", text: "Dark in here." };
    const lit = { ...map!, events: [] };
    const dark = { ...lit, id: ELSEWHERE, events: [begins("night", night), begins("voice", speaks)] };
    const { scene, debug, playUntil } = await startWithoutWindow({ ...starter, maps: [lit, dark] });
    const spoken = vi.spyOn(scene.ui, "showText").mockResolvedValue();
    vi.spyOn(scene.ui, "showChoices").mockResolvedValue(0);
    void debug.runCommands(door(LEAVES));
    expect(await playUntil(() => scene.state.currentMapId === ELSEWHERE, 2 * SECOND)).toBe(true);
    const isInSight = () => coverAlphaOf(scene) < 1;
    expect(await playUntil(isInSight, SECOND)).toBe(true);
    expect(scene.layers.screenEffects.tintState.opacity).toBe(0.5);
    expect(spoken).not.toHaveBeenCalled();
    expect(await playUntil(() => spoken.mock.calls.length > 0, SECOND)).toBe(true);
    expect(coverAlphaOf(scene)).toBe(0);
  },
);

/** Starts on a map whose arrival page runs this command. */
function startOpening(command: EventCommand) {
  const [opening] = starter.maps[0]!.events;
  const page = { ...opening!.pages[0]!, trigger: "automatic" as const };
  return startFields({ events: [{ ...opening!, pages: [{ ...page, commands: [command] }] }] });
}

it("shows a new or loaded game only after its opening event has darkened the screen", async () => {
  const { scene, playUntil } = await startOpening({ type: "fadeOut", durationMs: 400 });
  const { fadeEffect } = scene.cameras.main;
  let isDark: boolean | undefined;
  scene.ui.setStatus = () => {
    isDark = fadeEffect.isComplete;
  };
  expect(await playUntil(() => isDark !== undefined, 10)).toBe(true);
  expect(isDark).toBe(true);

  saveGame(scene, 0);
  expect(loadSave(scene, 0)).toBe(true);
  expect(fadeEffect.isComplete).toBe(true);
});

it("a new game can fade in", async () => {
  const { scene, playUntil } = await startOpening({ type: "fadeIn", durationMs: 400 });
  let isFading = false;
  scene.ui.setStatus = () => {
    isFading = scene.cameras.main.fadeEffect.isRunning;
  };
  expect(await playUntil(() => isFading, 10)).toBe(true);
});

it("a flash takes the same time if the player has turned flashes off", async () => {
  const { scene, debug, play } = await startFields();
  const framesOf = async (flashIntensity: number) => {
    scene.accessibility = { ...scene.accessibility, flashIntensity };
    let frames = 0;
    let isOver = false;
    void debug.runCommands([{ type: "flashScreen", color: "#ffffff", durationMs: 800 }]).then(() => {
      isOver = true;
    });
    for (; !isOver; frames += 1) await play(1);
    return frames;
  };
  const usual = await framesOf(1);
  expect(usual).toBeGreaterThan(SECOND / 2);
  expect(await framesOf(0)).toBe(usual);
});
