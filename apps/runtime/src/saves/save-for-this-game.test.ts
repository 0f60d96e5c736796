import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { type EventCommand, EventCommandSchema } from "@halvane/shared/model/commands";
import { beforeAll, expect, it } from "vitest";
import { type GameWithoutWindow, startWithoutWindow } from "../fixtures/game-without-window";
import { currentSave } from "../scenes/current-save";
import { loadSave, saveGame } from "../scenes/save-slots";
import { asInBuild } from "../standalone/records-in-play";
import { saveForThisGame } from "./save-for-this-game";

const SECOND = 62;
const HERO = "actor-mira";
const FOLLOWER = "actor-toren";
const DISGUISE = "asset-disguise";
const SONG = "asset-song";

/**
 * The game's first version. The next version lacks its picture, song and objective. Only events use the picture and
 * the song.
 */
function firstVersion(): ProjectBundle {
  const project = createSmallProject();
  const copy = (assetId: string, id: string) => ({
    ...project.assets.find((asset) => asset.id === assetId)!,
    id,
  });
  project.assets.push(copy("asset-hero", DISGUISE), copy("asset-village-theme", SONG));
  const [quest] = project.database.quests;
  quest!.objectives.push({
    ...quest!.objectives[0]!,
    id: "objective-potion",
    type: "collect-item",
    targetId: "item-potion",
  });
  return project;
}

const DISABLE: EventCommand[] = [
  { type: "enableSave", enabled: false },
  { type: "enableMenu", enabled: false },
];

/** Writes a save that refers to nearly every kind of record. */
beforeAll(async () => {
  const { scene, debug } = await startWithoutWindow(firstVersion());
  const target = { kind: "leader" } as const;
  const track = { assetId: SONG, volume: 1, pitch: 1, pan: 0, fadeInMs: 0 };
  const commands: EventCommand[] = [
    { type: "changeActorGraphic", actorId: HERO, spriteAssetId: DISGUISE, portraitAssetId: DISGUISE },
    { type: "playBgm", ...track },
    { type: "playBgs", ...track },
    { type: "startQuest", questId: "quest-slime" },
    { type: "giveItem", itemId: "item-potion", amount: 2 },
    { type: "giveItem", itemId: "item-charm", amount: 1 },
    { type: "changeStatusEffect", target, statusEffectId: "status-poison", apply: true },
  ];
  debug.recruit([FOLLOWER]);
  await debug.runCommands(commands);
  scene.state.hotbarItemIds[0] = "item-potion";
  saveGame(scene, 0);
});

/** Loads the save in a new build of the game. */
async function update(change: (project: ProjectBundle) => void, slot = 0): Promise<GameWithoutWindow> {
  const project = createSmallProject();
  change(project);
  const game = await startWithoutWindow(asInBuild(project));
  expect(loadSave(game.scene, slot), game.notices.join()).toBe(true);
  await game.play(SECOND);
  return game;
}

it("after an update, the hero's default picture and the map's music replace deleted assets", async () => {
  const { scene, notices } = await update(() => {});
  expect(notices).toEqual(["Loaded slot 1."]);
  expect(scene.world.player!.texture.key).toBe("asset-hero");
  expect(scene.world.audio!.playing("map")).toMatchObject({ assetId: "asset-village-theme" });
  expect(scene.world.audio!.playing("ambience")).toBeUndefined();
});

it("an update removes only references to deleted records from a save", async () => {
  const { scene } = await update(({ database }) => {
    const without = <Entry extends { id: string }>(entries: Entry[], id: string) =>
      entries.filter((entry) => entry.id !== id);
    Object.assign(database, {
      actors: without(database.actors, FOLLOWER),
      items: without(database.items, "item-potion"),
      statusEffects: [],
      quests: [],
    });
    database.switches.push({ id: "switch-new", name: "New", defaultValue: true, description: "" });
  });
  expect(scene.state).toMatchObject({
    partyActorIds: [HERO],
    inventory: { "item-charm": 1 },
    hotbarItemIds: [null, null, null, null],
    actorStatusEffectIds: { [HERO]: [] },
    quests: {},
    switches: { "switch-asked": false, "switch-new": true },
  });
});

it("an update moves the player out of new walls and lowers health to the new maximum", async () => {
  const { scene } = await update(({ maps, database }) => {
    const [map] = maps;
    // Blocks every cell but the upper left one.
    map!.collision = map!.collision.map((_, cell) => cell !== 0);
    for (const actor of database.actors) {
      actor.stats.maxHp = 10;
      delete actor.statCurves;
    }
  });
  expect(scene.state.playerPosition).toEqual({ x: 0, y: 0 });
  expect(scene.state.actorHp).toEqual({ [HERO]: 10, [FOLLOWER]: 10 });
});

