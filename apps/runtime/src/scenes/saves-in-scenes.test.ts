import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { EventTrigger, MapEvent } from "@halvane/shared/model/map-events";
import {
  type InstalledPlugin,
  InstalledPluginSchema,
  type PluginHookName,
} from "@halvane/shared/model/plugins";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import { expect, it, vi } from "vitest";
import { startWithoutWindow } from "../fixtures/game-without-window";
import type { KeyBinding } from "../input/game-keys";
import { savedGamesOf } from "../saves/saved-games";
import { loadSave, quickLoad, quickSave } from "./save-slots";

const SECOND = 62;
const FOE = "enemy-crawler";
const ELSEWHERE = "map-elsewhere";
const COMMON = "common-gift";
const GIFT = "item-verdant-dagger";
const SEEN = "switch-guide-spoken";

const starter = createProjectBundle(DEFAULT_PROJECT_OPTIONS);
starter.manifest.settings.display.mapTransition.style = "none";
starter.manifest.settings.display.battleTransition.style = "none";

const PAYS: EventCommand = { type: "giveItem", itemId: GIFT, amount: 1 };
const ENDS: EventCommand = { type: "setSwitch", switchId: SEEN, value: true };
const SAYS: EventCommand = { type: "showText", speaker: "", text: "…" };
const LEAVES: EventCommand = { type: "transferPlayer", mapId: ELSEWHERE, x: 20, y: 10 };
const CALLS: EventCommand = { type: "callCommonEvent", commonEventId: COMMON };
const ASKS: EventCommand = { type: "showChoices", prompt: "", choices: [{ text: "Yes", commands: [] }] };
const SELLS: EventCommand = { type: "openShop", title: "Shop", itemIds: [GIFT] };

/** Starts on an open field with one event, which gives its item once. It rains on the other map. */
async function startScene(trigger: EventTrigger, commands: EventCommand[], plugins: InstalledPlugin[] = []) {
  const [map] = starter.maps;
  const { spriteAssetId: _sprite, ...example } = map!.events[0]!;
  const page = { ...example.pages[0]!, trigger, collision: false };
  const event: MapEvent = {
    ...example,
    id: "event-scene",
    x: 12,
    y: 12,
    movement: "stationary",
    pages: [{ ...page, conditions: [{ type: "switch", switchId: SEEN, value: false }], commands }],
  };
  const collision = map!.collision.map(() => false);
  const field = { ...map!, events: [event], collision };
  const game = await startWithoutWindow({
    ...starter,
    plugins,
    commonEvents: [{ id: COMMON, name: "Gift", trigger: "manual", commands: [PAYS, SAYS, ENDS] }],
    maps: [field, { ...field, id: ELSEWHERE, events: [], weather: { kind: "rain", intensity: 1 } }],
  });
  // Messages and choices stay open, so the event waits there until the game is loaded.
  const { showText, showChoices } = game.scene.ui;
  const waits = () => new Promise<never>(() => {});
  const listen = (toEverything: boolean) =>
    Object.assign(game.scene.ui, {
      showText: toEverything ? showText : waits,
      showChoices: toEverything ? showChoices : waits,
      showShop: toEverything
        ? async (_: string, __: [], currency: number) => ({ currency, purchases: {} })
        : waits,
    });
  listen(false);
  return { ...game, home: field.id, listen };
}

