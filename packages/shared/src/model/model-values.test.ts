/*
 * Checks the shared model values through their schemas and helpers: identifiers, directions, event
 * values, stats, versions and errors. Most tests feed accepted and rejected values to a schema,
 * with the rejected ones just past a limit. Others cover what parsing does beyond accepting, such
 * as filling in defaults, dropping unknown keys and naming the faulty path.
 */
import { describe, expect, it } from "vitest";
import type { z } from "zod";
import { DIRECTION_VECTORS_8, directionVector8, ENGINE_DIRECTIONS_8 } from "./directions";
import { ElementDefinitionSchema, ElementRatesSchema } from "./elements";
import {
  MapTileChangeSchema,
  MoveRouteStepSchema,
  MoveTargetSchema,
  ScreenTintSchema,
  selfSwitchKey,
  WeatherStateSchema,
} from "./event-values";
import { PartyFormationSchema } from "./formations";
import { HalvError } from "./halv-error";
import { HexColorSchema, IdentifierSchema, TimestampSchema, VersionSchema } from "./identifiers";
import {
  boundStatModifier,
  ExperienceCurveSchema,
  STAT_KEYS,
  StatCurveSchema,
  StatModifiersSchema,
  StatsSchema,
} from "./stats";
import { compareVersions, isNewerVersion, parseVersion } from "./versions";

/**
 * Valid input has no error object, so the fallback makes the result an empty list instead of
 * undefined.
 */
function messages(schema: z.ZodType, value: unknown): string[] {
  return schema.safeParse(value).error?.issues.map((issue) => issue.message) ?? [];
}

describe("identifiers, colors and timestamps", () => {
  // Each row pairs a schema with texts to accept and texts to reject. "a\n" matters because a line
  // break at the end is easy to let through. February 29 is valid in 2024 but not in 2025, which
  // the pattern alone can't tell, so it tests the date check behind it.
  it.each([
    [
      IdentifierSchema,
      ["a", "9Lives.x_y-z", "a".repeat(80)],
      [".a", "-a", "_a", "a b", "a/b", "a:b", "é", "a\n"],
    ],
    [VersionSchema, ["1", "1.2.0", "1.2.0-beta.1-x"], ["v1", "1.0+x", "1..2", "1.", " 1", "1-", "1\n"]],
    [HexColorSchema, ["#aBc012"], ["aabbcc", "#abc", "#aabbccdd", "red"]],
    [
      TimestampSchema,
      ["2024-02-29T23:59Z", "2025-01-02T03:04:05Z", "2025-01-02T03:04:05.123456Z"],
      [
        "2025-02-29T00:00Z",
        "2025-01-02T03:04:05+01:00",
        "2025-01-02T03:04:05",
        "2025-01-02T24:00Z",
        "2025-1-2T00:00Z",
        "2025-01-02T03:04:60Z",
      ],
    ],
  ])("accepts valid texts and rejects others (%#)", (schema, good, bad) => {
    // The second argument names the text in the failure message, as one test covers many texts.
    for (const text of good) expect(schema.safeParse(text).success, text).toBe(true);
    for (const text of bad) expect(schema.safeParse(text).success, text).toBe(false);
  });

  it("reports each problem of an identifier once", () => {
    // An empty text breaks both the minimum length and the pattern, so there are two messages, the
    // pattern's second. The text of 81 letters matches the pattern and breaks just the maximum.
    expect(messages(IdentifierSchema, "")).toHaveLength(2);
    expect(messages(IdentifierSchema, "")[1]).toBe("Use letters, numbers, dots, dashes, or underscores.");
    expect(messages(IdentifierSchema, "a".repeat(81))).toHaveLength(1);
    expect(messages(VersionSchema, "v1")).toEqual(["Expected a version like 1.2.0."]);
  });
});