it("a new hero who replaces a deleted one keeps the level, the equipment and the place in the party", async () => {
  const before = await startWithoutWindow(firstVersion());
  before.debug.recruit([FOLLOWER]);
  Object.assign(before.scene.state.actorLevel, { [HERO]: 7, [FOLLOWER]: 3 });
  const equipment = before.scene.state.actorEquipment[HERO];
  saveGame(before.scene, 1);
  const { scene } = await update(({ database, manifest }) => {
    database.actors.find(({ id }) => id === HERO)!.id = "actor-new";
    manifest.settings.startingActorId = "actor-new";
  }, 1);
  expect(scene.state).toMatchObject({
    partyActorIds: ["actor-new", FOLLOWER],
    controlledActorId: "actor-new",
    actorLevel: { "actor-new": 7, [FOLLOWER]: 3 },
    actorEquipment: { "actor-new": equipment },
  });
});

it("an update that deletes a follower doesn't bring back a hero who has left the party", async () => {
  const project = createSmallProject();
  const follower = project.database.actors.find(({ id }) => id === FOLLOWER)!;
  project.database.actors.push({ ...follower, id: "actor-guest" });
  const { scene, debug } = await startWithoutWindow(project);
  debug.recruit([FOLLOWER, "actor-guest"]);
  await debug.runCommands([{ type: "removeActor", actorId: HERO }]);
  saveGame(scene, 1);
  const later = await update(() => {}, 1);
  expect(later.scene.state.partyActorIds).toEqual([FOLLOWER]);
});

it("without an update, a save stays as it is, even if an event has changed another map than its own", async () => {
  const project = createSmallProject();
  const [village, cave] = project.maps;
  const blocks = (x: number): EventCommand => ({
    type: "changeMapTile",
    layerId: cave!.layers[0]!.id,
    x,
    y: 2,
    tileId: 2,
    collides: true,
  });
  const [event] = village!.events;
  event!.pages[0]!.commands = [
    { type: "transferPlayer", mapId: cave!.id, x: 2, y: 2 },
    blocks(1),
    { type: "callCommonEvent", commonEventId: "common-trap" },
  ];
  project.commonEvents.push({
    id: "common-trap",
    name: "Trap",
    trigger: "manual",
    commands: [blocks(3), ...DISABLE],
  });
  const { scene, debug, playUntil } = await startWithoutWindow(project);
  void debug.runEvent(event!.id);
  expect(await playUntil(() => scene.state.menuEnabled === false && !scene.world.busy, 4 * SECOND)).toBe(
    true,
  );
  const save = currentSave(scene, 0);
  expect(save.mapTileChanges[cave!.id]).toHaveLength(2);
  expect(saveForThisGame(scene.bundle, save)).toEqual(save);
});

it("a quest is complete if an update deletes its last open objective", async () => {
  const { scene } = await update(({ database }) => {
    const [quest] = database.quests;
    const [objective] = quest!.objectives;
    quest!.objectives = [{ ...objective!, id: "objective-potion" }];
  });
  expect(scene.state).toMatchObject({ quests: { "quest-slime": "complete" }, currency: 50 });
});

it("a save with the map's own music plays the map's new music after an update", async () => {
  const { scene } = await startWithoutWindow(firstVersion());
  saveGame(scene, 0);
  const { scene: later } = await update(({ maps, assets }) => {
    const theme = assets.find(({ category }) => category === "music")!;
    assets.push({ ...theme, id: SONG });
    maps[0]!.musicAssetId = SONG;
    // The old song is still used on another map.
    maps[1]!.musicAssetId = theme.id;
  });
  expect(later.world.audio!.playing("map")).toMatchObject({ assetId: SONG });
});

it("an update erases pictures that no event shows anymore, and replaces those that have changed", async () => {
  const shows = (pictureId: string, assetId: string) =>
    EventCommandSchema.parse({ type: "showPicture", pictureId, assetId });
  const showing = (commands: EventCommand[]) => (project: ProjectBundle) => {
    project.assets.push(...firstVersion().assets.filter(({ id }) => id === DISGUISE));
    project.commonEvents.push({ id: "common-screen", name: "Screen", trigger: "manual", commands });
  };
  const commands = [shows("clock", "asset-hero"), shows("frame", "asset-hero"), shows("map", "asset-hero")];
  const before = await update(showing(commands));
  await before.debug.runCommands(commands);
  saveGame(before.scene, 0);
  const { scene } = await update(showing([shows("clock", "asset-hero"), shows("frame", DISGUISE)]));
  expect(scene.layers.pictures.kept).toMatchObject([
    { pictureId: "clock", assetId: "asset-hero" },
    { pictureId: "frame", assetId: DISGUISE },
  ]);
});

it.each<[update: string, change: (project: ProjectBundle) => void]>([
  ["deletes the events that disabled them", () => {}],
  [
    "deletes the map where the player was",
    ({ maps, manifest, commonEvents }) => {
      maps.shift();
      manifest.settings.startingMapId = maps[0]!.id;
      commonEvents.push({ id: "common-dream", name: "Dream", trigger: "manual", commands: DISABLE });
    },
  ],
])("an update that %s enables saving and the menu", async (_update, change) => {
  const before = await startWithoutWindow(firstVersion());
  await before.debug.runCommands(DISABLE);
  saveGame(before.scene, 0);
  const { scene } = await update(change);
  expect(scene.state).toMatchObject({ saveEnabled: true, menuEnabled: true });
});
