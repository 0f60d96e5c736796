import type Phaser from "phaser";

const FALL = { angle: 90, alpha: 0.55, duration: 260, ease: "Quad.easeIn" } as const;

/** Lays a figure down that has no picture of it. */
export function tipOver(sprite: Phaser.GameObjects.Sprite): void {
  sprite.stop();
  sprite.scene.tweens.add({ targets: sprite, ...FALL });
}

/** However it was laid down. Its next clip shows it on its feet. */
export function getUp(sprite: Phaser.GameObjects.Sprite): void {
  sprite.scene.tweens.killTweensOf(sprite);
  sprite.setAngle(0).setAlpha(1);
}
