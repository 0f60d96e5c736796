import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { type EventCommand, EventCommandSchema } from "@halvane/shared/model/commands";
import { beforeAll, expect, it } from "vitest";
import { type GameWithoutWindow, startWithoutWindow } from "../fixtures/game-without-window";
import { loadSave, saveGame } from "../scenes/save-slots";
import { asInBuild } from "../standalone/records-in-play";

const SECOND = 62;
const HERO = "actor-mira";
const COMPANION = "actor-toren";
const DISGUISE = "asset-disguise";
const SONG = "asset-song";

/** Has one more figure and tune than the next, which only events name, and one more objective. */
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

/** A save that names a record of nearly every kind. */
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
  debug.recruit([COMPANION]);
  await debug.runCommands(commands);
  scene.state.hotbarItemIds[0] = "item-potion";
  saveGame(scene, 0);
});

/** The save is continued in a new build. */
async function update(change: (project: ProjectBundle) => void): Promise<GameWithoutWindow> {
  const project = createSmallProject();
  change(project);
  const game = await startWithoutWindow(asInBuild(project));
  expect(loadSave(game.scene, 0), game.notices.join()).toBe(true);
  await game.play(SECOND);
  return game;
}

it("whoever continues after an update looks like himself and hears the map's tune", async () => {
  const { scene, notices } = await update(() => {});
  expect(notices).toEqual(["Loaded slot 1."]);
  expect(scene.world.player!.texture.key).toBe("asset-hero");
  expect(scene.world.audio!.playing("map")).toMatchObject({ assetId: "asset-village-theme" });
  expect(scene.world.audio!.playing("ambience")).toBeUndefined();
});

it("a save keeps all that the game still has", async () => {
  const { scene } = await update(({ database }) => {
    const without = <Entry extends { id: string }>(entries: Entry[], id: string) =>
      entries.filter((entry) => entry.id !== id);
    Object.assign(database, {
      actors: without(database.actors, COMPANION),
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

it("nobody is shut in where the new version has a wall, nor has more health than it allows", async () => {
  const { scene } = await update(({ maps, database }) => {
    const [map] = maps;
    // All but the upper left corner.
    map!.collision = map!.collision.map((_, cell) => cell !== 0);
    for (const actor of database.actors) {
      actor.stats.maxHp = 10;
      delete actor.statCurves;
    }
  });
  expect(scene.state.playerPosition).toEqual({ x: 0, y: 0 });
  expect(scene.state.actorHp).toEqual({ [HERO]: 10, [COMPANION]: 10 });
});

it("a quest that has lost its last open objective is complete", async () => {
  const { scene } = await update(({ database }) => {
    const [quest] = database.quests;
    const [objective] = quest!.objectives;
    quest!.objectives = [{ ...objective!, id: "objective-potion" }];
  });
  expect(scene.state).toMatchObject({ quests: { "quest-slime": "complete" }, currency: 50 });
});

it("whoever saved to the map's own tune hears the one that it has now", async () => {
  const { scene } = await startWithoutWindow(firstVersion());
  saveGame(scene, 0);
  const { scene: later } = await update(({ maps, assets }) => {
    const theme = assets.find(({ category }) => category === "music")!;
    assets.push({ ...theme, id: SONG });
    maps[0]!.musicAssetId = SONG;
    // The old one is still to be heard elsewhere.
    maps[1]!.musicAssetId = theme.id;
  });
  expect(later.world.audio!.playing("map")).toMatchObject({ assetId: SONG });
});

it("a picture stays on the screen as long as an event shows it, and as it shows it now", async () => {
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
