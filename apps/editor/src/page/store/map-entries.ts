import type { GameMap } from "@halvane/shared/model/maps";
import { applyChange, editRecord } from "./edit-record";

/** The lists of a map whose entries have no ids: they are identified by index. */
type EntryList = "encounters" | "parallaxLayers" | "roofRegions";

/** Edits an entry as one undo step with this label. Does nothing if the entry no longer exists. */
export function editMapEntry<List extends EntryList>(
  mapId: string,
  list: List,
  index: number,
  label: string,
  change: Partial<GameMap[List][number]>,
  groupKey?: string,
): void {
  const apply = ({ [list]: entries }: GameMap) => applyChange<GameMap[List][number]>(entries[index], change);
  editRecord("maps", mapId, label, apply, groupKey);
}

export function removeMapEntry(mapId: string, list: EntryList, index: number, label: string): void {
  editRecord("maps", mapId, label, ({ [list]: entries }) => void entries.splice(index, 1));
}
