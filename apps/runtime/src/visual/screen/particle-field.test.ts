import { expect, it } from "vitest";
import { type ParticleBurst, ParticleField } from "./particle-field";

const burst = (changes: Partial<ParticleBurst> = {}): ParticleBurst => ({
  x: 10,
  y: 20,
  count: 1,
  color: "#ff8000",
  speed: 100,
  spread: 0,
  direction: 0,
  lifetimeMs: 1000,
  gravity: 0,
  size: 4,
  endScale: 0.2,
  ...changes,
});

it("emits particles in a direction and applies gravity", () => {
  const field = new ParticleField(() => 0.25);
  field.emit(burst({ gravity: 100 }));
  field.update(100);
  const [particle] = field.particles;
  // The variable part of the speed is multiplied by the square root of the random number, here 0.5. This spreads
  // particles evenly over an area.
  expect(particle?.x).toBeCloseTo(10 + 67.5 * 0.1);
  expect(particle?.y).toBeCloseTo(20 + 10 * 0.1);
  expect(particle?.color).toBe(0xff8000);
});

it("removes particles after their lifetime, and the oldest above the limit", () => {
  const field = new ParticleField(() => 0.5);
  field.emit(burst({ lifetimeMs: 0 }));
  field.update(1);
  expect(field.particles).toHaveLength(0);

  field.emit(burst({ count: 100, color: "#000001" }));
  field.emit(burst({ count: 600, color: "#000002", lifetimeMs: 500 }));
  expect(field.particles).toHaveLength(600);
  expect(field.particles.every(({ color }) => color === 2)).toBe(true);
  field.update(499);
  expect(field.particles).toHaveLength(600);
  field.update(1);
  expect(field.particles).toHaveLength(0);
});
