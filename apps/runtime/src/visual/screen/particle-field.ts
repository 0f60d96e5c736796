import { colorToNumber } from "./colors";

export interface ParticleBurst {
  x: number;
  y: number;
  count: number;
  assetId?: string;
  color: string;
  /** In pixels per second. */
  speed: number;
  /** The largest angle to either side of the direction, in radians. */
  spread: number;
  /** In radians, clockwise from east. */
  direction: number;
  lifetimeMs: number;
  gravity: number;
  size: number;
  endScale: number;
}

export interface Particle {
  x: number;
  y: number;
  velocityX: number;
  velocityY: number;
  gravity: number;
  ageMs: number;
  lifetimeMs: number;
  size: number;
  endScale: number;
  color: number;
  assetId: string | undefined;
}

const MOST_PARTICLES = 600;
const SLOWEST_SHARE = 0.35;
const SHORTEST_LIFE_SHARE = 0.7;

/** Returns the particle's age as a fraction of its lifetime. */
export function particleProgress({ ageMs, lifetimeMs }: Particle): number {
  return lifetimeMs <= 0 ? 1 : Math.min(1, ageMs / lifetimeMs);
}

/** Simulates particles; `ParticleLayer` draws them. */
export class ParticleField {
  readonly #random: () => number;
  /** Oldest first. */
  readonly particles: Particle[] = [];

  constructor(random: () => number = Math.random) {
    this.#random = random;
  }

  /** Adds particles. Above the limit, the oldest are removed. */
  emit(burst: ParticleBurst): void {
    const color = colorToNumber(burst.color);
    for (let index = 0; index < burst.count; index += 1) {
      const angle = burst.direction + (2 * this.#random() - 1) * burst.spread;
      const speed = burst.speed * (SLOWEST_SHARE + Math.sqrt(this.#random()) * (1 - SLOWEST_SHARE));
      this.particles.push({
        x: burst.x,
        y: burst.y,
        velocityX: Math.cos(angle) * speed,
        velocityY: Math.sin(angle) * speed,
        gravity: burst.gravity,
        ageMs: 0,
        lifetimeMs: burst.lifetimeMs * (SHORTEST_LIFE_SHARE + this.#random() * 2 * (1 - SHORTEST_LIFE_SHARE)),
        size: burst.size,
        endScale: burst.endScale,
        color,
        assetId: burst.assetId,
      });
    }
    if (this.particles.length > MOST_PARTICLES) {
      this.particles.splice(0, this.particles.length - MOST_PARTICLES);
    }
  }

  update(deltaMs: number): void {
    const seconds = deltaMs / 1000;
    let alive = 0;
    for (const particle of this.particles) {
      particle.ageMs += deltaMs;
      if (particle.ageMs >= particle.lifetimeMs) continue;
      particle.velocityY += particle.gravity * seconds;
      particle.x += particle.velocityX * seconds;
      particle.y += particle.velocityY * seconds;
      this.particles[alive] = particle;
      alive += 1;
    }
    this.particles.length = alive;
  }

  clear(): void {
    this.particles.length = 0;
  }
}
