import type Phaser from "phaser";
import type { EntitySprite, GameWorld } from "../../core/game-world";

/** Removes a character with its shadow, overlays and status badges. */
export function removeFigure(
  { overlays, statusIndicators }: GameWorld,
  sprite: EntitySprite,
  shadow: Phaser.GameObjects.Image | undefined,
): void {
  overlays?.clear(sprite);
  statusIndicators?.clear(sprite);
  sprite.destroy();
  shadow?.destroy();
}
