import { createSampleProjectBundle } from "@halvane/shared/content/sample-game/sample-game";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { EventCommand } from "@halvane/shared/model/commands";
import { expect, it } from "vitest";
import { fieldProject } from "../fixtures/event-field";
import { startWithoutWindow } from "../fixtures/game-without-window";
import { loadSave, saveGame } from "./save-slots";

function sampleWithSwitchCooldown(switchingCooldownMs: number): ProjectBundle {
  const sample = createSampleProjectBundle();
  sample.manifest.settings.gameplay.switchingCooldownMs = switchingCooldownMs;
  return sample;
}

it("switches between the standing party members, also in battle", async () => {
  const { scene, debug, notices, play } = await startWithoutWindow(sampleWithSwitchCooldown(0));
  const { state, world } = scene;
  debug.recruit(["actor-lyra", "actor-orin"]);
  state.actorHp["actor-lyra"] = 0;
  const switchOver = async () => {
    scene.actionQueue.push("switch");
    await play(2);
    return world.controlledActorId;
  };
  await play(2);
  expect(state.partyActorIds).toEqual(["actor-tobble", "actor-lyra", "actor-orin"]);
  expect(await switchOver()).toBe("actor-orin");
  expect(await switchOver()).toBe("actor-tobble");

  void debug.startBattle([scene.bundle.database.enemies[0]!.id], "on-map");
  await play(10);
  expect(await switchOver()).toBe("actor-orin");
  expect(world.combat?.combatants[0]).toMatchObject({ id: "actor-orin", alive: true });
  state.actorHp["actor-tobble"] = 0;
  notices.length = 0;
  expect(await switchOver()).toBe("actor-orin");
  expect(notices).toEqual(["Tobble has fallen."]);
});

it("switches again only after the project's cooldown", async () => {
  const { scene, debug, play } = await startWithoutWindow(sampleWithSwitchCooldown(1000));
  const { state, world } = scene;
  debug.recruit(["actor-lyra", "actor-orin"]);
  await play(2);
  const pressAfter = async (frames: number) => {
    await play(frames);
    scene.actionQueue.push("switch");
    await play(2);
    return world.controlledActorId;
  };
  expect(await pressAfter(0)).toBe("actor-lyra");
  expect(await pressAfter(30)).toBe("actor-lyra");
  // A press shortly before the end of the cooldown counts.
  expect(await pressAfter(25)).toBe("actor-lyra");
  await play(10);
  expect(world.controlledActorId).toBe("actor-orin");
  // A defeated character is replaced at once.
  state.actorHp["actor-orin"] = 0;
  await play(2);
  expect(world.controlledActorId).toBe("actor-tobble");
});

it("a character switch during the transition into a battle changes the battle's leader", async () => {
  const { scene, debug, play, playUntil } = await startWithoutWindow(createSampleProjectBundle());
  const { state, world } = scene;
  debug.recruit(["actor-lyra"]);
  void debug.startBattle([scene.bundle.database.enemies[0]!.id], "separate-arena");
  await play(2);
  expect(world.combat).toBeUndefined();
  scene.actionQueue.push("switch");
  await play(2);
  state.actorHp["actor-lyra"] = 33;
  expect(await playUntil(() => world.combat !== undefined, 300)).toBe(true);
  expect(world.combat?.combatants[0]).toMatchObject({ id: "actor-lyra", hp: 33 });
});

it("drops a buffered press when a game is loaded", async () => {
  const sample = createSampleProjectBundle();
  // Removes all events, because one could start and consume the press.
  const maps = sample.maps.map((map) => ({ ...map, events: [] }));
  const { scene, debug, play } = await startWithoutWindow({ ...sample, maps });
  debug.recruit(["actor-lyra"]);
  await play(2);
  saveGame(scene, 0);
  scene.actionQueue.push("switch");
  expect(loadSave(scene, 0)).toBe(true);
  await play(2);
  expect(scene.world.controlledActorId).toBe("actor-tobble");
});

const KNOCKS_OUT = { type: "changeHp", operation: "set", amount: 0, allowKnockout: true } as const;
const RECOVERS = { type: "fullRecover", target: { kind: "party" } } as const;
const TOBBLE = "actor-tobble";
const LYRA = "actor-lyra";
const ORIN = "actor-orin";

it.each<[what: string, party: string[], fallen: string[], commands: EventCommand[], controlled: string]>([
  [
    "the next standing member after a knockout",
    [LYRA, ORIN],
    [LYRA],
    [{ ...KNOCKS_OUT, target: { kind: "leader" } }],
    ORIN,
  ],
  [
    "no one else if the leader recovers in the same event",
    [LYRA],
    [],
    [{ ...KNOCKS_OUT, target: { kind: "party" } }, RECOVERS],
    TOBBLE,
  ],
  [
    "the next standing member when the leader is removed",
    [LYRA, ORIN],
    [LYRA],
    [{ type: "removeActor", actorId: TOBBLE }],
    ORIN,
  ],
  [
    "the last member when the leader is removed",
    [LYRA],
    [LYRA],
    [{ type: "removeActor", actorId: TOBBLE }],
    LYRA,
  ],
])("switches to %s", async (_what, party, fallen, commands, controlled) => {
  const { scene, debug, play } = await startWithoutWindow(createSampleProjectBundle());
  const { state, world } = scene;
  debug.recruit(party);
  for (const actorId of fallen) state.actorHp[actorId] = 0;
  await play(2);
  await debug.runCommands(commands);
  await play(2);
  expect([world.controlledActorId, state.controlledActorId]).toEqual([controlled, controlled]);
  expect(state.actorHp[controlled]).toBeGreaterThan(0);
  expect(world.gameOver).toBe(false);
  // A battle that starts now isn't lost at once.
  void debug.startBattle([scene.bundle.database.enemies[0]!.id], "on-map");
  await play(10);
  expect(world).toMatchObject({ finishingBattle: false, gameOver: false });
});

