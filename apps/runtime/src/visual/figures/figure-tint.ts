import Phaser from "phaser";

type Tinted = Phaser.GameObjects.Sprite;

/** Sprite → the timer that ends its tint. A newer tint replaces an older one. */
const timers = new WeakMap<Tinted, Phaser.Time.TimerEvent>();
const brightened = new WeakMap<Tinted, number>();

/** Tints a character for a while; its picture stays visible. */
export function tintFigure(scene: Phaser.Scene, sprite: Tinted, color: number, durationMs: number): void {
  show(scene, sprite, color, Phaser.TintModes.MULTIPLY, durationMs);
}

/** Fills a character's shape with one color: the flash of a hit. */
export function flashFigure(scene: Phaser.Scene, sprite: Tinted, color: number, durationMs: number): void {
  show(scene, sprite, color, Phaser.TintModes.FILL, durationMs);
}

/**
 * Brightens a character until `dimFigure` is called: the wind-up of an attack. Other tints show on top for their
 * duration.
 */
export function brightenFigure(sprite: Tinted, color: number): void {
  brightened.set(sprite, color);
  if (!timers.has(sprite)) showLasting(sprite);
}

export function dimFigure(sprite: Tinted): void {
  if (brightened.delete(sprite) && !timers.has(sprite)) showLasting(sprite);
}

function show(scene: Phaser.Scene, sprite: Tinted, color: number, mode: number, durationMs: number): void {
  timers.get(sprite)?.remove();
  sprite.setTint(color).setTintMode(mode);
  const end = () => {
    timers.delete(sprite);
    showLasting(sprite);
  };
  timers.set(sprite, scene.time.delayedCall(durationMs, end));
}

function showLasting(sprite: Tinted): void {
  const color = brightened.get(sprite);
  if (!sprite.active) return;
  if (color === undefined) sprite.clearTint();
  else sprite.setTint(color).setTintMode(Phaser.TintModes.OVERLAY);
}
