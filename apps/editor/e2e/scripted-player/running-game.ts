import { statsOf } from "@halvane/runtime/scenes/actors";
import type { GameScene } from "@halvane/runtime/scenes/game-scene";

export const scene = () => window.halvaneGame!.game.scene.scenes[0] as GameScene;

/** Whether the player can walk on the map: no dialogue, battle or fade is running. */
export function isFreeToWalk(): boolean {
  const { world, layers, menus } = scene();
  return !world.busy && !world.battleMode && !layers.transitions.active && !menus.isBlocking;
}

/** Whether a random encounter is running. Any step can start one, even the last. */
export const isAmbushed = () => scene().world.battleSourceEventId.startsWith("encounter:");

/** The player's health on the map, from 0 to 1. */
export function healthOnMap(): number {
  const { state, world, records } = scene();
  const { maxHp } = statsOf(scene(), records.actors.get(world.controlledActorId)!);
  return (state.actorHp[world.controlledActorId] ?? maxHp) / maxHp;
}
