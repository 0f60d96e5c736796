/*
 * Steps one image through the frames of a battle animation, either on the map or fixed to the
 * screen. Each frame sets the picture, place and look, sends its sounds, camera shakes and
 * particles to the hooks, and then waits on the scene's clock. The image exists only while its
 * animation plays, so several animations can overlap.
 */
import type { BattleAnimation, BattleAnimationFrame } from "@halvane/shared/model/battle-animations";
import type { AnimationFrameEvent } from "@halvane/shared/model/frame-events";
import type { Point } from "@halvane/shared/model/identifiers";
import type Phaser from "phaser";
import { emptyWhereMissing } from "../assets/sheet-texture";
import { DEPTH } from "../figures/depths";
import type { ScreenPins } from "./screen-pins";

export type ParticleEvent = Extract<AnimationFrameEvent, { type: "particle" }>;

export interface BattleAnimationHooks {
  playSound(assetId: string, volume: number): void;
  shakeCamera(durationMs: number, intensity: number): void;
  /** `x` and `y` are map coordinates. */
  emitParticles(event: ParticleEvent, x: number, y: number): void;
}

/** Plays a skill's animation at its target. */
export class BattleAnimationPlayer {
  readonly #scene: Phaser.Scene;
  readonly #pins: ScreenPins;
  readonly #hooks: BattleAnimationHooks;
  #running = 0;

  constructor(scene: Phaser.Scene, pins: ScreenPins, hooks: BattleAnimationHooks) {
    this.#scene = scene;
    this.#pins = pins;
    this.#hooks = hooks;
  }

  get running(): number {
    return this.#running;
  }

  /**
   * Plays the animation at a point and resolves when it ends. With `pinned`, the point is on the screen and the
   * animation stays there.
   */
  async play({ frames }: BattleAnimation, at: Point, pinned = false): Promise<void> {
    const { textures, time } = this.#scene;
    const [first] = frames;
    // Without frames or without the first picture, the promise resolves at once and nothing is
    // counted as running.
    if (!first || !textures.exists(first.assetId)) return;
    const sprite = this.#scene.add.image(at.x, at.y, first.assetId).setDepth(DEPTH.battleAnimations);
    if (pinned) sprite.setScrollFactor(0);
    this.#running += 1;
    let nextAt = time.now;
    for (const frame of frames) {
      this.#show(sprite, frame, at, pinned);
      // If a frame of 100 ms ends 10 ms late, the next one of 100 ms waits only 90, so the delays
      // don't add up over a long animation.
      nextAt += frame.durationMs;
      // Measured from the start, because each timer is up to one game frame late.
      await new Promise((resolve) => time.delayedCall(nextAt - time.now, resolve));
    }
    sprite.destroy();
    this.#running -= 1;
  }

  #show(sprite: Phaser.GameObjects.Image, frame: BattleAnimationFrame, at: Point, pinned: boolean): void {
    const { assetId, frameIndex, scale, rotation, opacity, events } = frame;
    const { textures } = this.#scene;
    // A later frame whose picture is missing keeps the previous one, but still moves and sends its
    // events.
    if (textures.exists(assetId)) {
      sprite.setTexture(assetId, emptyWhereMissing(textures.get(assetId), frameIndex));
    }
    const x = at.x + frame.offsetX;
    const y = at.y + frame.offsetY;
    if (pinned) this.#pins.pin(sprite, x, y, scale);
    else sprite.setPosition(x, y).setScale(scale);
    sprite.setAngle(rotation).setAlpha(opacity);
    for (const event of events) {
      if (event.type === "sound") this.#hooks.playSound(event.assetId, event.volume);
      if (event.type === "camera-shake") this.#hooks.shakeCamera(event.durationMs, event.intensity);
      if (event.type !== "particle") continue;
      // The hook expects map coordinates, while a pinned animation has its point on the screen.
      const point = pinned ? this.#pins.camera.getWorldPoint(x, y) : { x, y };
      this.#hooks.emitParticles(event, point.x, point.y);
    }
  }
}
