import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { beforeEach, expect, it, vi } from "vitest";
import { DATABASE_CATEGORIES } from "../../store/database-categories";
import { useEditorStore } from "../../store/editor-store";
import { createRecord, deleteRecord, duplicateRecord } from "./record-actions";
import { listedRecords, selectedRecord } from "./record-order";

const store = useEditorStore.getState;
const records = (list: (typeof DATABASE_CATEGORIES)[number]["id"]) =>
  store().openedProject!.bundle.database[list];

beforeEach(() => {
  store().loadProject({ rootPath: "/willow", bundle: createSmallProject(), recoveryAvailable: false });
});

it.each(DATABASE_CATEGORIES)("creates, duplicates and deletes $id, each as one undo step", (category) => {
  const before = records(category.id);
  const selected = () =>
    selectedRecord<{ id: string; name: string }>(
      records(category.id),
      category.selection,
      store().inspectorSelection,
    )!;
  createRecord(category);
  const created = selected();
  duplicateRecord(category, records(category.id).at(-1)!);
  const copy = selected();
  expect(copy).toEqual({ ...created, id: copy.id, name: `${created.name} Copy` });
  for (const { id } of [created, copy]) expect(id).toMatch(new RegExp(`^${category.idPrefix}-`));

  const confirm = vi.fn(() => false);
  vi.stubGlobal("window", { confirm, halvane: { renewFocus() {} } });
  deleteRecord(category, copy);
  expect(records(category.id)).toHaveLength(before.length + 2);
  confirm.mockReturnValue(true);
  deleteRecord(category, copy);
  vi.unstubAllGlobals();
  expect(records(category.id).at(-1)).toBe(records(category.id).find(({ id }) => id === created.id));
  expect(selected()).toBe(records(category.id)[0]);
  const steps = ["Create", "Duplicate", "Delete"].map((verb) => `${verb} database entry`);
  expect(store().historyPast.map(({ label }) => label)).toEqual(steps);
  for (const _ of steps) store().undo();
  expect(records(category.id)).toBe(before);
});

it.each(DATABASE_CATEGORIES)("duplicates a record in $id whose name has the maximum length", (category) => {
  createRecord(category);
  const created = records(category.id).at(-1)!;
  const longest = { actors: 80, elements: 60, formations: 60 }[category.id as string] ?? 120;
  duplicateRecord(category, { ...created, name: "n".repeat(longest) });
  const { name } = records(category.id).at(-1)!;
  expect([name.length, name.slice(-6)]).toEqual([longest, "n Copy"]);
});

it("sorts records by name and filters them by the search text", () => {
  const named = ["Bat", "ant", "Élan", "bat", "Eel", "Elf 10", "Elf 9"].map((name, index) => ({
    id: String(index),
    name,
  }));
  expect(listedRecords(named, "").map(({ name }) => name)).toEqual([
    "ant",
    "bat",
    "Bat",
    "Eel",
    "Élan",
    "Elf 9",
    "Elf 10",
  ]);
  expect(listedRecords(named, "AT").map(({ id }) => id)).toEqual(["3", "0"]);
  expect(listedRecords(named, "bat ")).toEqual([]);
});

it("shows the hero or the first record if the selection is of a different kind, but no record if the selected one was deleted", () => {
  const actors = [
    { id: "a", name: "A" },
    { id: "b", name: "B" },
  ];
  expect(selectedRecord(actors, "actor", { type: "enemy", id: "b" })).toBe(actors[0]);
  expect(selectedRecord(actors, "actor", { type: "enemy", id: "a" }, "b")).toBe(actors[1]);
  expect(selectedRecord(actors, "actor", { type: "actor", id: "b" })).toBe(actors[1]);
  expect(selectedRecord(actors, "actor", { type: "actor", id: "gone" })).toBeUndefined();
});
