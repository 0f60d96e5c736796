import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { afterEach, expect, it, vi } from "vitest";
import { newestSave, slotSummary } from "./saved-games";

afterEach(() => vi.unstubAllGlobals());

it.each([
  [
    "throws",
    () => {
      throw new Error("denied");
    },
  ],
  ["answers null", () => null],
  ["answers nothing", () => undefined],
])("a game without saves begins where the browser's storage %s", (_case, get) => {
  vi.stubGlobal("window", Object.defineProperty({}, "localStorage", { get }));
  const bundle = createSmallProject();
  expect(newestSave(bundle)).toBeUndefined();
  expect(slotSummary(bundle, 0)).toEqual({ kind: "empty" });
});