describe("directions", () => {
  it("gives every direction a unit vector that matches its angle", () => {
    for (const direction of ENGINE_DIRECTIONS_8) {
      const { x, y, angleDegrees } = directionVector8(direction);
      const radians = (angleDegrees * Math.PI) / 180;
      // The comparison is approximate because the cosine of 90 degrees comes out as a tiny number
      // instead of 0.
      expect(x).toBeCloseTo(Math.cos(radians), 12);
      expect(y).toBeCloseTo(Math.sin(radians), 12);
    }
    // Compares the order too, so the table's keys must follow the list of directions.
    expect(Object.keys(DIRECTION_VECTORS_8)).toEqual([...ENGINE_DIRECTIONS_8]);
  });
});

describe("event values", () => {
  it("keys self switches by map and event", () => {
    expect(selfSwitchKey("Map 1", "event", "B")).toBe("Map 1:event:B");
  });

  it("fills in the defaults of tints, weather and steps", () => {
    expect(ScreenTintSchema.parse({})).toEqual({ color: "#000000", opacity: 0 });
    expect(WeatherStateSchema.parse({})).toEqual({ kind: "none", intensity: 0.5 });
    expect(MoveRouteStepSchema.parse({ type: "move", direction: "forward" })).toEqual({
      type: "move",
      direction: "forward",
      distance: 1,
    });
    // The extra `eventId` doesn't make parsing fail. It is dropped, because the player variant has
    // no such field.
    expect(MoveTargetSchema.parse({ kind: "player", eventId: "x" })).toEqual({ kind: "player" });
  });

  it.each([
    [MoveRouteStepSchema, { type: "move", direction: "north", distance: 0.2 }],
    [MoveRouteStepSchema, { type: "wait", durationMs: 60_001 }],
    [MoveRouteStepSchema, { type: "speed", value: 0.5 }],
    [MoveRouteStepSchema, { type: "graphic" }],
    [MoveTargetSchema, { kind: "event" }],
    [WeatherStateSchema, { kind: "hail" }],
    [MapTileChangeSchema, { layerId: "l", x: 0, y: 0, tileId: -2 }],
  ])("rejects values out of range (%#)", (schema, value) => {
    expect(schema.safeParse(value).success).toBe(false);
  });
});

describe("stats", () => {
  // A valid set that the cases below change one field at a time, so a rejection can come only from
  // that field. Movement speed may be a fraction, while the case with an attack of 1.5 must fail.
  const stats = {
    maxHp: 1,
    maxMp: 0,
    attack: 1,
    defense: 1,
    magicAttack: 1,
    magicDefense: 1,
    agility: 1,
    movementSpeed: 1.5,
    criticalChance: 1,
    criticalDamage: 1,
  };

  it("rejects stats and modifiers outside their ranges", () => {
    expect(StatsSchema.parse(stats)).toEqual(stats);
    for (const change of [
      { maxHp: 0 },
      { attack: 1.5 },
      { criticalChance: 1.01 },
      { criticalDamage: 0.5 },
      { agility: undefined },
    ]) {
      expect(StatsSchema.safeParse({ ...stats, ...change }).success).toBe(false);
    }
    // The unknown "luck" is dropped without an error, and a modifier may be negative.
    expect(StatModifiersSchema.parse({ attack: -5, luck: 3 })).toEqual({ attack: -5 });
    expect(StatModifiersSchema.safeParse({ criticalChance: -1.01 }).success).toBe(false);
  });

  it("clamps modifiers to the range that a save accepts", () => {
    for (const key of STAT_KEYS) {
      for (const value of [99_999_999, -99_999_999]) {
        // Shows first that the raw value is out of range. Without this, the next check could pass
        // even if `boundStatModifier` returned its input unchanged. Both signs are tried to cover
        // both limits of each stat.
        expect(StatModifiersSchema.safeParse({ [key]: value }).success).toBe(false);
        expect(StatModifiersSchema.safeParse({ [key]: boundStatModifier(key, value) }).success).toBe(true);
      }
    }
  });

  it("fills in the defaults of curves, elements and formations", () => {
    expect(ExperienceCurveSchema.parse({})).toEqual({
      base: 30,
      extra: 20,
      accelerationA: 30,
      accelerationB: 30,
    });
    // A curve may fall: the value at the minimum is larger than the one at the maximum here.
    expect(StatCurveSchema.parse({ atMinimum: 9, atMaximum: 1 }).exponent).toBe(1);
    expect(ElementDefinitionSchema.parse({ id: "e", name: "E", key: "e" }).color).toBe("#d8d3c6");
    const formation = { id: "f", name: "F" };
    const first = PartyFormationSchema.parse(formation);
    // Adds to the first result's list to show that the default list isn't shared. Otherwise the
    // next parse would return one offset.
    first.offsets.push({ x: 0, y: 0 });
    expect(PartyFormationSchema.parse(formation).offsets).toEqual([]);
  });

  it("reports an invalid element rate at its key", () => {
    // 10 is still allowed and 10.5 isn't. The path must hold the element's key, so that a message
    // can point to the faulty rate.
    expect(ElementRatesSchema.safeParse({ fire: 0, ice: 10 }).success).toBe(true);
    expect(ElementRatesSchema.safeParse({ "": 1 }).success).toBe(false);
    expect(ElementRatesSchema.safeParse({ fire: 10.5 }).error?.issues[0]?.path).toEqual(["fire"]);
  });
});

