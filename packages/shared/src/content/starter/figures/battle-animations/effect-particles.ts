/*
 * Turns an element's look into the particle and camera-shake events that animation frames carry.
 * The style table supplies color and motion, and `burst` copies a style into an event while its
 * scale changes just the number and speed of the particles. Both are rounded to whole numbers:
 * fire at scale 0.8 gives 14 particles (from 14.4) at speed 104.
 */
import type { AnimationFrameEvent } from "../../../../model/frame-events";

/** Look and movement of an element's particles. Negative gravity makes them rise. */
export interface ElementParticleStyle {
  readonly color: string;
  readonly count: number;
  readonly speed: number;
  readonly gravity: number;
  readonly size: number;
  readonly lifetimeMs: number;
}

/**
 * `as const satisfies` checks each row but keeps the keys literal, so `ElementWord` accepts
 * exactly these words and grows with the table.
 */
export const ELEMENTS = {
  physical: { color: "#f4f0e2", count: 10, speed: 150, gravity: 220, size: 3, lifetimeMs: 300 },
  fire: { color: "#e8613f", count: 18, speed: 130, gravity: -90, size: 4, lifetimeMs: 520 },
  ice: { color: "#8ed8f0", count: 14, speed: 110, gravity: 60, size: 3, lifetimeMs: 620 },
  lightning: { color: "#f0e07a", count: 20, speed: 240, gravity: 0, size: 2, lifetimeMs: 240 },
  nature: { color: "#8ac86a", count: 16, speed: 90, gravity: -50, size: 4, lifetimeMs: 700 },
  light: { color: "#fff0c0", count: 16, speed: 100, gravity: -120, size: 3, lifetimeMs: 640 },
  dark: { color: "#8a6bd8", count: 16, speed: 100, gravity: -40, size: 4, lifetimeMs: 680 },
} as const satisfies Record<string, ElementParticleStyle>;

export type ElementWord = keyof typeof ELEMENTS;

/** Particles that fly in all directions from an attachment point. */
export const burst = (
  element: ElementParticleStyle,
  attachmentId = "center",
  scale = 1,
): AnimationFrameEvent => ({
  type: "particle",
  attachmentId,
  count: Math.round(element.count * scale),
  color: element.color,
  speed: Math.round(element.speed * scale),
  spreadDegrees: 180,
  lifetimeMs: element.lifetimeMs,
  gravity: element.gravity,
  size: element.size,
  endScale: 0.1,
});

export const shake = (intensity: number, durationMs: number): AnimationFrameEvent => ({
  type: "camera-shake",
  intensity,
  durationMs,
});
