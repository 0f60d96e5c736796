import { createSampleProjectBundle } from "@halvane/shared/content/sample-game/sample-game";
import { objectiveProgress } from "@halvane/shared/rules/quests";
import type Phaser from "phaser";
import { expect, it, onTestFinished, vi } from "vitest";
import type { EntitySprite } from "../../core/game-world";
import { type GameWithoutWindow, startWithoutWindow } from "../../fixtures/game-without-window";
import { DEPTH } from "../../visual/figures/depths";
import { equipItem } from "../equipment";
import { loadSave, quickSave, saveGame } from "../save-slots";

const FRAME_MS = 16;
const SECOND = 62;
const QUARTER = 15;
const sample = createSampleProjectBundle();
sample.manifest.settings.display.mapTransition.style = "none";
const [quest] = sample.database.quests;

const placeOf = (eventId: string) => {
  const map = sample.maps.find(({ events }) => events.some(({ id }) => id === eventId))!;
  return { mapId: map.id, ...map.events.find(({ id }) => id === eventId)! };
};

/** Moves the player to an event and runs it, with these answers to its choices. */
async function use(
  { scene, debug, answers, play, playUntil }: GameWithoutWindow,
  eventId: string,
  ...given: number[]
) {
  const { mapId, x, y } = placeOf(eventId);
  if (scene.state.currentMapId !== mapId) debug.transfer(mapId, x, y + 1);
  await play(SECOND);
  answers.push(...given);
  let ended = false;
  void debug.runEvent(eventId).then(() => {
    ended = true;
  });
  expect(await playUntil(() => ended, 10 * SECOND), eventId).toBe(true);
}

const sleepAndGoOn = async ({ scene, play }: GameWithoutWindow) => {
  saveGame(scene, 0);
  expect(loadSave(scene, 0)).toBe(true);
  await play(SECOND);
};

const LYRA = "event-recruit-lyra";
const ORIN = "event-recruit-orin";
const CHEST = "event-farm-chest";
const CRYPT = "event-crypt-door";

it.each<[before: string[], after: string[]]>([
  [[], [LYRA, ORIN, CHEST, CRYPT]],
  [[LYRA], [ORIN, CHEST, CRYPT]],
  [
    [ORIN, CHEST],
    [CRYPT, LYRA],
  ],
  [[CHEST, CRYPT, ORIN, LYRA], []],
])("the quest counts objectives reached before its start: %j", async (before, after) => {
  const game = await startWithoutWindow(sample);
  const { state } = game.scene;
  const done = () =>
    quest!.objectives
      .filter((objective) => objectiveProgress(objective, state.questObjectiveProgress[quest!.id] ?? {}) > 0)
      .map(({ targetId }) => targetId);
  const reached = () =>
    ["switch-lyra-recruited", "switch-orin-recruited", "switch-catacombs-unlocked"].filter(
      (switchId) => state.switches[switchId],
    );
  await use(game, "event-elder", 1);
  for (const eventId of before) await use(game, eventId);
  await sleepAndGoOn(game);
  expect(done()).toEqual([]);

  game.texts.length = 0;
  await use(game, "event-elder", 0);
  expect(done()).toEqual(reached());
  const directions = game.texts.join(" ");
  expect(directions.includes("Lyra is on the farm road")).toBe(!before.includes(LYRA));
  expect(directions.includes("Orin has gone on")).toBe(!before.includes(ORIN));
  expect(directions.includes("Toma hid it")).toBe(!before.includes(CHEST));

  for (const eventId of after) await use(game, eventId);
  await sleepAndGoOn(game);
  await use(game, "event-elder", 0);
  expect(done()).toHaveLength(3);
  expect(state.quests[quest!.id]).toBe("active");
});

it("a copied chest opens separately, and a chest opened in an older save stays open", async () => {
  const chest = placeOf(CHEST);
  const farmland = sample.maps.find(({ id }) => id === chest.mapId)!;
  const { mapId: _map, ...copy } = { ...chest, id: "event-copy", x: chest.x + 1 };
  const game = await startWithoutWindow({
    ...sample,
    maps: sample.maps.map((map) => (map === farmland ? { ...map, events: [...map.events, copy] } : map)),
  });
  const { scene } = game;
  const { state } = scene;
  const keys = () => state.inventory["item-catacomb-key"] ?? 0;
  game.debug.transfer(chest.mapId, chest.x, chest.y + 1);
  await game.play(SECOND);
  await game.debug.runEvent(copy.id);
  expect(keys()).toBe(1);
  await use(game, CHEST);
  await use(game, CHEST);
  expect(keys()).toBe(2);

  // In older saves, only the story's switch marks the chest as open.
  state.selfSwitches = {};
  delete state.switches["switch-farm-chest-open-itself"];
  await sleepAndGoOn(game);
  await use(game, CHEST);
  expect(keys()).toBe(2);
  const { object } = scene.world.eventVisuals.find(({ event }) => event.id === CHEST)!;
  expect((object as EntitySprite).anims.currentFrame?.isLast).toBe(true);
});

