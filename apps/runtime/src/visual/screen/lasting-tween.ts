import type Phaser from "phaser";

/** A tween that somebody waits for: it also counts as over when another takes its place. */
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

  /** Leaves everything as far as it has come. */
  stop(): void {
    const end = this.#end;
    this.#tween?.remove();
    this.#tween = undefined;
    this.#end = undefined;
    end?.();
  }
}
