import type { EventCommand } from "@halvane/shared/model/commands";
import { InstalledPluginSchema, PLUGIN_PERMISSIONS } from "@halvane/shared/model/plugins";
import { expect, it, vi } from "vitest";
import { fieldProject, starter, startField } from "../../fixtures/event-field";
import { startWithoutWindow } from "../../fixtures/game-without-window";
import type { KeyBinding } from "../../input/game-keys";
import { loadSave, saveGame } from "../save-slots";
import { worldLights } from "../sky";

const SECOND = 62;
const QUEST = "quest-first-defense";
const FOE = "enemy-crawler";
const HERO = "actor-hero";

const TRANSFER = { type: "transferPlayer", transition: "none", durationMs: 0 } as const;

const BOSS = { spriteAssetId: "asset-sprite-grave_warden-idle", animationSetId: "grave_warden" };
const TOWARDS_MIDDLE: [KeyBinding, number, number][] = [
  ["right", 8, 12],
  ["left", 16, 12],
  ["down", 12, 8],
  ["up", 12, 16],
];

it.each(TOWARDS_MIDDLE)("walking %s into a boss touches it once", async (key, x, y) => {
  const { scene, debug, playUntil, play } = await startField(BOSS);
  const ran = () => scene.state.inventory["item-herb"] ?? 0;
  debug.transfer(scene.state.currentMapId, x, y);
  await play(2);
  expect(ran()).toBe(0);
  scene.world.keys![key].isDown = true;
  expect(await playUntil(() => ran() > 0, 4 * SECOND)).toBe(true);
  // Continued contact counts as one touch.
  await play(SECOND);
  expect(ran()).toBe(1);
});

it.each(TOWARDS_MIDDLE)(
  "after walking %s, the player can talk to a boss only from nearby",
  async (key, x, y) => {
    const page = {
      ...starter.maps[0]!.events[0]!.pages[0]!,
      trigger: "interaction" as const,
      conditions: [],
    };
    const answer: EventCommand = { type: "showText", speaker: "", text: "Yes?" };
    const pages = [{ ...page, commands: [answer] }];
    // In pixels, the same range as 1.25 cells on a map with 16-pixel tiles.
    const { scene, debug, play, texts } = await startField({ ...BOSS, pages, interactionRange: 0.625 });
    debug.transfer(scene.state.currentMapId, x, y);
    await play(2);
    void scene.eventSystem.triggers.interact();
    await play(2);
    expect(texts).toEqual([]);
    scene.world.keys![key].isDown = true;
    await play(2 * SECOND);
    void scene.eventSystem.triggers.interact();
    await play(2);
    expect(texts).toEqual([answer.text]);
  },
);

const AROUND = [-2, -1, 0, 1, 2];

it.each([
  ["a guard", { spriteAssetId: "asset-sprite-guard" }, [".....", "..x..", ".x.x.", "..x..", "....."]],
  ["a boss", BOSS, [".....", ".xxx.", ".x.x.", ".xxx.", "....."]],
])("%s responds to a player in any cell next to its picture", async (_who, look, answers) => {
  const page = { ...starter.maps[0]!.events[0]!.pages[0]!, trigger: "interaction" as const, conditions: [] };
  const pages = [{ ...page, commands: [{ type: "showText", speaker: "", text: "Yes?" } as const] }];
  const { scene, debug, play, texts } = await startField({ ...look, pages });
  const answersFrom = async (dx: number, dy: number) => {
    debug.transfer(scene.state.currentMapId, 12 + dx, 12 + dy);
    await play(1);
    void scene.eventSystem.triggers.interact();
    await play(2);
    return texts.splice(0).length > 0 && (dx !== 0 || dy !== 0);
  };
  const seen: string[] = [];
  for (const dy of AROUND) {
    let row = "";
    for (const dx of AROUND) row += (await answersFrom(dx, dy)) ? "x" : ".";
    seen.push(row);
  }
  expect(seen).toEqual(answers);
});

