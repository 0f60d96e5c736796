import Phaser from "phaser";
import type { GameScene } from "./game-scene";

/**
 * A new game, or a loaded one, begins with the events of its map, on the next tick. They may begin with a dark screen:
 * nobody has seen the map before that one.
 */
export function onceBegun(scene: GameScene, then?: () => void): void {
  const onDrawn = (next: () => void) => scene.events.once(Phaser.Scenes.Events.RENDER, next);
  scene.hasBeenSeen = false;
  const begin = () => {
    scene.hasBeenSeen = true;
    then?.();
  };
  scene.time.delayedCall(0, () => onDrawn(() => onDrawn(begin)));
}
