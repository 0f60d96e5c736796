import Phaser from "phaser";
import type { GameScene } from "./game-scene";

/**
 * Shows a new or loaded game after two frames. The map's events start in the next tick and may darken the screen: the
 * player must not see the map before that.
 */
export function revealGame(scene: GameScene, then?: () => void): void {
  const onDrawn = (next: () => void) => scene.events.once(Phaser.Scenes.Events.RENDER, next);
  scene.hasBeenSeen = false;
  const begin = () => {
    scene.hasBeenSeen = true;
    then?.();
  };
  scene.time.delayedCall(0, () => onDrawn(() => onDrawn(begin)));
}
