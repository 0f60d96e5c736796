import { afterEach, expect, it, vi } from "vitest";
import { keyLetters, readKeyLetters } from "./key-letters";

afterEach(() => vi.unstubAllGlobals());

it.each<[whose: string, keyboard: Navigator["keyboard"], letters: string]>([
  ["nobody is told", undefined, "WASD"],
  [
    "a frame may not know",
    {
      getLayoutMap: async () => {
        throw new Error("denied");
      },
    },
    "WASD",
  ],
  [
    "a French player plays",
    {
      getLayoutMap: async () =>
        new Map([
          ["KeyW", "z"],
          ["KeyA", "q"],
        ]),
    },
    "ZQSD",
  ],
])("names the keys where %s", async (_whose, keyboard, letters) => {
  vi.stubGlobal("navigator", { keyboard });
  await readKeyLetters();
  expect(keyLetters("KeyW", "KeyA", "KeyS", "KeyD")).toBe(letters);
});
