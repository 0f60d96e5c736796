import type { BattleAnimation } from "@halvane/shared/model/battle-animations";
import type { AnimationFrameEvent } from "@halvane/shared/model/frame-events";
import type { Point } from "@halvane/shared/model/identifiers";
import type Phaser from "phaser";

export type ParticleEvent = Extract<AnimationFrameEvent, { type: "particle" }>;

export interface BattleAnimationHooks {
  playSound(assetId: string, volume: number): void;
  shakeCamera(durationMs: number, intensity: number): void;
  emitParticles(event: ParticleEvent, x: number, y: number): void;
}

/** Plays a skill's animation where it lands. None play yet. */
export class BattleAnimationPlayer {
  constructor(_scene: Phaser.Scene, _hooks: BattleAnimationHooks) {}

  get running(): number {
    return 0;
  }

  /** `pinned` fixes it to the screen. */
  async play(_animation: BattleAnimation, _at: Point, _pinned = false): Promise<void> {}
}
