/*
 * Checks `WeatherField` without drawing anything. Each test sets a weather, advances the time by
 * hand and reads the level and the particles.
 */
import { describe, expect, it } from "vitest";
import { WeatherField } from "./weather-field";

const VIEW = { width: 640, height: 360, x: 0, y: 0 };

describe("the weather", () => {
  it.each([
    ["rain", 1, 60],
    ["rain", 0.5, 30],
    ["storm", 1, 101],
    ["snow", 1, 41],
    ["fog", 1, 16],
    ["ash", 2, 21],
  ] as const)("fills the view with %s at intensity %d", (kind, intensity, count) => {
    const field = new WeatherField();
    field.set(kind, intensity, 0);
    // The view has 230,400 square pixels, so rain at density 26 gives 59.9, rounded to 60. Ash at
    // intensity 2 is limited to 1 and gives 21.
    field.update(16, VIEW);
    expect(field.particles).toHaveLength(count);
  });

  it("fades out before it ends, and returns when requested again", () => {
    const field = new WeatherField();
    field.set("rain", 1, 0);
    field.set("none", 0, 3000);
    field.update(1500, VIEW);
    expect([field.kind, field.level, field.particles.length]).toEqual(["none", 0.5, 30]);
    // The new fade starts at the current level: from 0.5 to 1 in 1000 ms, so 500 ms lead to 0.75.
    field.set("rain", 1, 1000);
    field.update(500, VIEW);
    expect(field.level).toBe(0.75);
    field.set("none", 0, 1000);
    field.update(1000, VIEW);
    expect([field.profile, field.particles.length]).toEqual([undefined, 0]);
  });

  it("is replaced by another kind at once", () => {
    const field = new WeatherField();
    field.set("rain", 1, 0);
    field.update(16, VIEW);
    field.set("snow", 1, 2000);
    field.update(0, VIEW);
    expect([field.particles.length, field.profile?.shape]).toEqual([0, "flake"]);
    field.update(1000, VIEW);
    expect(field.level).toBe(0.5);
  });

  it("stays over the ground as the view moves, and wraps around at its edges", () => {
    // A constant 0.5 puts the drop in the middle, at 320, 180, with a downward speed of 610.
    const field = new WeatherField(() => 0.5);
    field.set("rain", 1, 0);
    field.update(0, VIEW);
    const drop = field.particles[0]!;
    const { x, y } = drop;
    field.update(0, { ...VIEW, x: 100, y: -10 });
    expect([drop.x, drop.y]).toEqual([x - 100, y + 10]);
    field.update(0, { ...VIEW, x: 5000, y: -10 });
    expect(drop.x).toBeGreaterThanOrEqual(-48);
    expect(drop.x).toBeLessThanOrEqual(688);
    // The drop falls 366 pixels, from 190 to 556, which is beyond 408. It wraps around by 456 to
    // 100.
    field.update(600, { ...VIEW, x: 5000, y: -10 });
    expect(drop.y).toBeLessThan(y);
  });
});
