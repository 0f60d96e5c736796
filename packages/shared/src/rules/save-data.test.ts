import { describe, expect, it } from "vitest";
import { HalvError } from "../model/halv-error";
import { isEnemyDefeated, recordDefeatedEnemy } from "./defeated-enemies";
import { createNewSave, deserializeSave, SaveDataSchema, serializeSave } from "./save-data";

const newSave = () => createNewSave("game", "1.0", "map", { x: 1, y: 2.5 }, "hero", 3);

const LATER_FIELDS = [
  "hotbarItemIds",
  "screenTint",
  "weather",
  "timeOfDay",
  "mapTileChanges",
  "actorStatBonuses",
  "actorLearnedSkillIds",
  "actorForgottenSkillIds",
  "actorNames",
  "actorSpriteAssetIds",
  "actorPortraitAssetIds",
  "defeatedEnemiesByMap",
  "mapTrack",
  "ambienceTrack",
  "pictures",
  "movedEvents",
  "erasedEventIds",
  "playerDirection",
] as const;

describe("serializeSave and deserializeSave", () => {
  it("read a save back unchanged", () => {
    const save = newSave();
    save.selfSwitches["map:event:A"] = true;
    save.inventory.constructor = 2 as never;
    save.hotbarItemIds = [null, "potion"];
    expect(deserializeSave(serializeSave(save))).toEqual(save);
  });

  it("fill in fields missing from older saves, and drop unknown ones", () => {
    const old: Record<string, unknown> = { ...newSave(), luck: 1 };
    for (const field of LATER_FIELDS) delete old[field];
    const { actionSkillIds: _, ...hero } = newSave().actorState.hero!;
    old.actorState = { hero: { ...hero, luck: 1 } };
    expect(deserializeSave(JSON.stringify(old))).toEqual({ ...newSave(), timestamp: old.timestamp });
  });

  it.each([
    ["a newer format", { schemaVersion: 2 }],
    ["a slot above the maximum", { slot: 100 }],
    ["a fractional slot", { slot: 2.5 }],
    ["a hotbar with too many slots", { hotbarItemIds: Array(13).fill(null) }],
    ["an item id with a space", { inventory: { "a b": 1 } }],
    ["a fractional item count", { inventory: { a: 1.5 } }],
    ["an invalid key of a defeated enemy", { defeatedPersistentEnemies: ["map:event"] }],
    ["a time with an offset", { timestamp: "2024-05-01T12:00:00+02:00" }],
    ["an empty party", { partyActorIds: [] }],
  ])("reject a save with %s", (_, change) => {
    expect(SaveDataSchema.safeParse({ ...newSave(), ...change }).success).toBe(false);
  });

  it.each(["", "{", "null", "[]", JSON.stringify({ ...newSave(), currency: -1 })])(
    "report damaged text: %s",
    (text) => {
      let failure: unknown;
      try {
        deserializeSave(text);
      } catch (error) {
        failure = error;
      }
      expect(failure).toBeInstanceOf(HalvError);
      expect(failure).toMatchObject({
        code: "INVALID_SAVE",
        message: "This save file is invalid or damaged.",
        suggestion: "Choose another slot or restore an earlier save.",
        details: expect.stringMatching(/./),
      });
    },
  );
});

describe("defeated enemies", () => {
  it("are still alive on a copy of their map", () => {
    const save = newSave();
    recordDefeatedEnemy(save, "map", "boss");
    recordDefeatedEnemy(save, "map", "boss");
    expect(save.defeatedPersistentEnemies).toEqual(["boss"]);
    expect(isEnemyDefeated(save, "map", "boss")).toBe(true);
    expect(isEnemyDefeated(save, "map-copy", "boss")).toBe(false);
    recordDefeatedEnemy(save, "map-copy", "boss");
    expect(isEnemyDefeated(save, "map-copy", "boss")).toBe(true);
    expect(deserializeSave(serializeSave(save))).toEqual(save);
  });

  it("are defeated on every map if an old save doesn't name maps", () => {
    const save = { ...newSave(), defeatedPersistentEnemies: ["boss"] };
    expect(isEnemyDefeated(save, "map", "boss")).toBe(true);
    expect(isEnemyDefeated(save, "map", "other")).toBe(false);
  });
});
