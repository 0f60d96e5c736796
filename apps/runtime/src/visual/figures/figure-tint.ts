import Phaser from "phaser";

type Tinted = Phaser.GameObjects.Sprite;

/** Sprite → the timer that ends its tint: a newer tint outlasts an older one. */
const timers = new WeakMap<Tinted, Phaser.Time.TimerEvent>();

/** Colours a figure for a while, keeping its drawing. */
export function tintFigure(scene: Phaser.Scene, sprite: Tinted, color: number, durationMs: number): void {
  show(scene, sprite, color, Phaser.TintModes.MULTIPLY, durationMs);
}

/** Shows a figure as a shape of one colour: the flash of a hit. */
export function flashFigure(scene: Phaser.Scene, sprite: Tinted, color: number, durationMs: number): void {
  show(scene, sprite, color, Phaser.TintModes.FILL, durationMs);
}

/** Lets a figure shine: it is about to strike. */
export function brightenFigure(scene: Phaser.Scene, sprite: Tinted, color: number, durationMs: number): void {
  show(scene, sprite, color, Phaser.TintModes.OVERLAY, durationMs);
}

function show(scene: Phaser.Scene, sprite: Tinted, color: number, mode: number, durationMs: number): void {
  timers.get(sprite)?.remove();
  sprite.setTint(color).setTintMode(mode);
  timers.set(
    sprite,
    scene.time.delayedCall(durationMs, () => {
      if (sprite.active) sprite.clearTint();
    }),
  );
}