it.each<[KeyBinding, number, number]>([
  ["up", 12, 15],
  ["down", 12, 9],
  ["right", 9, 12],
])("walking %s against an invisible door in a blocked cell opens it", async (key, x, y) => {
  const isWall = (column: number, row: number) => column === 12 && row === 12;
  const { scene, debug, playUntil, play } = await startField({}, [], [], isWall);
  const ran = () => scene.state.inventory["item-herb"] ?? 0;
  debug.transfer(scene.state.currentMapId, x, y);
  await play(SECOND);
  expect(ran()).toBe(0);
  scene.world.keys![key].isDown = true;
  expect(await playUntil(() => ran() > 0, 4 * SECOND)).toBe(true);
});

it("a door in a wall opens each time the player walks against it, but not when passing by", async () => {
  const isWall = (_: number, row: number) => row === 12;
  const { scene, debug, play } = await startField({}, [], [], isWall);
  const ran = () => scene.state.inventory["item-herb"] ?? 0;
  const walk = async (key: KeyBinding, frames: number) => {
    scene.world.keys![key].isDown = true;
    await play(frames);
    scene.world.keys![key].isDown = false;
    await play(2);
  };
  debug.transfer(scene.state.currentMapId, 11, 14);
  await walk("up", SECOND);
  while (scene.state.playerPosition.x < 12) await walk("right", 2);
  expect(ran()).toBe(0);
  await walk("up", SECOND);
  expect(ran()).toBe(1);
  await walk("up", SECOND);
  expect(ran()).toBe(2);
});

it("a player between two events touches each once", async () => {
  const guard = { spriteAssetId: "asset-sprite-guard" };
  const { scene, debug, play } = await startField(guard, [], [{ id: "event-neighbor", x: 13 }]);
  debug.transfer(scene.state.currentMapId, 12.5, 12);
  await play(SECOND);
  expect(scene.state.inventory["item-herb"]).toBe(2);
});

it("loading a game doesn't trigger the touch event at the player's position", async () => {
  const { scene, debug, notices, play } = await startField({});
  const { state } = scene;
  void debug.runCommands([{ ...TRANSFER, mapId: state.currentMapId, x: 12, y: 12 }]);
  await play(SECOND);
  saveGame(scene, 0);
  debug.transfer(state.currentMapId, 4, 4);
  expect(loadSave(scene, 0), notices.join()).toBe(true);
  await play(SECOND);
  expect(state.playerPosition).toMatchObject({ x: 12, y: 12 });
  expect(state.inventory["item-herb"]).toBeUndefined();
});

it("a game that starts in a doorway stays on its first map until the player walks into the door", async () => {
  const { startingPosition } = starter.manifest.settings;
  const outside = 20;
  const project = fieldProject(startingPosition);
  const [map] = project.maps;
  map!.events[0]!.pages[0]!.commands = [{ ...TRANSFER, mapId: map!.id, x: outside, y: 15 }];
  const { scene, play } = await startWithoutWindow(project);
  const { state, world } = scene;
  const walk = async (key: KeyBinding, time: number) => {
    world.keys![key].isDown = true;
    await play(time);
    world.keys![key].isDown = false;
  };
  await play(SECOND);
  expect(state.playerPosition).toMatchObject(startingPosition);
  await walk("down", SECOND);
  expect(state.playerPosition.x).toBe(startingPosition.x);
  await walk("up", 2 * SECOND);
  expect(state.playerPosition.x).toBe(outside);
});

it("a game that starts in a closed cell with only an exit leaves it at once", async () => {
  const { startingPosition } = starter.manifest.settings;
  const isStart = (x: number, y: number) => x === startingPosition.x && y === startingPosition.y;
  const project = fieldProject(startingPosition, [], [], (x, y) => x < 20 && !isStart(x, y));
  const [map] = project.maps;
  map!.events[0]!.pages[0]!.commands = [{ ...TRANSFER, mapId: map!.id, x: 20, y: 15 }];
  const { scene, play } = await startWithoutWindow(project);
  await play(SECOND);
  expect(scene.state.playerPosition.x).toBe(20);
});

