import type { MapEvent } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import { useEditorStore } from "../store/editor-store";

/** One labelled edit of a map's own fields; nothing changes when the map is gone. */
export function editMap(
  mapId: string,
  label: string,
  change: (map: GameMap) => void,
  groupKey?: string,
): void {
  useEditorStore.getState().mutateBundle(
    label,
    (bundle) => {
      const map = bundle.maps.find((candidate) => candidate.id === mapId);
      if (map) change(map);
    },
    groupKey,
  );
}

export function editMapEvent(
  mapId: string,
  eventId: string,
  label: string,
  change: (event: MapEvent) => void,
): void {
  editMap(mapId, label, (map) => {
    const event = map.events.find((candidate) => candidate.id === eventId);
    if (event) change(event);
  });
}
