import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { useEditorStore } from "../store/editor-store";
import { duplicateCurrentMap } from "./editing-actions";
import { deleteMap, duplicateMap } from "./map-actions";

const store = useEditorStore.getState;
const maps = () => store().openedProject!.bundle.maps;

beforeEach(() => {
  vi.stubGlobal("window", { confirm: () => true });
  store().loadProject({ rootPath: "/willow", bundle: createSmallProject(), recoveryAvailable: false });
});
afterEach(() => vi.unstubAllGlobals());

it("gives the events and pages of a copied map ids of their own, and opens the copy", () => {
  const source = maps()[0]!;
  duplicateMap(source.id);
  const copy = maps().at(-1)!;
  const ids = (map: typeof source) =>
    map.events.flatMap((event) => [event.id, ...event.pages.map((page) => page.id)]);
  expect(copy.name).toBe(`${source.name} Copy`);
  expect(new Set([...ids(source), ...ids(copy)]).size).toBe(2 * ids(source).length);
  expect(copy.events.map(({ name, x, y }) => ({ name, x, y }))).toEqual(
    source.events.map(({ name, x, y }) => ({ name, x, y })),
  );
  expect(store().activeMapId).toBe(copy.id);
});

it("keeps the ids and the open map when the menu duplicates the current one", () => {
  const source = maps()[0]!;
  duplicateCurrentMap();
  expect(maps().at(-1)).toEqual({
    ...source,
    id: expect.not.stringMatching(source.id),
    name: `${source.name} Copy`,
  });
  expect(store().activeMapId).toBe(source.id);
});

it("deletes a map with its tab, but never the last one", () => {
  const [first, second] = maps();
  deleteMap(first!.id);
  expect(store()).toMatchObject({ activeMapId: second!.id, openTabs: [{ resourceId: second!.id }] });
  deleteMap(second!.id);
  expect(maps()).toHaveLength(1);
  store().undo();
  expect(maps().map((map) => map.id)).toEqual([first!.id, second!.id]);
});
