import type { GameMap } from "@halvane/shared/model/maps";
import { createId } from "@halvane/shared/model/record-ids";
import { copyName, LONGEST_NAME } from "@halvane/shared/model/record-names";
import { useEditorStore } from "./editor-store";

/** Adds a copy of the map, with its own map id, to the end of the map list. The editor stays on the current map. */
export function addMapCopy(map: GameMap, { events = map.events, word = "Copy" } = {}): GameMap {
  const { openedProject, mutateBundle } = useEditorStore.getState();
  const name = copyName(map.name, openedProject!.bundle.maps, LONGEST_NAME, word);
  // Frozen, so that Immer doesn't search its millions of cells for drafts.
  const copy = Object.freeze({ ...map, id: createId("map"), name, events });
  mutateBundle("Duplicate map", (bundle) => {
    bundle.maps.push(copy);
  });
  return copy;
}
