import type { GameScene } from "@halvane/runtime/scenes/game-scene";

export const scene = () => window.halvaneGame!.game.scene.scenes[0] as GameScene;

/** The map is the player's: nobody speaks, fights or fades. */
export function isFreeToWalk(): boolean {
  const { world, layers, menus } = scene();
  return !world.busy && !world.battleMode && !layers.transitions.active && !menus.isBlocking;
}
