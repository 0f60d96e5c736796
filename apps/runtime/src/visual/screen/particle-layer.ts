import type Phaser from "phaser";

export interface ParticleBurst {
  x: number;
  y: number;
  count: number;
  assetId?: string;
  color: string;
  /** Pixels per second. */
  speed: number;
  /** Radians to either side of the direction. */
  spread: number;
  /** Radians from east toward south. */
  direction: number;
  lifetimeMs: number;
  gravity: number;
  size: number;
  endScale: number;
}

/** Bursts of sparks. None are drawn yet. */
export class ParticleLayer {
  constructor(_scene: Phaser.Scene) {}

  get count(): number {
    return 0;
  }

  emit(_burst: ParticleBurst): void {}

  update(_deltaMs: number): void {}

  clear(): void {}

  destroy(): void {}
}