it("the game is over only when an event has knocked out the whole party", async () => {
  const { scene, debug, play } = await startWithoutWindow(createSampleProjectBundle());
  const { state, world } = scene;
  debug.recruit([LYRA]);
  await play(2);
  const foe = scene.bundle.database.enemies[0]!.id;
  void debug.runCommands([
    { ...KNOCKS_OUT, target: { kind: "leader" } },
    { type: "startBattle", enemyIds: [foe], battleMode: "on-map" },
  ]);
  await play(10);
  expect(world.combat?.combatants[0]).toMatchObject({ id: LYRA, alive: true });
  debug.defeatEnemies();
  await play(120);
  await debug.runCommands([{ ...KNOCKS_OUT, target: { kind: "party" } }]);
  // A save that an event makes now can still be loaded and played.
  saveGame(scene, 0);
  await play(2);
  expect(world.gameOver).toBe(true);
  expect(loadSave(scene, 0)).toBe(true);
  await play(10);
  expect(world.gameOver).toBe(false);
  expect(state.actorHp[world.controlledActorId]).toBe(1);
});

it("after a switch with the guard key held, the new character guards until the key is released", async () => {
  const { scene, debug, play } = await startWithoutWindow(createSampleProjectBundle());
  const { world } = scene;
  debug.recruit(["actor-mateo"]);
  const { guard, right } = world.keys!;
  const shown = () => world.animations!.currentClipFrame(world.player!)?.clip.action;
  guard.isDown = true;
  await play(5);
  scene.actionQueue.push("switch");
  await play(5);
  expect([world.controlledActorId, shown()]).toEqual(["actor-mateo", "shield-block"]);
  guard.isDown = false;
  right.isDown = true;
  await play(5);
  expect(shown()).toBe("walk");
});

it("after a switch during an attack, the new character can walk at once", async () => {
  const { scene, debug, play } = await startWithoutWindow(createSampleProjectBundle());
  const { world } = scene;
  debug.recruit([LYRA]);
  await play(2);
  scene.actionQueue.push("attack");
  await play(3);
  expect(world.playerSwing).toBeDefined();
  world.keys!.right.isDown = true;
  scene.actionQueue.push("switch");
  await play(3);
  expect(world.animations!.currentClipFrame(world.player!)?.clip.action).toBe("walk");
});

it("removes a character's status badges with the character", async () => {
  const sample = createSampleProjectBundle();
  const [status] = sample.database.statusEffects;
  status!.iconAssetId = "asset-icon-item-healing-potion";
  const { scene, debug, play } = await startWithoutWindow(sample);
  debug.recruit(["actor-lyra"]);
  const badges = () =>
    scene.children.list.filter(
      (object) => (object as Phaser.GameObjects.Image).texture?.key === status!.iconAssetId,
    );
  for (const actorId of scene.state.partyActorIds) scene.state.actorStatusEffectIds[actorId] = [status!.id];
  await play(2);
  expect(badges()).toHaveLength(2);
  scene.actionQueue.push("switch");
  await play(2);
  expect(badges()).toHaveLength(2);
  await debug.runCommands([{ type: "removeActor", actorId: "actor-tobble" }]);
  await play(2);
  expect(badges()).toHaveLength(1);
});

it("removes the event of a character who joins, also after a load, if the command says so", async () => {
  const joins: EventCommand = { type: "addActor", actorId: "actor-friend" };
  const project = fieldProject({}, [{ ...joins, leavesPlace: true }], [{ id: "event-other", x: 3 }]);
  const [hero] = project.database.actors;
  const actors = [hero!, { ...hero!, id: "actor-friend" }];
  const { scene, debug, playUntil } = await startWithoutWindow({
    ...project,
    database: { ...project.database, actors },
  });
  const standing = () => scene.world.eventVisuals.map(({ event }) => event.id);
  await debug.runCommands([joins]);
  expect(standing()).toEqual(["event-middle", "event-other"]);
  const { event } = scene.world.eventVisuals[0]!;
  await scene.eventSystem.runs.run(event, event.pages[0]!.commands);
  expect(standing()).toEqual(["event-other"]);
  saveGame(scene, 1);
  expect(loadSave(scene, 1)).toBe(true);
  await playUntil(() => scene.world.eventVisuals.length > 0, 200);
  expect(standing()).toEqual(["event-other"]);
});
