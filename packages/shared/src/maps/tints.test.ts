import { expect, it } from "vitest";
import { DEFAULT_DAY_NIGHT_STOPS } from "../model/manifest";
import { MapLightingSchema } from "../model/maps";
import {
  advanceTimeOfDay,
  combineTints,
  darknessAtTime,
  darknessColor,
  flickerRadius,
  mapTint,
  mixHex,
  tintAtTime,
  wrapTime,
} from "./tints";

it("wraps the clock at the end of the day", () => {
  expect(wrapTime(-0.25)).toBe(0.75);
  expect(wrapTime(3.5)).toBe(0.5);
  expect(advanceTimeOfDay(0.9, 120, 600)).toBeCloseTo(0.1);
  expect(advanceTimeOfDay(1.25, 120, 0)).toBe(0.25);
});

it.each([
  [0.125, 0.385],
  [0.875, 0.415],
])("interpolates the default sky at %d to an opacity of %d", (time, opacity) => {
  expect(tintAtTime(DEFAULT_DAY_NIGHT_STOPS, time).opacity).toBeCloseTo(opacity);
  expect(tintAtTime(DEFAULT_DAY_NIGHT_STOPS.toReversed(), time).opacity).toBeCloseTo(opacity);
});

it("interpolates across midnight", () => {
  const stops = [
    { at: 0.25, color: "#000000", opacity: 0 },
    { at: 0.75, color: "#ffffff", opacity: 1 },
  ];
  expect(tintAtTime(stops, 0.1).opacity).toBeCloseTo(0.3);
  expect(tintAtTime(stops.slice(1), 0.1)).toEqual({ color: "#ffffff", opacity: 1 });
  expect(tintAtTime([], 0.1)).toEqual({ color: "#000000", opacity: 0 });
});

it("formats mixed colors with six hex digits and parses invalid ones as black", () => {
  expect(mixHex("#000000", "#0a0000", 0.5)).toBe("#050000");
  expect(mixHex("#zzz", "#FFFFFF", 9)).toBe("#ffffff");
  expect(mixHex("#zzz", "#FFFFFF", -9)).toBe("#000000");
});

it("changes a map's tint and darkness only if it follows the time of day", () => {
  const sky = { color: "#ffffff", opacity: 0.5 };
  const ambient = { color: "#000000", opacity: 0.5 };
  expect(combineTints(ambient, sky)).toEqual({ color: "#808080", opacity: 0.75 });
  const dim = MapLightingSchema.parse({ darkness: 0.4, ambientOpacity: 0.5 });
  expect(darknessAtTime(dim, sky, true)).toBeCloseTo(0.7);
  expect(darknessAtTime(dim, sky, false)).toBe(0.4);
  expect(darknessAtTime({ ...dim, darkness: 0 }, sky, true)).toBe(0);
  expect(mapTint({ ...dim, followTimeOfDay: false }, sky, true)).toEqual(ambient);
});

it.each([
  ["a dark color", "#0a0b1e", "#0a0b1e"],
  ["warm light", "#ff9c40", "#1c1107"],
  ["white", "#ffffff", "#121212"],
  ["pure blue", "#0000ff", "#000030"],
])("turns %s into a night color", (_kind, ambientColor, night) => {
  expect(darknessColor(MapLightingSchema.parse({ ambientColor, ambientOpacity: 0.1 }))).toBe(night);
  expect(darknessColor(MapLightingSchema.parse({ ambientColor, ambientOpacity: 0 }))).toBe("#000000");
});

it("changes a flickering light's radius by about a third at most", () => {
  expect(flickerRadius(10, 0, 3)).toBe(10);
  for (let phase = 0; phase < 20; phase += 0.1) {
    expect(Math.abs(flickerRadius(10, 1, phase) - 10)).toBeLessThanOrEqual(3.5);
  }
});
