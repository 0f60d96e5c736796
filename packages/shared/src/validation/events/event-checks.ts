import type { MapEvent } from "../../model/map-events";
import type { GameMap } from "../../model/maps";
import { checkAssetReference } from "../assets/asset-reference";
import type { CheckedProject } from "../checked-project";
import { error, type Issues } from "../issue";
import { checkCommand } from "./command-checks";
import { checkCondition } from "./condition-checks";
import { readCommands } from "./read-commands";

export function* checkMapEvents(map: GameMap, project: CheckedProject): Issues {
  for (const event of map.events) yield* checkEvent(event, map, project);
}

function* checkEvent(event: MapEvent, map: GameMap, project: CheckedProject): Issues {
  const { assets } = project.records;
  const location = `Map: ${map.name} / Event: ${event.name}`;
  yield* checkAssetReference(assets, event.spriteAssetId, location, "Event sprite");
  if (event.x >= map.width || event.y >= map.height) {
    yield error(
      `event-position:${map.id}:${event.id}`,
      location,
      "The event is positioned outside the map.",
      "Move the event inside the map bounds.",
    );
  }
  for (const page of event.pages) {
    const pageLocation = `${location} / ${page.name}`;
    yield* checkAssetReference(assets, page.spriteAssetId, pageLocation, "Event-page sprite");
    for (const condition of page.conditions) {
      yield* checkCondition(condition, project, pageLocation, `${map.id}:${event.id}:${page.id}`);
    }
    const { commands, ...named } = project.memory.recall(readCommands, page.commands);
    const place = { project, map, location, scope: `${map.id}:${event.id}`, ...named };
    for (const command of commands) yield* checkCommand(command, place);
  }
}
