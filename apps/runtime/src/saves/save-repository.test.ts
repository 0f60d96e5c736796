import { createNewSave, type SaveData } from "@halvane/shared/rules/save-data";
import { describe, expect, it } from "vitest";
import { fakeStorage } from "../fixtures/fake-storage";
import { RuntimeSaveRepository } from "./save-repository";

const KEY = "halvane:quest:save:0";
const BACKUP_KEY = `${KEY}.corrupt-2026-12-21T18-05-09-123Z`;

function createStorage(refuses?: (key: string) => boolean) {
  const { storage, values } = fakeStorage({}, refuses);
  return { values, saves: new RuntimeSaveRepository(storage, "quest", () => "2026-12-21T18:05:09.123Z") };
}

const saveIn = (slot: number, changes: Partial<SaveData> = {}): SaveData => ({
  ...createNewSave("quest", "1.0.0", "map-start", { x: 1, y: 2 }, "actor-hero", slot),
  ...changes,
});

describe("a saved game", () => {
  it("loads unchanged, and leaves no other keys in the storage", () => {
    const { saves, values } = createStorage();
    const save = saveIn(0, { currency: 12 });
    saves.save(save);
    expect(saves.load(0)).toEqual({ kind: "ok", save });
    expect([...values.keys()]).toEqual([KEY]);
    saves.delete(0);
    expect(saves.load(0)).toEqual({ kind: "empty" });
  });

  it.each([
    ["the storage refuses the temporary copy", `${KEY}.tmp`],
    ["the storage refuses the slot", KEY],
  ])("stays when %s", (_case, refusedKey) => {
    let isFull = false;
    const { saves, values } = createStorage((key) => isFull && key === refusedKey);
    const save = saveIn(0);
    saves.save(save);
    isFull = true;
    expect(() => saves.save(saveIn(0, { currency: 99 }))).toThrow("The storage is full.");
    expect(saves.load(0)).toEqual({ kind: "ok", save });
    expect([...values.keys()]).toEqual([KEY]);
  });

  it("stays when the new save is invalid", () => {
    const { saves, values } = createStorage();
    saves.save(saveIn(0));
    const before = new Map(values);
    expect(() => saves.save(saveIn(0, { partyActorIds: [] }))).toThrow();
    expect(values).toEqual(before);
  });
});

describe("a slot without a valid save", () => {
  it.each(["{ torn", "null", '{"schemaVersion":"2"}', '{"schemaVersion":1}'])(
    "moves %s to a backup key",
    (text) => {
      const { saves, values } = createStorage();
      values.set(KEY, text);
      expect(saves.load(0)).toEqual({ kind: "corrupt", slot: 0, backupKey: BACKUP_KEY });
      expect(values).toEqual(new Map([[BACKUP_KEY, text]]));
      expect([saves.load(0).kind, saves.hasBackups(0), saves.hasBackups(1)]).toEqual(["empty", true, false]);
    },
  );

  it("keeps its text if the backup can't be written", () => {
    const { saves, values } = createStorage((key) => key === BACKUP_KEY);
    values.set(KEY, "{ torn");
    expect(saves.load(0).kind).toBe("corrupt");
    expect(values.get(KEY)).toBe("{ torn");
  });

  const foreign = JSON.stringify({ ...saveIn(0), projectId: "another" });
  it.each(["{ torn", '{"schemaVersion":2}', foreign])(
    "backs up %s before a new save overwrites it",
    (text) => {
      const { saves, values } = createStorage();
      values.set(KEY, text);
      const save = saveIn(0);
      saves.save(save);
      expect(saves.load(0)).toEqual({ kind: "ok", save });
      expect(values.get(BACKUP_KEY)).toBe(text);
    },
  );

  it.each([false, true])(
    "restores the latest save that an earlier build moved to a backup key (storage full: %s)",
    (full) => {
      const { saves, values } = createStorage(() => full);
      const aside = (time: string, text: string) => values.set(`${KEY}.corrupt-2026-12-${time}`, text);
      const save = saveIn(0, { currency: 2 });
      aside("22T10", JSON.stringify(save));
      aside("21T10", JSON.stringify(saveIn(0, { currency: 1 })));
      aside("23T10", foreign);
      aside("24T10", "{ torn");
      const before = new Map(values);
      expect(saves.newest(1)).toEqual(save);
      expect(saves.load(0)).toEqual({ kind: "ok", save });
      expect(new Set(values.values())).toEqual(new Set(before.values()));
      expect(values.size).toBe(before.size);
    },
  );

  it("doesn't touch a save of a newer version", () => {
    const { saves, values } = createStorage();
    values.set(KEY, '{"schemaVersion":2}');
    expect(saves.load(0)).toEqual({ kind: "too-new", slot: 0, schemaVersion: 2 });
    expect(values.has(KEY)).toBe(true);
  });
});

it("finds the newest save, prefers the lower slot of two equally new ones, and ignores unreadable saves", () => {
  const { saves, values } = createStorage();
  const at = (slot: number, timestamp: string) => saves.save(saveIn(slot, { timestamp }));
  expect(saves.newest(5)).toBeUndefined();
  at(0, "2025-01-01T00:00:00.000Z");
  at(1, "2025-03-01T00:00:00.000Z");
  at(2, "2025-03-01T00:00:00.000Z");
  values.set("halvane:quest:save:3", "{ torn");
  at(4, "2025-02-01T00:00:00.000Z");
  at(5, "2026-01-01T00:00:00.000Z");
  expect(saves.newest(5)?.slot).toBe(1);
});
