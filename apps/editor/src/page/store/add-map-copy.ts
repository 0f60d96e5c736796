import type { GameMap } from "@halvane/shared/model/maps";
import { createId } from "@halvane/shared/model/record-ids";
import { LONGEST_NAME, nameOfCopy } from "@halvane/shared/model/record-names";
import { useEditorStore } from "./editor-store";

/** Puts a copy with a map id of its own behind all maps; the editor stays on the map it shows. */
export function addMapCopy(map: GameMap, { events = map.events, word = "Copy" } = {}): GameMap {
  const { openedProject, mutateBundle } = useEditorStore.getState();
  const name = nameOfCopy(map.name, openedProject!.bundle.maps, LONGEST_NAME, word);
  // Frozen, so that nobody searches its millions of cells for drafts.
  const copy = Object.freeze({ ...map, id: createId("map"), name, events });
  mutateBundle("Duplicate map", (bundle) => {
    bundle.maps.push(copy);
  });
  return copy;
}
