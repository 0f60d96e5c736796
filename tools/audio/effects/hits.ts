import { createFilter } from "../signal/filters";
import { shape } from "../signal/mixing";
import { randomOf } from "../signal/random";
import { clamp, FULL_TURN, STUDIO_RATE } from "../signal/units";
import { MATERIALS, type Material, type MaterialName } from "./materials";

export interface HitOptions {
  readonly pitch?: number;
  /** From 0 to 1. Harder hits have more overtones. */
  readonly hardness?: number;
  readonly ring?: number;
  readonly roughness?: number;
  /** Hits with different seeds vary slightly. */
  readonly seed?: number | string;
}

/** A hit on an object: its resonances ring, and a short noise marks the contact. */
export function hit(
  name: MaterialName,
  { pitch = 1, hardness = 0.6, ring = 1, roughness = 1, seed = 1 }: HitOptions = {},
): Float32Array {
  const material: Material = MATERIALS[name];
  const random = randomOf(`${name}${seed}`);
  const [color, q] = material.noise;
  const noiseFrequency = clamp(color * (0.7 + 0.5 * hardness) * Math.sqrt(pitch), 80, 8000);
  const contact = createFilter("band", noiseFrequency, q);
  const soften = createFilter("low", 7500);
  // Materials with a long ring have pairs of slightly detuned tones, which beat.
  const twins = material.ring > 0.15 ? [-0.002, 0.0025] : [0];
  const tones = material.partials
    .flatMap((partial, k) =>
      twins.map((twin) => ({
        frequency: material.pitch * pitch * partial * (1 + 0.016 * (random() - 0.5) + twin),
        level: (0.25 + 0.6 * hardness) ** k / twins.length,
        ring: (material.ring * ring) / partial ** 0.6,
        phase: random() * 0.4,
      })),
    )
    .filter(({ frequency }) => frequency < 9000);
  const seconds = Math.max(material.ring * ring, material.contact) * 5.5 + 0.02;
  return shape(seconds, (time) => {
    let body = 0;
    for (const tone of tones) {
      body +=
        tone.level * Math.sin(FULL_TURN * tone.frequency * time + tone.phase) * Math.exp(-time / tone.ring);
    }
    const noise = soften(contact(random() * 2 - 1)) * Math.exp(-time / material.contact);
    return (0.5 * body + 1.5 * material.roughness * roughness * noise) * Math.min(1, time / 0.0007);
  });
}

/** The low part of a hit: a tone whose pitch drops quickly. */
export function thud(from: number, to: number, ring: number): Float32Array {
  let phase = 0;
  return shape(ring * 5, (time) => {
    phase += (to + (from - to) * Math.exp(-time / 0.025)) / STUDIO_RATE;
    return Math.sin(FULL_TURN * phase) * Math.exp(-time / ring) * Math.min(1, time / 0.0015);
  });
}

/** An air bubble in water: a short tone with rising pitch. */
export function bubble(frequency: number, ring = 0.03): Float32Array {
  let phase = 0;
  return shape(ring * 5, (time) => {
    phase += (frequency * (1 + 5 * time)) / STUDIO_RATE;
    return 0.6 * Math.sin(FULL_TURN * phase) * Math.exp(-time / ring) * Math.min(1, time / 0.002);
  });
}
