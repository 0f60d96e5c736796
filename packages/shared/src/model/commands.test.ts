import { describe, expect, it } from "vitest";
import { EventCommandSchema } from "./commands";
import { EventConditionSchema } from "./conditions";

const id = "some-id";
const target = { kind: "player" };
const actorTarget = { kind: "leader" };
const change = { target: actorTarget, operation: "add", amount: 1 };
const music = { pitch: 1, pan: 0, fadeInMs: 0 };

/** Every command: what must be given, and what is filled in. */
const COMMANDS: Record<string, [given: object, filled?: object]> = {
  showText: [{ speaker: "", text: "Hello" }],
  showChoices: [{ prompt: "", choices: [{ text: "Yes", commands: [] }] }],
  setSwitch: [{ switchId: id, value: true }],
  setVariable: [{ variableId: id, operation: "multiply", value: "x" }],
  conditional: [
    { condition: { type: "switch", switchId: id, value: true }, thenCommands: [], elseCommands: [] },
  ],
  loop: [{ commands: [], maximumIterations: 1 }],
  wait: [{ durationMs: 3_600_000 }],
  transferPlayer: [{ mapId: id, x: 0, y: 0 }],
  giveItem: [{ itemId: id, amount: 1 }],
  setMoveRoute: [
    { target, steps: [{ type: "walking", enabled: true }] },
    { repeat: false, skipIfBlocked: true, waitForCompletion: false },
  ],
  waitForMovement: [{}],
  setEventLocation: [{ target, x: 0, y: 0 }],
  jumpToPosition: [{ target, x: 0, y: 0 }],
  eraseEvent: [{}],
  changeTransparency: [{ target, opacity: 0.5 }],
  changePlayerFollowers: [{ visible: false }],
  gatherFollowers: [{}],
  setSelfSwitch: [{ key: "D", value: true }],
  fadeOut: [{}, { durationMs: 400 }],
  fadeIn: [{}, { durationMs: 400 }],
  tintScreen: [{}, { color: "#000000", opacity: 0.5, durationMs: 400 }],
  flashScreen: [{}, { color: "#ffffff", durationMs: 250 }],
  shakeScreen: [{}, { durationMs: 400, intensity: 0.5 }],
  showPicture: [
    { pictureId: "any label", assetId: id },
    { x: 0.5, y: 0.5, anchorX: 0.5, anchorY: 0.5, scale: 1, opacity: 1 },
  ],
  movePicture: [
    { pictureId: "any label" },
    { x: 0.5, y: 0.5, scale: 1, opacity: 1, durationMs: 400, waitForCompletion: false },
  ],
  erasePicture: [{ pictureId: "any label" }],
  scrollingText: [{ lines: [""] }, { speed: 1 }],
  scrollMap: [{ direction: "north" }, { distance: 5, speed: 4, waitForCompletion: true }],
  setWeather: [{ weather: "ash" }, { intensity: 0.5, durationMs: 1000 }],
  setTimeOfDay: [{ time: 1 }, { durationMs: 2000 }],
  setCameraZoom: [{}, { zoom: 1, durationMs: 600, waitForCompletion: false }],
  setCameraTarget: [{ target }],
  lockCameraToRegion: [{}, { regionId: 0 }],
  changeParallax: [{}, { speedX: 0.5, speedY: 0.5, repeatX: true, repeatY: false, opacity: 1 }],
  changeMapTile: [{ layerId: id, x: 0, y: 0, tileId: -1 }],
  changeGold: [{ operation: "set", amount: 0 }],
  changeHp: [change, { allowKnockout: false }],
  changeMp: [change],
  changeStats: [{ ...change, stat: "criticalChance", amount: -5 }],
  changeEquipment: [{ actorId: id, slotId: id }],
  changeSkills: [{ target: actorTarget, skillId: id, learn: true }],
  changeName: [{ actorId: id, name: "N" }],
  changeActorGraphic: [{ actorId: id }],
  removeActor: [{ actorId: id }],
  forceAction: [{ target: actorTarget, skillId: id }],
  changeStatusEffect: [{ target: actorTarget, statusEffectId: id, apply: true }],
  fullRecover: [{ target: actorTarget }],
  changeLevel: [change],
  changeExperience: [change],
  playBgm: [{ assetId: id }, { volume: 0.55, ...music }],
  fadeBgm: [{}, { durationMs: 1000 }],
  stopBgm: [{}],
  saveBgm: [{}],
  resumeBgm: [{}],
  playBgs: [{ assetId: id }, { volume: 0.4, ...music }],
  fadeBgs: [{}, { durationMs: 1000 }],
  playMe: [{ assetId: id }, { volume: 0.8, waitForCompletion: true }],
  label: [{ name: "here we are" }],
  jumpToLabel: [{ name: "here we are" }],
  breakLoop: [{}],
  exitEvent: [{}],
  whileLoop: [
    { condition: { type: "switch", switchId: id, value: true }, commands: [] },
    { maximumIterations: 1000 },
  ],
  enableSave: [{ enabled: true }],
  enableMenu: [{ enabled: true }],
  gameOver: [{}],
  returnToTitle: [{}],
  nameInput: [{ actorId: id }, { maximumLength: 12 }],
  numberInput: [{ variableId: id }, { digits: 4 }],
  startTimer: [{ seconds: 1 }],
  stopTimer: [{}],
  removeItem: [{ itemId: id, amount: 1 }],
  useItem: [{ itemId: id }],
  startBattle: [{ enemyIds: [id, id], battleMode: "on-map" }],
  callCommonEvent: [{ commonEventId: id }],
  startQuest: [{ questId: id }],
  completeQuest: [{ questId: id }],
  addActor: [{ actorId: id }],
  openShop: [{ title: "Shop", itemIds: [id] }],
  saveGame: [{ slot: 0 }],
  restoreParty: [{}],
  playSound: [{ assetId: id, volume: 1 }],
  comment: [{ text: "" }],
};

