import { afterEach, describe, expect, it, vi } from "vitest";
import { keyLetters, placeOfKey, readKeyLetters } from "./key-letters";

afterEach(() => vi.unstubAllGlobals());

async function sitAt(language: string, layout?: Record<string, string>): Promise<void> {
  const getLayoutMap = async () => {
    if (!layout) throw new Error("denied");
    return new Map(Object.entries(layout));
  };
  vi.stubGlobal("navigator", { language, keyboard: { getLayoutMap } });
  await readKeyLetters();
}

describe("the names of keys", () => {
  it.each<[whose: string, language: string, layout: Record<string, string> | undefined, letters: string]>([
    ["an American player", "en-US", undefined, "WASD M Z"],
    ["a French one", "fr-FR", undefined, "ZQSD “,” W"],
    ["a Canadian one who writes French", "fr-CA", undefined, "WASD M Z"],
    ["an Austrian one", "de-AT", undefined, "WASD M Y"],
    ["a French one whose browser tells", "en-US", { KeyW: "z", KeyA: "q" }, "ZQSD M Z"],
    ["a German one with an American keyboard", "de", { KeyZ: "z" }, "WASD M Z"],
  ])("are those of %s", async (_whose, language, layout, letters) => {
    await sitAt(language, layout);
    const named = [keyLetters("KeyW", "KeyA", "KeyS", "KeyD"), keyLetters("KeyM"), keyLetters("KeyZ")];
    expect(named.join(" ")).toBe(letters);
  });

  it("without a browser's word are the American ones", async () => {
    vi.stubGlobal("navigator", { language: "en" });
    await readKeyLetters();
    expect(keyLetters("KeyW")).toBe("W");
  });
});

it.each([
  ["KeyW", "z", "KeyW"],
  ["", "z", "KeyW"],
  ["", "Z", "KeyW"],
  ["", "e", "KeyE"],
  ["", "3", "Digit3"],
  ["", " ", "Space"],
  ["", "Shift", "ShiftLeft"],
  ["", "ArrowUp", "ArrowUp"],
  ["", "Unidentified", "Unidentified"],
])("takes %j that writes %j on a French keyboard for %s", async (code, key, place) => {
  await sitAt("fr");
  expect(placeOfKey({ code, key })).toBe(place);
});
