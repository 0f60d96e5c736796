import type { EventHost } from "@halvane/shared/events/host";
import type { EventRun } from "../../systems/events/running/event-runs";
import type { GameScene } from "../game-scene";
import { actorCommands } from "./actor-commands";
import { afterChanges } from "./after-changes";
import { journeyCommands } from "./journey-commands";
import { movementCommands } from "./movement-commands";
import { musicCommands } from "./music-commands";
import { partyCommands } from "./party-commands";
import { screenCommands } from "./screen-commands";
import { systemCommands } from "./system-commands";
import { talkCommands } from "./talk-commands";

/** Connects the commands of one event run with the game. */
export function createEventHost(scene: GameScene, run: EventRun): Required<EventHost> {
  return {
    ...talkCommands(scene, run),
    ...journeyCommands(scene, run),
    ...movementCommands(scene, run),
    ...screenCommands(scene, run),
    ...musicCommands(scene),
    ...actorCommands(scene),
    ...partyCommands(scene, run),
    ...systemCommands(scene),
    ...afterChanges(scene, run),
  };
}