it("a game can start with an event that prepares it and ends on another map", async () => {
  const { startingPosition } = starter.manifest.settings;
  const preparation: EventCommand[] = [{ ...TRANSFER, mapId: starter.maps[0]!.id, x: 20, y: 15 }];
  const { scene, play } = await startWithoutWindow(fieldProject(startingPosition, preparation));
  await play(SECOND);
  expect(scene.state.inventory["item-herb"]).toBe(1);
});

it("a restarted quest can be completed again and gives its reward again", async () => {
  const { scene, debug, play } = await startField({});
  const { state } = scene;
  const begin = () => debug.runCommands([{ type: "startQuest", questId: QUEST }]);
  const beatFoe = async () => {
    void debug.startBattle([FOE], "on-map");
    await play(2);
    debug.defeatEnemies();
    await play(2 * SECOND);
  };
  await begin();
  await beatFoe();
  expect(state.quests[QUEST]).toBe("complete");
  const { currency } = state;
  await begin();
  expect(state.quests[QUEST]).toBe("active");
  await beatFoe();
  expect(state.quests[QUEST]).toBe("complete");
  expect(state.currency).toBe(2 * currency);
});

it("an event saves to the last slot if the slot in its command no longer exists", async () => {
  const { scene, debug } = await startField({});
  await debug.runCommands([
    { type: "changeGold", operation: "set", amount: 77 },
    { type: "saveGame", slot: 50 },
    { type: "changeGold", operation: "set", amount: 1 },
  ]);
  expect(loadSave(scene, scene.bundle.manifest.settings.saveSlots - 1)).toBe(true);
  expect(scene.state.currency).toBe(77);
});

it("a condition sees a level that the same event has changed", async () => {
  const { scene, debug } = await startField({});
  await debug.runCommands([
    { type: "changeLevel", target: { kind: "actor", actorId: HERO }, operation: "set", amount: 5 },
    {
      type: "conditional",
      condition: { type: "actor-level", actorId: HERO, operator: ">=", level: 5 },
      thenCommands: [{ type: "changeGold", operation: "add", amount: 7 }],
      elseCommands: [],
    },
  ]);
  expect(scene.state.currency).toBe(7);
});

const light = { color: "#ffd08a", radius: 4, intensity: 1, flicker: 0 };

it("an event's light follows it into battle", async () => {
  const { scene, debug, playUntil } = await startField({ light });
  void debug.runCommands([{ type: "startBattle", enemyIds: [FOE], battleMode: "on-map" }], "event-middle");
  expect(await playUntil(() => scene.world.enemyVisuals.length > 0, SECOND)).toBe(true);
  const { x, y } = scene.world.enemyVisuals[0]!.object;
  expect(worldLights(scene)).toMatchObject([{ x, y }]);
});

it("a brazier gives light only while it burns", async () => {
  const [page] = starter.maps[0]!.events[0]!.pages;
  const lit = { type: "switch", switchId: "switch-guide-spoken", value: true } as const;
  const pages = [
    { ...page!, conditions: [], animationAction: "inactive" },
    { ...page!, conditions: [lit], animationAction: "active" },
  ];
  const { scene, debug } = await startField({ light, spriteAssetId: "asset-object-save-point", pages });
  expect(worldLights(scene)).toEqual([]);
  await debug.runCommands([{ ...lit, type: "setSwitch" }]);
  expect(worldLights(scene)).toHaveLength(1);
});

const WHILE_OFF = { type: "switch", switchId: "switch-guide-spoken", value: false } as const;
const GOES_AWAY = { type: "setSwitch", switchId: "switch-guide-spoken", value: true } as const;

const HIMSELF = { kind: "this-event" } as const;