describe("versions", () => {
  it("parses any text", () => {
    // Spaces and a leading "v" are ignored, and a part that isn't a number counts as 0. Only the
    // first hyphen starts the pre-release, so "2-a" stays in one piece.
    expect(parseVersion(" v1.x.3-beta.2-a ")).toEqual({ release: [1, 0, 3], prerelease: ["beta", "2-a"] });
    expect(parseVersion("")).toEqual({ release: [0], prerelease: [] });
  });

  it("sorts releases and pre-releases", () => {
    // Numeric parts compare as numbers, so 2 comes before 10 and 1.0.1 before 1.10. In
    // pre-releases, numbers come before words and a shorter list before a longer one that starts
    // the same. A release follows all its pre-releases.
    const ascending = [
      "0.9",
      "1.0.0-2",
      "1.0.0-10",
      "1.0.0-alpha",
      "1.0.0-alpha.1",
      "1.0.0-alpha.beta",
      "1.0.0",
      "1.0.1",
      "1.10",
    ];
    // Compares each version with every other in both directions, and with itself. The expected
    // sign comes from the positions: index 1 against index 2 gives -1, and the same index gives 0.
    for (const [left, leftVersion] of ascending.entries()) {
      for (const [right, rightVersion] of ascending.entries()) {
        expect(compareVersions(leftVersion, rightVersion), `${leftVersion} ${rightVersion}`).toBe(
          Math.sign(left - right),
        );
      }
    }
    // A missing part counts as 0, and the prefix may be a capital "V".
    expect(compareVersions("V1.2", "1.2.0")).toBe(0);
    expect(isNewerVersion("1.2.0", "1.2.0-rc")).toBe(true);
  });
});

describe("HalvError", () => {
  it("keeps its arguments, and has details only if they are given", () => {
    const error = new HalvError("MISSING_FILE", "Gone.", "Look again.");
    expect(error).toBeInstanceOf(Error);
    // The spread copies only enumerable fields of the object itself. The message isn't enumerable,
    // so it is absent here, while `name` is a class field and appears.
    expect({ ...error }).toEqual({
      name: "HalvError",
      code: "MISSING_FILE",
      suggestion: "Look again.",
    });
    // `toEqual` ignores keys whose value is undefined, so the absence of `details` needs a check
    // of its own.
    expect("details" in error).toBe(false);
    expect(new HalvError("INVALID_SAVE", "a", "b", "c").details).toBe("c");
  });
});
