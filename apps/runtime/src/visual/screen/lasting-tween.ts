import type Phaser from "phaser";

/** A tween that can be awaited. It also resolves when another tween replaces it. */
export class LastingTween {
  readonly #scene: Phaser.Scene;
  #tween: Phaser.Tweens.Tween | undefined;
  #end: (() => void) | undefined;

  constructor(scene: Phaser.Scene) {
    this.#scene = scene;
  }

  get isRunning(): boolean {
    return this.#tween !== undefined;
  }

  run(config: Phaser.Types.Tweens.TweenBuilderConfig): Promise<void> {
    this.stop();
    return new Promise((resolve) => {
      this.#end = resolve;
      this.#tween = this.#scene.tweens.add({ ...config, onComplete: () => this.stop() });
    });
  }

  /** Stops the tween and leaves its target as it is. */
  stop(): void {
    const end = this.#end;
    this.#tween?.remove();
    this.#tween = undefined;
    this.#end = undefined;
    end?.();
  }
}