it.each<[where: string, commands: EventCommand[]]>([
  ["at a text", [PAYS, SAYS, ENDS]],
  ["at a choice", [PAYS, ASKS, ENDS]],
  ["in a shop", [PAYS, SELLS, ENDS]],
  ["on another map", [PAYS, LEAVES, SAYS, ENDS]],
  ["in its battle", [PAYS, { type: "startBattle", enemyIds: [FOE], battleMode: "on-map" }, ENDS]],
  ["in its arena", [PAYS, { type: "startBattle", enemyIds: [FOE], battleMode: "separate-arena" }, ENDS]],
  ["in a common event", [CALLS]],
])("a cutscene saved %s plays again after a load, and gives its item once", async (_where, commands) => {
  for (const [trigger, key] of [
    ["player-touch", "right"],
    ["interaction", undefined],
    ["automatic", undefined],
  ] as [EventTrigger, KeyBinding | undefined][]) {
    const game = await startScene(trigger, commands);
    const { scene, debug, play, playUntil, listen, home } = game;
    const { state, world } = scene;
    const begin = async () => {
      if (key) world.keys![key].isDown = true;
      if (trigger === "interaction") void scene.eventSystem.triggers.interact();
      expect(await playUntil(() => state.inventory[GIFT] === 1, 4 * SECOND), trigger).toBe(true);
      if (key) world.keys![key].isDown = false;
    };
    if (trigger !== "automatic") {
      debug.transfer(home, trigger === "interaction" ? 11 : 9, 12);
      await play(2);
    }
    const played = state.playTimeSeconds;
    await begin();
    await play(SECOND);
    // Players often press twice.
    quickSave(scene);
    quickSave(scene);
    expect(savedGamesOf(scene.bundle).load(0)).toMatchObject({
      save: { currentMapId: home, inventory: {}, playTimeSeconds: played },
    });

    expect(loadSave(scene, 0), game.notices.join()).toBe(true);
    expect(state).toMatchObject({ currentMapId: home, inventory: {}, switches: { [SEEN]: false } });
    listen(true);
    if (trigger !== "automatic") {
      // The event doesn't start again by itself.
      await play(SECOND);
      expect(state.inventory).toEqual({});
    }
    await begin();
    if (commands.some(({ type }) => type === "startBattle")) {
      expect(await playUntil(() => world.enemyVisuals.length > 0, SECOND)).toBe(true);
      debug.defeatEnemies();
    }
    expect(await playUntil(() => state.switches[SEEN] === true, 4 * SECOND), trigger).toBe(true);
    await play(SECOND);
    quickSave(scene);
    expect(loadSave(scene, 0)).toBe(true);
    await play(SECOND);
    expect(state).toMatchObject({ inventory: { [GIFT]: 1 }, switches: { [SEEN]: true } });
  }
});

it("saves leave out statuses of the current battle, but keep earlier ones", async () => {
  const { scene, debug, play } = await startScene("interaction", []);
  const poison = () =>
    debug.runCommands([
      { type: "changeStatusEffect", target: { kind: "leader" }, statusEffectId: "state-poison", apply: true },
    ]);
  const statuses = () => scene.state.actorStatusEffectIds[scene.world.controlledActorId];
  void debug.startBattle([FOE], "on-map");
  await play(2);
  await poison();
  quickSave(scene);
  expect(statuses()).toEqual(["state-poison"]);
  expect(loadSave(scene, 0)).toBe(true);
  expect(statuses()).toEqual([]);

  await poison();
  quickSave(scene);
  expect(loadSave(scene, 0)).toBe(true);
  expect(statuses()).toEqual(["state-poison"]);
});

const SONG = { assetId: "asset-music-town", volume: 0.2, pitch: 0.8, pan: 0.5, fadeInMs: 0 };
const RAIN = { ...SONG, assetId: "asset-music-forest" };
const PLAYED = { volume: 0.2, rate: 0.8, pan: 0.5 };

it.each<[what: string, before: EventCommand[], music?: object, ambience?: object]>([
  ["the map's own music", [], { assetId: "asset-music-field" }],
  [
    "music and ambience played by events",
    [
      { type: "playBgm", ...SONG },
      { type: "playBgs", ...RAIN },
    ],
    { assetId: SONG.assetId, ...PLAYED },
    { assetId: RAIN.assetId, ...PLAYED },
  ],
  ["silence", [{ type: "stopBgm" }]],
])("a loaded game restores %s", async (_what, before, music, ambience) => {
  const { scene, debug, play, home } = await startScene("interaction", []);
  const { state } = scene;
  const playing = () => [scene.world.audio?.playing("map"), scene.world.audio?.playing("ambience")];
  const expectBack = () => {
    const expected = [music, ambience].map((track) => track && expect.objectContaining(track));
    expect(playing()).toEqual(expected);
  };
  await debug.runCommands(before);
  quickSave(scene);
  await debug.runCommands([
    { type: "playBgm", ...SONG, assetId: "asset-music-battle" },
    { type: "playBgs", ...RAIN, assetId: "asset-music-battle" },
  ]);
  expect(loadSave(scene, 0)).toBe(true);
  expectBack();
  // A save of the loaded game contains the same music, and the next map plays its own.
  quickSave(scene);
  await play(2);
  expect(loadSave(scene, 0)).toBe(true);
  expectBack();
  debug.transfer(state.currentMapId === home ? ELSEWHERE : home, 4, 4);
  expect(playing()[0]).toMatchObject({ assetId: "asset-music-field" });
});