it.each(["lyra", "orin", "rosa", "mateo", "nadia"])(
  "the hero can walk on through the light that %s leaves behind",
  async (name) => {
    const game = await startWithoutWindow(sample);
    const { world, state } = game.scene;
    await use(game, `event-recruit-${name}`);
    world.keys!.up.isDown = true;
    await game.play(SECOND);
    expect(state.playerPosition.y).toBeLessThan(placeOf(`event-recruit-${name}`).y);
  },
);

it("a hero who enters the forest alone is sent back to Lyra, who then has her say", async () => {
  const { debug, texts, play } = await startWithoutWindow(sample);
  const enterForest = async () => {
    texts.length = 0;
    debug.transfer("map-forest", 2, 15);
    await play(SECOND);
    return texts.join();
  };
  expect(await enterForest()).toContain("Lyra’s back on the farm road");
  debug.recruit(["actor-lyra"]);
  expect(await enterForest()).toMatch(/^Listen. No birds./);
});

it("changing the party's order keeps levels, experience and equipment", async () => {
  const game = await startWithoutWindow(sample);
  const { scene } = game;
  const { state } = scene;
  for (const name of ["rosa", "mateo", "lyra"]) await use(game, `event-recruit-${name}`);
  state.actorLevel["actor-rosa"] = 5;
  state.actorExperience["actor-rosa"] = 777;
  equipItem(scene, "actor-rosa", "slot-body", "item-guard-vest");
  const gear = { ...state.actorEquipment["actor-rosa"] };

  const ROSA = 3;
  const NADIA = 5;
  await use(game, "event-marching-order", ROSA);
  await use(game, "event-marching-order", NADIA);
  const order = ["actor-tobble", "actor-mateo", "actor-lyra", "actor-rosa"];
  expect(state.partyActorIds).toEqual(order);

  await sleepAndGoOn(game);
  expect(state.partyActorIds).toEqual(order);
  expect(state.actorLevel["actor-rosa"]).toBe(5);
  expect(state.actorExperience["actor-rosa"]).toBe(777);
  expect(state.actorEquipment["actor-rosa"]).toEqual(gear);
});

it("dawn comes once, without a jump in color, and saving is disabled during it", async () => {
  const game = await startWithoutWindow(sample);
  const { scene, debug, play, texts } = game;
  const tintCover = scene.children.list.find(
    (object): object is Phaser.GameObjects.Rectangle => "depth" in object && object.depth === DEPTH.tint,
  )!;
  // Wait commands use the system's clock, tints the game's. Fake timers advance both together.
  vi.useFakeTimers({ toFake: ["setTimeout"] });
  onTestFinished(() => void vi.useRealTimers());
  scene.state.saveEnabled = false;
  debug.transfer("map-ending", 10, 9);
  let strengthAtChange = 0;
  for (let frame = 0; frame < 12 * SECOND; frame += 1) {
    const { fillColor, alpha } = tintCover;
    await play(1);
    vi.advanceTimersByTime(FRAME_MS);
    if (tintCover.fillColor !== fillColor) strengthAtChange = Math.max(strengthAtChange, alpha);
    if (texts.length < 2) expect(scene.state.saveEnabled).toBe(false);
  }
  expect(texts.at(-1)).toContain("ends here");
  expect(scene.state).toMatchObject({ saveEnabled: true, screenTint: { color: "#ffd7a0" } });
  expect(strengthAtChange).toBeLessThan(0.01);

  texts.length = 0;
  await sleepAndGoOn(game);
  await play(8 * SECOND);
  expect(texts).toEqual([]);
  await use(game, "event-ending");
  expect(texts).toHaveLength(1);
});

it("saving is disabled from the seal to the Warden's hall", async () => {
  const { scene, debug, notices, play, playUntil } = await startWithoutWindow(createSampleProjectBundle());
  const { state, world } = scene;
  const { x, y } = placeOf("event-boss-door");
  debug.transfer("map-catacombs", x, y + 2);
  await play(SECOND);
  state.switches["switch-boss-door-open"] = true;
  quickSave(scene);
  void debug.runEvent("event-boss-door");
  const fights = await playUntil(() => {
    quickSave(scene);
    return world.combat !== undefined;
  }, 10 * SECOND);
  expect(fights).toBe(true);
  expect(notices).toContain("You can't save here.");
  // After a load during the transfer, saving is enabled again.
  expect(loadSave(scene, 0)).toBe(true);
  expect(state.currentMapId).toBe("map-catacombs");
  await play(SECOND);
  state.currency = 77;
  quickSave(scene);
  state.currency = 0;
  loadSave(scene, 0);
  expect(state.currency).toBe(77);
});

