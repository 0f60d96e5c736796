import type Phaser from "phaser";

const FALL = { angle: 90, duration: 260, ease: "Quad.easeIn" } as const;

/** Lays a figure down that has no picture of it. */
export function tipOver(sprite: Phaser.GameObjects.Sprite, alpha = 1): void {
  sprite.stop();
  sprite.scene.tweens.add({ targets: sprite, alpha, ...FALL });
}

/** However it was laid down. Its next clip shows it on its feet. */
export function getUp(sprite: Phaser.GameObjects.Sprite): void {
  sprite.scene.tweens.killTweensOf(sprite);
  sprite.setAngle(0).setAlpha(1);
}