it.each<[what: string, after: EventCommand[], isThere: boolean]>([
  ["stays invisible", [], false],
  [
    "isn't visible next to its own battle",
    [{ type: "startBattle", enemyIds: [FOE], battleMode: "on-map" }],
    false,
  ],
  [
    "stays invisible when it is moved",
    [{ type: "setEventLocation", target: HIMSELF, x: 14, y: 12, direction: "west" }],
    false,
  ],
  [
    "stays invisible on a move route",
    [
      {
        type: "setMoveRoute",
        target: HIMSELF,
        steps: [{ type: "move", direction: "east", distance: 1 }],
        repeat: false,
        skipIfBlocked: true,
        waitForCompletion: false,
      },
    ],
    false,
  ],
  ["reappears when its page is active again", [{ ...GOES_AWAY, value: false }], true],
])("an event that disappears when spoken to %s", async (_what, after, isThere) => {
  const [map] = starter.maps;
  const page = { ...map!.events[0]!.pages[0]!, trigger: "interaction" as const, conditions: [WHILE_OFF] };
  const { scene, debug, play } = await startField({
    spriteAssetId: "asset-sprite-guard",
    pages: [{ ...page, commands: [GOES_AWAY] }],
  });
  debug.transfer(scene.state.currentMapId, 12, 13);
  await play(2);
  void scene.eventSystem.triggers.interact();
  await play(2);
  void debug.runCommands(after, "event-middle");
  await play(2 * SECOND);
  const { object, shadow } = scene.world.eventVisuals[0]!;
  expect([object.visible, shadow?.visible]).toEqual([isThere, isThere]);
});

it("hitting two enemies in the same frame starts only one battle", async () => {
  const fights: EventCommand = { type: "startBattle", enemyIds: [FOE], battleMode: "on-map" };
  const others = [{ id: "event-other", x: 13 }];
  const { scene, play } = await startField({ spriteAssetId: "asset-sprite-guard" }, [fights], others);
  await play(2);
  const { triggers } = scene.eventSystem;
  triggers.provoke(() => true);
  triggers.provoke(() => true);
  await play(SECOND);
  expect(scene.world.enemyVisuals).toHaveLength(1);
  expect(scene.state.inventory["item-herb"]).toBe(1);
});

it("a plugin's event can start a battle of its own before another one", async () => {
  const fights: EventCommand = { type: "startBattle", enemyIds: [FOE], battleMode: "on-map" };
  const manifest = {
    id: "ambush",
    name: "Ambush",
    version: "1.0.0",
    engine: { minimumVersion: "0.0.1" },
    permissions: PLUGIN_PERMISSIONS,
    hooks: [{ hook: "battle-start", commonEventId: "common-ambush" }],
  };
  const { scene, debug, play } = await startWithoutWindow({
    ...starter,
    commonEvents: [{ ...starter.commonEvents[0]!, id: "common-ambush", commands: [fights] }],
    plugins: [InstalledPluginSchema.parse({ manifest })],
  });
  void debug.runCommands([fights]);
  await play(2);
  expect(scene.world).toMatchObject({ battleMode: "on-map", busy: false });
});

it("an arena battle that starts on arrival can be escaped, and starts again on the next visit", async () => {
  const [map] = starter.maps;
  const page = { ...map!.events[0]!.pages[0]!, trigger: "automatic" as const, conditions: [] };
  const fights: EventCommand = { type: "startBattle", enemyIds: [FOE], battleMode: "separate-arena" };
  const { scene, debug, play, playUntil } = await startField({ pages: [{ ...page, commands: [fights] }] });
  const { state, world } = scene;
  const isFighting = () => world.combat !== undefined;
  const getsAway = () => {
    debug.tryEscape();
    return !isFighting();
  };
  for (const _visit of [1, 2]) {
    expect(await playUntil(isFighting, 4 * SECOND)).toBe(true);
    expect(await playUntil(getsAway, 20 * SECOND)).toBe(true);
    await play(2 * SECOND);
    expect(world.battleMode).toBeUndefined();
    debug.transfer(state.currentMapId, 4, 4);
  }
});

const BACK: Partial<Record<KeyBinding, KeyBinding>> = {
  right: "left",
  left: "right",
  down: "up",
  up: "down",
};