it("the relieved Warden is visible, with the party in front of him", async () => {
  const { scene, debug, texts, play, playUntil } = await startWithoutWindow(sample);
  const relieved = () =>
    scene.world.eventVisuals.find(({ event }) => event.id === "event-warden-relieved")!.object;
  await debug.runCommands([
    { type: "addActor", actorId: "actor-rosa" },
    { type: "addActor", actorId: "actor-mateo" },
  ]);
  debug.transfer("map-warden-arena", 4, 10);
  expect(await playUntil(() => scene.world.combat !== undefined, 10 * SECOND)).toBe(true);
  expect(relieved().visible).toBe(false);
  debug.defeatEnemies();
  expect(await playUntil(() => relieved().visible, 10 * SECOND)).toBe(true);
  // Events wait on the system's clock.
  const afterPlay = <T>(look: () => T) =>
    expect.poll(async () => {
      await play(QUARTER);
      return look();
    });
  await afterPlay(() => texts.at(-1)).toContain("sits down");
  expect(relieved()).toMatchObject({ visible: true, body: { enable: true } });
  const { player, partyFollowers } = scene.world;
  expect(player!.y).toBe(relieved().y);
  // The followers stand near the player, but don't cover the gravestone.
  const apart = partyFollowers.map(({ object }) => Math.hypot(object.x - player!.x, object.y - player!.y));
  expect(Math.min(...apart)).toBeGreaterThan(20);
  expect(Math.max(...apart)).toBeLessThan(64);
  await afterPlay(() => scene.state.currentMapId).toBe("map-ending");
  // The village is dark on arrival, before its dawn.
  expect(scene.state.screenTint.opacity).toBeGreaterThan(0.5);
});

it("an extra press at the end of a message doesn't start the event again", async () => {
  const { scene, debug, texts, play, playUntil } = await startWithoutWindow(sample);
  const { state, world } = scene;
  debug.transfer("map-village", 37, 14);
  await play(SECOND);
  const press = async (frames: number) => {
    scene.actionQueue.push("interact");
    await play(frames);
  };
  await press(1);
  expect(await playUntil(() => texts.at(-1)!.includes("clinks") && !world.busy, 5 * SECOND)).toBe(true);
  for (let hurried = 0; hurried < 4; hurried += 1) await press(10);
  await play(SECOND);
  expect(state.currentMapId).toBe("map-farmland");
  await press(SECOND);
  expect(state.currentMapId).toBe("map-village");
});

it('an extra press at "Continue" doesn\'t lead through the door in front of the hero', async () => {
  const { scene, debug, play } = await startWithoutWindow(sample);
  const { x, y } = placeOf("event-healer-door");
  debug.transfer("map-village", x, y + 1);
  await play(SECOND);
  quickSave(scene);
  loadSave(scene, 0);
  await play(SECOND / 10);
  scene.actionQueue.push("interact");
  await play(SECOND);
  expect(scene.state.currentMapId).toBe("map-village");
});

it("an extra press at a door doesn't lead back outside", async () => {
  const { scene, debug, play } = await startWithoutWindow(sample);
  const { x, y } = placeOf("event-healer-door");
  debug.transfer("map-village", x, y + 1);
  await play(SECOND);
  for (let presses = 0; presses < 2; presses += 1) {
    scene.actionQueue.push("interact");
    await play(SECOND / 5);
  }
  await play(SECOND);
  expect(scene.state.currentMapId).toBe("map-healer");
});

it.each([
  ["event-return-village", "map-village"],
  ["event-forest-road", "map-forest"],
  ["event-forest-return", "map-farmland"],
  ["event-graveyard-road", "map-graveyard"],
  ["event-graveyard-return", "map-forest"],
])("%s can be reached from both sides of its road", async (eventId, leadsTo) => {
  const { scene, debug, play, playUntil } = await startWithoutWindow(sample);
  const { mapId, x, y } = placeOf(eventId);
  for (const side of [-1, 1]) {
    debug.transfer(mapId, x, y + side);
    await play(SECOND);
    void scene.eventSystem.triggers.interact();
    expect(await playUntil(() => scene.state.currentMapId === leadsTo, SECOND), `${side}`).toBe(true);
  }
});
