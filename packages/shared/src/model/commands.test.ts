/*
 * Tests the schemas of event commands and conditions. Valid commands come from the
 * `COMMAND_FIELDS` fixture, which maps a command type to the fields it requires and, if it has
 * any, the defaults that parsing adds. Tables of invalid values then probe the limits, often one
 * step past a bound, and a nested command checks that defaults and error paths work through
 * several levels.
 */
import { describe, expect, it } from "vitest";
import { COMMAND_FIELDS } from "../fixtures/command-fields";
import { EventCommandSchema } from "./commands";
import { EventConditionSchema } from "./conditions";

const id = "some-id";
const target = { kind: "player" };
/**
 * Spread before the field under test, so that a later `amount: -5` replaces the valid amount.
 */
const change = { target: { kind: "leader" }, operation: "add", amount: 1 };

describe("EventCommandSchema", () => {
  // Counts the fixture's entries: 7 flow, 26 game, 12 actor, 9 map, 15 screen, 9 audio and 4
  // nesting commands. A new command needs an entry there and a higher number here.
  it("has 82 commands", () => {
    expect(Object.keys(COMMAND_FIELDS)).toHaveLength(82);
  });

  it.each(Object.entries(COMMAND_FIELDS))(
    "%s requires its fields, fills in defaults and drops unknown fields",
    (type, fields) => {
      const [given, filled = {}] = fields;
      // No command has a `note` field, so the comparison fails if parsing keeps it.
      expect(EventCommandSchema.parse({ type, ...given, note: 1 })).toEqual({ type, ...given, ...filled });
      for (const field of Object.keys(given)) {
        // A required field rejects `undefined`, whereas an optional field or one with a default
        // accepts it. The fixture's first object must therefore hold required fields only.
        const lacking = { type, ...given, [field]: undefined };
        expect(EventCommandSchema.safeParse(lacking).success, field).toBe(false);
      }
    },
  );

  // A new case should break one rule only, or it's rejected for another reason and proves nothing
  // about the limit. The 13 choices, for example, are valid one by one but exceed the maximum of
  // 12.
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
  ])("rejects an invalid command (%#)", (command) => {
    expect(EventCommandSchema.safeParse(command).success).toBe(false);
  });

  it("fills in defaults and reports the path of issues in nested lists", () => {
    // Puts `inner` in a choice, inside a loop, inside a conditional.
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
    // Not `toEqual`, because the timer condition also gains `running: true`, which the expected
    // value lacks.
    expect(EventCommandSchema.parse(nested({ type: "fadeOut" }))).toMatchObject(
      nested({ type: "fadeOut", durationMs: 400 }),
    );
    const { error } = EventCommandSchema.safeParse(nested({ type: "fadeOut", durationMs: "long" }));
    // Exactly one issue is expected, since the union reports only on the schema that `type`
    // selects.
    expect(error?.issues.map((issue) => issue.path)).toEqual([
      ["thenCommands", 0, "commands", 0, "choices", 0, "commands", 0, "durationMs"],
    ]);
  });
});

describe("EventConditionSchema", () => {
  // The second object holds what parsing adds. The last case shows that `false` is a value and
  // doesn't count as missing.
  it.each([
    [{ type: "actor-in-party", actorId: id }, { inParty: true }],
    [{ type: "actor-state", actorId: id, statusEffectId: id }, { afflicted: true }],
    [{ type: "timer", operator: "<" }, { running: true }],
    [{ type: "variable", variableId: id, operator: "=", value: false }, {}],
  ])("fills in defaults (%#)", (given, filled) => {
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
  ])("rejects an invalid condition (%#)", (condition) => {
    expect(EventConditionSchema.safeParse(condition).success).toBe(false);
  });
});
