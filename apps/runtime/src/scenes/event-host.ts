import type { EventHost } from "@halvane/shared/events/host";
import type { EventOwner } from "../systems/event-system";
import type { GameScene } from "./game-scene";

/** The game's side of one event run. It offers nothing yet. */
export function createEventHost(_scene: GameScene, _event: EventOwner): EventHost {
  return {};
}