it("weather that an event has cleared stays clear after a load", async () => {
  const { scene, debug } = await startScene("interaction", []);
  const weather = () => debug.snapshot().screen.weather;
  debug.transfer(ELSEWHERE, 4, 4);
  expect(weather()).toBe("rain");
  await debug.runCommands([{ type: "setWeather", weather: "none", intensity: 0, durationMs: 0 }]);
  quickSave(scene);
  expect(loadSave(scene, 0)).toBe(true);
  expect(weather()).toBe("none");
});

it("pictures return at the end of their movement after a load, without those that the saving event erases", async () => {
  const shown = {
    assetId: "asset-sprite-guard",
    anchorX: 1,
    anchorY: 0,
    x: 0.9,
    y: 0.1,
    scale: 2,
    opacity: 1,
  };
  const shows = (pictureId: string): EventCommand => ({ type: "showPicture", pictureId, ...shown });
  const erases = (pictureId: string): EventCommand => ({ type: "erasePicture", pictureId });
  const scenes = ["clock", "frame", "later", "saving"].map(shows);
  const { scene, debug } = await startScene("interaction", scenes);
  const { pictures } = scene.layers;
  const clock = { pictureId: "clock", ...shown, y: 0.4, opacity: 0.5 };
  const { assetId: _, anchorX: __, anchorY: ___, ...goal } = clock;
  await debug.runCommands([
    shows("clock"),
    shows("frame"),
    { type: "movePicture", ...goal, durationMs: 5000, waitForCompletion: false },
  ]);
  quickSave(scene);
  await debug.runCommands([erases("clock"), shows("later")]);
  expect(loadSave(scene, 0)).toBe(true);
  expect(pictures.kept).toEqual([clock, { pictureId: "frame", ...shown }]);

  await debug.runCommands([
    erases("frame"),
    shows("frame"),
    shows("saving"),
    { type: "saveGame", slot: 0 },
    erases("saving"),
  ]);
  expect(loadSave(scene, 0)).toBe(true);
  expect(pictures.ids()).toEqual(["clock", "frame"]);
});

it("silence lasts through a battle, and loading a game stops the timer", async () => {
  const { scene, debug, play } = await startScene("interaction", []);
  quickSave(scene);
  void debug.runCommands([
    { type: "stopBgm" },
    { type: "startTimer", seconds: 60 },
    { type: "startBattle", enemyIds: [FOE], battleMode: "on-map" },
  ]);
  await play(10);
  debug.defeatEnemies();
  await play(2 * SECOND);
  expect(scene.world.battleMode).toBeUndefined();
  expect(scene.world.audio?.playing("map")).toBeUndefined();
  expect(scene.state.timerSeconds).toBeGreaterThan(0);
  expect(loadSave(scene, 0)).toBe(true);
  await play(2 * SECOND);
  expect(scene.state.timerSeconds).toBeUndefined();
});

it("after a defeat, quick save says that saving isn't possible, not that it failed", async () => {
  const { scene, notices } = await startScene("interaction", []);
  scene.world.gameOver = true;
  quickSave(scene);
  expect(notices).toEqual(["You can't save here."]);
});

it("pressing F9 again while the save is loading doesn't warn of unsaved progress", async () => {
  const { scene, notices } = await startScene("interaction", []);
  Object.assign(scene.dependencies, { isPlaytest: false });
  scene.state.playTimeSeconds = 600;
  quickSave(scene);
  Object.assign(scene, { savedPlayTimeSeconds: 0 });
  scene.state.playTimeSeconds = 0;
  notices.length = 0;
  vi.spyOn(scene.arriving, "need").mockReturnValue(new Promise(() => {}));
  quickLoad(scene);
  quickLoad(scene);
  expect(scene.state.playTimeSeconds).toBe(600);
  expect(notices).toEqual([]);
});

