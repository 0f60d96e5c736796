import type { EventHost } from "@halvane/shared/events/host";
import type { EventOwner } from "../systems/event-system";
import { musicCommands } from "./event-music";
import type { GameScene } from "./game-scene";

/** The game's side of one event run. So far it offers music and sound. */
export function createEventHost(scene: GameScene, _event: EventOwner): EventHost {
  return musicCommands(scene);
}
