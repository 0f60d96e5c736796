import type Phaser from "phaser";
import type { EntitySprite, GameWorld } from "../../core/game-world";

/** Takes a figure away, with all that is shown at it. */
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
