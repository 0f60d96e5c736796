import type { EventHost } from "@halvane/shared/events/host";
import type { EventOwner } from "../../systems/events/event-system";
import type { GameScene } from "../game-scene";
import { musicCommands } from "./event-music";

/** The game's side of one event run. So far it offers music and sound. */
export function createEventHost(scene: GameScene, _event: EventOwner): EventHost {
  return musicCommands(scene);
}
