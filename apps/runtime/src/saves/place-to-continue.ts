import { type EventState, selectActiveEventPage } from "@halvane/shared/events/state";
import { visitCalledCommands } from "@halvane/shared/events/visit-commands";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { Point } from "@halvane/shared/model/identifiers";
import type { SaveData } from "@halvane/shared/rules/save-data";
import { ARRIVAL_TRIGGERS } from "../core/arrival-triggers";
import { recordsOf } from "../core/project-records";
import { mapValues } from "./id-tables";

interface Place extends Point {
  mapId: string;
}

/**
 * Where players continue after an update has deleted their map: at the game's starting position. If only an opening
 * scene leads on from there and it doesn't play again, they continue where it leads. Otherwise they would be trapped.
 */
export function placeToContinue(bundle: ProjectBundle, save: SaveData): Place {
  const { startingMapId, startingPosition } = bundle.manifest.settings;
  let place: Place = { ...startingPosition, mapId: startingMapId };
  const passed = new Set<string>();
  while (!passed.has(place.mapId)) {
    passed.add(place.mapId);
    place = endOfOpening(bundle, save, place.mapId) ?? place;
  }
  return place;
}

/** Where the map's finished scenes led. Returns undefined if there is another way to leave the map, or none at all. */
function endOfOpening(bundle: ProjectBundle, save: SaveData, mapId: string): Place | undefined {
  const { maps } = recordsOf(bundle);
  const quests = mapValues(save.quests, ({ state }) => state);
  const state: EventState = { ...save, quests, currentMapId: mapId };
  const places: Place[] = [];
  let isOver = true;
  for (const { id, pages } of maps.get(mapId)?.events ?? []) {
    const active = pages[selectActiveEventPage(pages, state, id)];
    for (const page of pages) {
      visitCalledCommands(page.commands, bundle.commonEvents, (command) => {
        if (command.type !== "transferPlayer" || !maps.has(command.mapId)) return;
        places.push({ mapId: command.mapId, x: command.x, y: command.y });
        isOver &&= page !== active && ARRIVAL_TRIGGERS.includes(page.trigger);
      });
    }
  }
  return isOver ? places[0] : undefined;
}
