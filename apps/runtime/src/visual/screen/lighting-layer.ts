import type { Tint } from "@halvane/shared/maps/tints";
import type { MapLighting } from "@halvane/shared/model/maps";
import type Phaser from "phaser";

export interface WorldLight {
  x: number;
  y: number;
  /** Pixels. */
  radius: number;
  color: string;
  intensity: number;
  flicker: number;
  /** Keeps lights from breathing in step. */
  seed: number;
}

/** The colour of the light and the darkness with the lights cut out of it. Neither is drawn yet. */
export class LightingLayer {
  constructor(_scene: Phaser.Scene) {}

  get tint(): Tint {
    return { color: "#000000", opacity: 0 };
  }

  get darkness(): number {
    return 0;
  }

  get darkModeActive(): boolean {
    return false;
  }

  get erasedLights(): number {
    return 0;
  }

  setMap(_lighting: MapLighting): void {}

  update(_deltaMs: number, _sky: Tint, _clockEnabled: boolean, _lights: readonly WorldLight[]): void {}

  reset(): void {}

  destroy(): void {}
}
