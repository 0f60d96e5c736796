import { hasTrait } from "@halvane/shared/events/command-traits";
import type { EventRun } from "../systems/events/running/event-runs";
import type { GameScene } from "./game-scene";

/** Before an event leads the player elsewhere. Where it then does no more than end, he is there as the screen opens. */
export function leaveSceneOpacity({ world }: GameScene, { commands, command }: EventRun): void {
  const place = command ? commands.indexOf(command) : -1;
  const goesOn = place < 0 || commands.slice(place + 1).some((following) => hasTrait(following, "staged"));
  if (!goesOn) world.sceneOpacity = undefined;
}

/** The player has been built anew: on other maps too, a scene shows as much of him as it has chosen. */
export function keepSceneOpacity({ world }: GameScene): void {
  if (!world.sceneOpacity) return;
  world.player?.setAlpha(world.sceneOpacity.value);
  world.sceneOpacity.isCarried = true;
}

/** Nobody hides on a map because of what a scene has done on another. */
export function endSceneOpacity({ world }: GameScene): void {
  if (world.sceneOpacity?.isCarried) world.player?.setAlpha(1);
  world.sceneOpacity = undefined;
}
