import type Phaser from "phaser";

const FALL = { angle: 90, duration: 260, ease: "Quad.easeIn" } as const;

/** Tips over a character that has no animation for lying down. */
export function tipOver(sprite: Phaser.GameObjects.Sprite, alpha = 1): void {
  sprite.stop();
  sprite.scene.tweens.add({ targets: sprite, alpha, ...FALL });
}

/** Lets a character get up, however it was laid down. Its next animation shows it standing. */
export function getUp(sprite: Phaser.GameObjects.Sprite): void {
  sprite.scene.tweens.killTweensOf(sprite);
  sprite.setAngle(0).setAlpha(1);
}
