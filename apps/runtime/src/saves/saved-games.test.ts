import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { afterEach, expect, it, vi } from "vitest";
import { deletedSavesWarning, newestSave, slotSummary } from "./saved-games";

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
