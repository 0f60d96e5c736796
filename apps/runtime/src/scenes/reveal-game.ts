import Phaser from "phaser";
import { PressDebouncer } from "../ui/overlays/press-debouncer";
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
    // Players often press "Continue" twice. The second press would lead them through a door in front of the hero.
    scene.pressDebouncer = new PressDebouncer(scene.time.now);
    then?.();
  };
  scene.time.delayedCall(0, () => onDrawn(() => onDrawn(begin)));
}