describe("EventCommandSchema", () => {
  it("knows 82 commands", () => {
    expect(Object.keys(COMMANDS)).toHaveLength(82);
  });

  it.each(Object.entries(COMMANDS))(
    "%s needs its fields, fills its defaults, drops the rest",
    (type, fields) => {
      const [given, filled = {}] = fields;
      expect(EventCommandSchema.parse({ type, ...given, note: 1 })).toEqual({ type, ...given, ...filled });
      for (const field of Object.keys(given)) {
        const lacking = { type, ...given, [field]: undefined };
        expect(EventCommandSchema.safeParse(lacking).success, field).toBe(false);
      }
    },
  );

  it.each([
    [{}],
    [{ type: "teleport" }],
    [{ type: "showChoices", prompt: "", choices: [] }],
    [{ type: "showChoices", prompt: "", choices: Array(13).fill({ text: "a", commands: [] }) }],
    [{ type: "showText", speaker: "", text: "" }],
    [{ type: "wait", durationMs: 3_600_001 }],
    [{ type: "changeGold", operation: "multiply", amount: 1 }],
    [{ type: "changeHp", ...change, amount: -5 }],
    [{ type: "startBattle", enemyIds: Array(51).fill(id), battleMode: "on-map" }],
    [{ type: "openShop", title: "S", itemIds: Array(101).fill(id) }],
    [{ type: "saveGame", slot: 100 }],
    [{ type: "numberInput", variableId: id, digits: 10 }],
    [{ type: "setMoveRoute", target, steps: Array(65).fill({ type: "walking", enabled: true }) }],
    [{ type: "showPicture", pictureId: "p", assetId: id, scale: 0 }],
    [{ type: "transferPlayer", mapId: id, x: 0.5, y: 0 }],
    [{ type: "scrollingText", lines: ["a".repeat(201)] }],
    [{ type: "scrollMap", direction: "north", speed: 0 }],
    [{ type: "lockCameraToRegion", regionId: 256 }],
    [{ type: "flashScreen", durationMs: 10_001 }],
    [{ type: "playBgm", assetId: id, pitch: 0.2 }],
  ])("refuses a command out of bounds (%#)", (command) => {
    expect(EventCommandSchema.safeParse(command).success).toBe(false);
  });

  it("fills defaults and locates faults inside nested lists", () => {
    const nested = (inner: object) => ({
      type: "conditional",
      condition: { type: "timer" },
      thenCommands: [
        {
          type: "loop",
          maximumIterations: 2,
          commands: [{ type: "showChoices", prompt: "", choices: [{ text: "a", commands: [inner] }] }],
        },
      ],
      elseCommands: [],
    });
    expect(EventCommandSchema.parse(nested({ type: "fadeOut" }))).toMatchObject(
      nested({ type: "fadeOut", durationMs: 400 }),
    );
    const { error } = EventCommandSchema.safeParse(nested({ type: "fadeOut", durationMs: "long" }));
    expect(error?.issues.map((issue) => issue.path)).toEqual([
      ["thenCommands", 0, "commands", 0, "choices", 0, "commands", 0, "durationMs"],
    ]);
  });
});

describe("EventConditionSchema", () => {
  it.each([
    [{ type: "actor-in-party", actorId: id }, { inParty: true }],
    [{ type: "actor-state", actorId: id, statusEffectId: id }, { afflicted: true }],
    [{ type: "timer", operator: "<" }, { running: true }],
    [{ type: "variable", variableId: id, operator: "=", value: false }, {}],
  ])("fills the defaults (%#)", (given, filled) => {
    expect(EventConditionSchema.parse({ ...given, note: 1 })).toEqual({ ...given, ...filled });
  });

  it.each([
    [{ type: "level" }],
    [{ type: "item", itemId: id, minimum: 0 }],
    [{ type: "gold", operator: "=", amount: 1_000_000_000 }],
    [{ type: "actor-level", actorId: id, operator: "=", level: 10_000 }],
    [{ type: "actor-level", actorId: id, operator: "==", level: 1 }],
    [{ type: "timer", seconds: 360_000 }],
    [{ type: "variable", variableId: id, operator: "=", value: null }],
    [{ type: "button-pressed", button: "menu" }],
  ])("refuses (%#)", (condition) => {
    expect(EventConditionSchema.safeParse(condition).success).toBe(false);
  });
});