it("loading during a battle doesn't restart the music of the old map", async () => {
  const { scene, debug, play } = await startScene("interaction", []);
  quickSave(scene);
  void debug.runCommands([{ type: "startBattle", enemyIds: [FOE], battleMode: "on-map" }]);
  await play(10);
  const endBattleMusic = vi.spyOn(scene.world.audio!, "endBattleMusic");
  const changeGame = vi.spyOn(scene.world.audio!, "changeGame");
  expect(loadSave(scene, 0)).toBe(true);
  const [ended, changed] = [endBattleMusic, changeGame].map(({ mock }) => mock.invocationCallOrder[0]!);
  expect(ended).toBeGreaterThan(changed!);
});

it.each<[hook: PluginHookName, comesAgain: boolean]>([
  ["battle-end", false],
  ["map-enter", true],
])(
  "saving in the middle of a plugin's event at %s doesn't lose the item that it gives",
  async (hook, comesAgain) => {
    const manifest = {
      id: "studio.gifts",
      name: "Gifts",
      version: "1.0.0",
      engine: { minimumVersion: "0.0.1" },
      permissions: ["combat", "maps"],
      hooks: [{ hook, commonEventId: COMMON }],
    };
    const { scene, playUntil, play, notices, listen } = await startScene(
      "interaction",
      [],
      [InstalledPluginSchema.parse({ manifest })],
    );
    if (!comesAgain) void scene.pluginHooks.fire(hook);
    const isPaid = () => scene.state.inventory[GIFT] === 1;
    const { id } = scene.bundle.manifest;
    localStorage.removeItem(`halvane:${id}:save:0`);
    expect(await playUntil(isPaid, SECOND)).toBe(true);
    quickSave(scene);
    expect(loadSave(scene, 0), notices.join()).toBe(comesAgain);
    expect(await playUntil(isPaid, SECOND)).toBe(true);
    expect(scene.state.inventory).toEqual({ [GIFT]: 1 });
    if (!comesAgain) return;
    listen(true);
    for (let time = 0; time < 3; time += 1) {
      expect(loadSave(scene, 0)).toBe(true);
      await play(SECOND);
      expect(scene.state).toMatchObject({ inventory: { [GIFT]: 1 }, switches: { [SEEN]: true } });
      quickSave(scene);
    }
  },
);

const hero = { kind: "player" } as const;
const SAVES: EventCommand = { type: "saveGame", slot: 0 };
const hides = (opacity: number): EventCommand => ({ type: "changeTransparency", target: hero, opacity });
const darkens = (opacity: number): EventCommand => ({
  type: "tintScreen",
  color: "#000000",
  opacity,
  durationMs: 0,
});
const zooms = (zoom: number): EventCommand => ({
  type: "setCameraZoom",
  zoom,
  durationMs: 0,
  waitForCompletion: true,
});
const gathers = (visible: boolean): EventCommand => ({ type: "changePlayerFollowers", visible });

it.each<[scene: string, commands: EventCommand[], opacity: number]>([
  [
    "a hero who goes to bed, saves and gets up",
    [hides(0), darkens(1), zooms(2), gathers(false), SAVES, hides(1), darkens(0), zooms(1), gathers(true)],
    1,
  ],
  [
    "a hero who saves before disappearing in the dark",
    [SAVES, hides(0), darkens(1), zooms(2), gathers(false)],
    1,
  ],
  ["a hero hidden by a cutscene on another map", [hides(0), LEAVES, SAVES], 1],
  ["a hero who stays half transparent", [hides(0.5), SAVES], 0.5],
])("%s looks the same in the loaded game as after the cutscene", async (_scene, commands, opacity) => {
  const { scene, debug, play, playUntil } = await startScene("interaction", []);
  let isOver = false;
  void debug.runCommands(commands).then(() => {
    isOver = true;
  });
  expect(await playUntil(() => isOver, 4 * SECOND)).toBe(true);
  expect(loadSave(scene, 0)).toBe(true);
  await play(SECOND);
  const { world, state, cameras } = scene;
  expect(world.player!.alpha).toBe(opacity);
  expect(state.screenTint.opacity).toBe(0);
  expect(cameras.main.zoom).toBe(1);
  expect(world.followersVisible).toBe(true);
});
