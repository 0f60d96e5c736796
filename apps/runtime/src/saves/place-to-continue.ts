import {
  createInitialEventState,
  type EventState,
  selectActiveEventPage,
} from "@halvane/shared/events/state";
import { visitCalledCommands } from "@halvane/shared/events/visit-commands";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { Point } from "@halvane/shared/model/identifiers";
import type { EventPage } from "@halvane/shared/model/map-events";
import type { SaveData } from "@halvane/shared/rules/save-data";
import { ARRIVAL_TRIGGERS } from "../core/arrival-triggers";
import { recordsOf } from "../core/project-records";
import { checkedCommands } from "./checked-commands";
import { mapValues } from "./id-tables";

interface Place extends Point {
  mapId: string;
}

/**
 * Where players continue after an update has deleted their map: at the game's starting position. If only an opening
 * scene leads on from there and it doesn't play again, they continue where it ends. Otherwise they would be trapped.
 */
export function placeToContinue(bundle: ProjectBundle, save: SaveData): Place {
  const { startingMapId, startingPosition } = bundle.manifest.settings;
  let place: Place = { ...startingPosition, mapId: startingMapId };
  const passed = new Set<string>();
  while (!passed.has(place.mapId)) {
    passed.add(place.mapId);
    place = endOfOpening(bundle, save, place) ?? place;
  }
  return place;
}

/** Where the map's opening scene ends. Returns undefined if players can still leave the map or ever come back to it. */
function endOfOpening(bundle: ProjectBundle, save: SaveData, place: Place): Place | undefined {
  const { maps } = recordsOf(bundle);
  const lastTransfer = (state: EventState, isMeant: (page: EventPage) => boolean): Place | undefined => {
    let last: Place | undefined;
    for (const { id, pages } of maps.get(place.mapId)?.events ?? []) {
      const page = pages[selectActiveEventPage(pages, { ...state, currentMapId: place.mapId }, id)];
      if (!page || !isMeant(page)) continue;
      visitCalledCommands(page.commands, bundle.commonEvents, (command) => {
        if (command.type === "transferPlayer" && maps.has(command.mapId)) last = command;
      });
    }
    return last;
  };
  // After the first map, `place` is the transfer that led here.
  const isRevisited = checkedCommands(bundle).some(
    (command) => command.type === "transferPlayer" && command.mapId === place.mapId && command !== place,
  );
  const quests = mapValues(save.quests, ({ state }) => state);
  if (isRevisited || lastTransfer({ ...save, quests }, () => true)) return undefined;
  return lastTransfer(createInitialEventState(bundle), ({ trigger }) => ARRIVAL_TRIGGERS.includes(trigger));
}
