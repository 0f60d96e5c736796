import { expect, it } from "vitest";
import { shortcutLetter } from "./shortcut-letter";

function press(key: string, code: string, modifier?: "Alt" | "AltGraph") {
  const getModifierState = (name: string) => name === modifier;
  return shortcutLetter({ key, code, altKey: modifier === "Alt", getModifierState });
}

it.each([
  ["English", "s", "KeyS", "S"],
  ["English, Caps Lock", "S", "KeyS", "S"],
  ["French: the typed letter, wherever its key is", "a", "KeyQ", "A"],
  ["French: a symbol where others have a letter", ",", "KeyM", ","],
  ["Turkish", "ı", "KeyI", "I"],
  ["Russian", "ы", "KeyS", "S"],
  ["Russian, Caps Lock", "Я", "KeyZ", "Z"],
  ["Russian: a letter where others have a symbol", "ж", "Semicolon", undefined],
  ["Greek", "ψ", "KeyC", "C"],
  ["Hebrew", "ס", "KeyX", "X"],
  ["Arabic: two letters with one key", "لا", "KeyB", "B"],
  ["Thai: a mark above the previous letter", "ิ", "KeyB", "B"],
  ["a dead key", "Dead", "KeyE", undefined],
  ["an active input method", "Process", "KeyS", undefined],
  ["a named key", "Escape", "Escape", undefined],
])("finds the shortcut letter: %s", (_keyboard, key, code, letter) => {
  expect(press(key, code)).toBe(letter);
});

it.each([
  ["ſ", "KeyS", "AltGraph"],
  ["s", "KeyS", "AltGraph"],
  ["µ", "KeyM", "AltGraph"],
  ["s", "KeyS", "Alt"],
] as const)("returns no shortcut letter for %s on %s with %s", (key, code, modifier) => {
  expect(press(key, code, modifier)).toBeUndefined();
});
