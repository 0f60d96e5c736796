import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { createNewSave, serializeSave } from "@halvane/shared/rules/save-data";
import { afterEach, expect, it, vi } from "vitest";
import { fakeStorage } from "../fixtures/fake-storage";
import { deletedSavesWarning, hasSaves, newestSave, slotCountOf, slotSummary } from "./saved-games";

afterEach(() => vi.unstubAllGlobals());

it.each([
  [
    "throws",
    () => {
      throw new Error("denied");
    },
  ],
  ["returns null", () => null],
  ["returns undefined", () => undefined],
])("finds no saves if the browser's storage %s", (_case, get) => {
  vi.stubGlobal("window", Object.defineProperty({}, "localStorage", { get }));
  const bundle = createSmallProject();
  expect(newestSave(bundle)).toBeUndefined();
  expect(slotSummary(bundle, 0)).toEqual({ kind: "empty" });
});

it("lists all saves after an update with fewer save slots", () => {
  const bundle = createSmallProject();
  const { id, settings } = bundle.manifest;
  const { startingMapId, startingPosition, startingActorId } = settings;
  const save = createNewSave(id, "1.0.0", startingMapId, startingPosition, startingActorId, 7);
  const { storage } = fakeStorage({ [`halvane:${id}:save:7`]: serializeSave(save) });
  vi.stubGlobal("window", { localStorage: storage });
  expect(settings.saveSlots).toBe(3);
  expect(slotCountOf(bundle)).toBe(8);
  expect(hasSaves(bundle)).toBe(true);
  expect(newestSave(bundle)?.slot).toBe(7);
});

const SAFARI = { vendor: "Apple Computer, Inc." };
const CHROME = { vendor: "Google Inc." };
const FOREIGN_PAGE = ["https://games.example"];

it.each<[where: string, browser: object, pagesAround: string[], forgets: string | undefined]>([
  ["Safari", SAFARI, [], "after a week"],
  ["a web app in the Dock", { ...SAFARI, standalone: true }, [], undefined],
  ["Safari, in another site's frame", SAFARI, FOREIGN_PAGE, "when closed"],
  ["Safari, in a frame of its own site", SAFARI, ["https://game.example"], "after a week"],
  ["Brave", { ...CHROME, brave: {} }, [], undefined],
  ["Brave, in another site's frame", { ...CHROME, brave: {} }, FOREIGN_PAGE, "when closed"],
  ["Chrome, in another site's frame", CHROME, FOREIGN_PAGE, undefined],
])("%s: warns if the browser deletes saves", (_where, navigator, ancestorOrigins, forgets) => {
  vi.stubGlobal("navigator", navigator);
  vi.stubGlobal("location", { origin: "https://game.example", ancestorOrigins });
  const warning = deletedSavesWarning();
  if (forgets) expect(warning).toContain(forgets);
  else expect(warning).toBeUndefined();
});
