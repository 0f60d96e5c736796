import { afterEach, describe, expect, it, vi } from "vitest";
import { keyLetters, physicalKey, readKeyLetters } from "./key-letters";

afterEach(() => vi.unstubAllGlobals());

async function sitAt(language: string, layout?: Record<string, string>): Promise<void> {
  const getLayoutMap = async () => {
    if (!layout) throw new Error("denied");
    return new Map(Object.entries(layout));
  };
  vi.stubGlobal("navigator", { language, keyboard: { getLayoutMap } });
  await readKeyLetters();
}

describe("key letters", () => {
  it.each<[whose: string, language: string, layout: Record<string, string> | undefined, letters: string]>([
    ["an American player", "en-US", undefined, "WASD M Z"],
    ["a French player", "fr-FR", undefined, "ZQSD “,” W"],
    ["a French-speaking Canadian", "fr-CA", undefined, "WASD M Z"],
    ["an Austrian player", "de-AT", undefined, "WASD M Y"],
    ["a French player whose browser reports the layout", "en-US", { KeyW: "z", KeyA: "q" }, "ZQSD M Z"],
    ["a German player with an American keyboard", "de", { KeyZ: "z" }, "WASD M Z"],
  ])("match the keyboard of %s", async (_whose, language, layout, letters) => {
    await sitAt(language, layout);
    const named = [keyLetters("KeyW", "KeyA", "KeyS", "KeyD"), keyLetters("KeyM"), keyLetters("KeyZ")];
    expect(named.join(" ")).toBe(letters);
  });

  it("are the American ones in an English browser that can't report a layout", async () => {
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
])("reads code %j with key %j on a French keyboard as %s", async (code, key, place) => {
  await sitAt("fr");
  expect(physicalKey({ code, key })).toBe(place);
});
