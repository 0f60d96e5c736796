import type { GameMap } from "@halvane/shared/model/maps";
import { createId } from "@halvane/shared/model/record-ids";
import { useEditorStore } from "./editor-store";

/** Puts a copy with a map id of its own behind all maps; the editor stays on the map it shows. */
export function addMapCopy(map: GameMap, name: string, events = map.events): GameMap {
  // Frozen, so that nobody searches its millions of cells for drafts.
  const copy = Object.freeze({ ...map, id: createId("map"), name, events });
  useEditorStore.getState().mutateBundle("Duplicate map", (bundle) => {
    bundle.maps.push(copy);
  });
  return copy;
}
