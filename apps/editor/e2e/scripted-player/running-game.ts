import { statsOf } from "@halvane/runtime/scenes/actors";
import type { GameScene } from "@halvane/runtime/scenes/game-scene";

export const scene = () => window.halvaneGame!.game.scene.scenes[0] as GameScene;

/** The map is the player's: nobody speaks, fights or fades. */
export function isFreeToWalk(): boolean {
  const { world, layers, menus } = scene();
  return !world.busy && !world.battleMode && !layers.transitions.active && !menus.isBlocking;
}

/** In a fight that no event has begun: any step can bring one on, also the last. */
export const isAmbushed = () => scene().world.battleSourceEventId.startsWith("encounter:");

/** The share of his health that the player has on the map. */
export function healthOnMap(): number {
  const { state, world, records } = scene();
  const { maxHp } = statsOf(scene(), records.actors.get(world.controlledActorId)!);
  return (state.actorHp[world.controlledActorId] ?? maxHp) / maxHp;
}
