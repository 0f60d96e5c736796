import { hasTrait } from "@halvane/shared/events/command-traits";
import type { EventRun } from "../systems/events/running/event-runs";
import type { GameScene } from "./game-scene";

/**
 * Called before an event moves the player to another place. If no visible commands follow, the player appears there
 * with normal opacity.
 */
export function leaveSceneOpacity({ world }: GameScene, { commands, command }: EventRun): void {
  const place = command ? commands.indexOf(command) : -1;
  const goesOn = place < 0 || commands.slice(place + 1).some((following) => hasTrait(following, "cutscene"));
  if (!goesOn) world.sceneOpacity = undefined;
}

/** Reapplies the running cutscene's opacity after a transfer or after the player's sprite has been rebuilt. */
export function keepSceneOpacity({ world }: GameScene): void {
  if (!world.sceneOpacity) return;
  world.player?.setAlpha(world.sceneOpacity.value);
  world.sceneOpacity.isCarried = true;
}

/** Shows the player again after a cutscene that has hidden and then transferred them. */
export function endSceneOpacity({ world }: GameScene): void {
  if (world.sceneOpacity?.isCarried) world.player?.setAlpha(1);
  world.sceneOpacity = undefined;
}
