import { defaultWidgetStyle } from "@halvane/shared/gui/screen-templates";
import { parseAssetBinding } from "@halvane/shared/model/gui";
import { expect, it } from "vitest";
import { barFraction, resolveBindingFraction, resolveBindingText } from "./hud-bindings";

const source = { actorName: "Ada", hp: 12.2, maxHp: 40, mp: 5, maxMp: 0, currency: 7 };

it.each([
  ["party.controlled.name", "Ada", undefined],
  ["party.controlled.hp", "13", 0.305],
  ["party.controlled.mp", "5", 0],
  ["party.currency", "7", undefined],
  ["asset:asset-hero", undefined, undefined],
  ["constructor", undefined, undefined],
  ["", undefined, undefined],
])("shows %s as %s", (binding, text, fraction) => {
  expect(resolveBindingText(binding, source)).toBe(text);
  expect(resolveBindingFraction(binding, source)).toBe(fraction);
});

it("new HP and MP bars show the character's HP and MP", () => {
  const fractions = (["hp-bar", "mp-bar"] as const).map((type) =>
    resolveBindingFraction(defaultWidgetStyle(type, "battle-hud").binding!, { ...source, maxMp: 10 }),
  );
  expect(fractions).toEqual([0.305, 0.5]);
});

it("clamps bars to the range from empty to full", () => {
  expect([barFraction(50, 40), barFraction(-1, 40), barFraction(Number.NaN, 40)]).toEqual([1, 0, 0]);
});

it("finds the picture of a binding", () => {
  expect(
    ["asset:asset-hero", "asset: asset-hero", "asset: ", "party.currency"].map(parseAssetBinding),
  ).toEqual(["asset-hero", "asset-hero", undefined, undefined]);
});