it.each(TOWARDS_MIDDLE)(
  "after an escape from an enemy met while walking %s, the battle restarts only when the player comes back",
  async (key, x, y) => {
    const fights: EventCommand = { type: "startBattle", enemyIds: [FOE], battleMode: "separate-arena" };
    const { scene, debug, playUntil } = await startField({ spriteAssetId: "asset-sprite-guard" }, [fights]);
    const { world, state } = scene;
    const walk = async (way: KeyBinding, until: () => boolean) => {
      world.keys![way].isDown = true;
      const isDone = await playUntil(until, 2 * SECOND);
      world.keys![way].isDown = false;
      return isDone;
    };
    const isFighting = () => world.combat !== undefined;
    const away = () => Math.hypot(state.playerPosition.x - 12, state.playerPosition.y - 12);
    debug.transfer(state.currentMapId, x, y);
    expect(await walk(key, isFighting)).toBe(true);
    scene.battle.beginFinish("escape");
    await playUntil(() => !world.battleMode && !world.busy, 6 * SECOND);
    expect(await walk(key, isFighting), "keeps walking towards the enemy").toBe(false);
    expect(await walk(BACK[key]!, () => away() > 1.6 && !isFighting())).toBe(true);
    expect(await walk(key, isFighting), "comes back").toBe(true);
  },
);

it("a wandering enemy doesn't follow a player who has escaped", async () => {
  const fights: EventCommand = { type: "startBattle", enemyIds: [FOE], battleMode: "separate-arena" };
  const foe = { spriteAssetId: "asset-sprite-guard", movement: "approach" } as const;
  const { scene, debug, play, playUntil } = await startField(foe, [fights]);
  const { world, state } = scene;
  debug.transfer(state.currentMapId, 9, 12);
  expect(await playUntil(() => world.combat !== undefined, 4 * SECOND)).toBe(true);
  scene.battle.beginFinish("escape");
  await playUntil(() => !world.battleMode && !world.busy, 6 * SECOND);
  world.keys!.left.isDown = true;
  await play(SECOND);
  world.keys!.left.isDown = false;
  await play(2 * SECOND);
  expect(world.combat).toBeUndefined();
});

it("a follower behind a wall soon stands opposite the player, instead of walking on the spot", async () => {
  const follower = { ...BOSS, movement: "approach" } as const;
  const { scene, debug, play } = await startField(follower, [], [], (_, row) => row === 14);
  const { animations, eventVisuals } = scene.world;
  const played = vi.spyOn(animations!, "play");
  const action = () => played.mock.calls.findLast(([sprite]) => sprite === eventVisuals[0]!.object)?.[2];
  debug.transfer(scene.state.currentMapId, 13, 16);
  await play(SECOND / 2);
  expect(action()).toBe("walk");
  await play(3 * SECOND);
  expect(action()).toBe("idle");
});

it("an event that becomes invisible during its move route stays invisible", async () => {
  const { scene, debug, play } = await startField({ spriteAssetId: "asset-sprite-guard" });
  const [guard] = scene.world.eventVisuals;
  await debug.runCommands(
    [
      {
        type: "setMoveRoute",
        target: HIMSELF,
        steps: [{ type: "move", direction: "east", distance: 3 }],
        repeat: false,
        skipIfBlocked: true,
        waitForCompletion: false,
      },
      { type: "changeTransparency", target: HIMSELF, opacity: 0 },
    ],
    "event-middle",
  );
  const { x } = guard!.object;
  await play(20);
  expect(guard!.object.x).toBeGreaterThan(x);
  expect(guard!.object.alpha).toBe(0);
});

it("an arrival page can heal a defeated party before the game is over", async () => {
  const [map] = starter.maps;
  const party = { kind: "party" } as const;
  const page = { ...map!.events[0]!.pages[0]!, trigger: "map-enter" as const, conditions: [] };
  const { scene, debug, play } = await startField({
    pages: [{ ...page, commands: [{ type: "fullRecover", target: party }] }],
  });
  const { state, world } = scene;
  await play(2);
  const falls = { operation: "set", amount: 0, allowKnockout: true } as const;
  await debug.runCommands([{ type: "changeHp", target: party, ...falls }]);
  expect(state.actorHp[HERO]).toBe(0);
  debug.transfer(state.currentMapId, 4, 4);
  await play(2);
  expect(world.gameOver).toBe(false);
  expect(state.actorHp[HERO]).toBeGreaterThan(0);
});
