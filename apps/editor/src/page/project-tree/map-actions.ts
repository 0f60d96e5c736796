import { copyEvents } from "@halvane/shared/maps/copy-events";
import { createId } from "@halvane/shared/model/record-ids";
import { tellSharedSwitches } from "../events/shared-switches";
import { ask } from "../form/ask";
import { addMapCopy } from "../store/add-map-copy";
import { withoutRecord } from "../store/edit-record";
import { useEditorStore } from "../store/editor-store";

/** Duplicates a map and opens the copy. The copy's events and pages get new ids, which its commands then refer to. */
export function duplicateMap(mapId: string): void {
  const { openedProject, setMap } = useEditorStore.getState();
  const map = openedProject?.bundle.maps.find((candidate) => candidate.id === mapId);
  if (!map) return;
  const events = copyEvents(map.events, () => createId("event"));
  for (const page of events.flatMap(({ pages }) => pages)) page.id = createId("page");
  const copy = addMapCopy(map, { events });
  setMap(copy.id);
  tellSharedSwitches(copy.name, events);
}

/**
 * Deletes a map and its tab, after a confirmation. If it was open, the first remaining map opens. Returns whether the
 * map was deleted.
 */
export function deleteMap(mapId: string): boolean {
  const { openedProject, activeMapId, mutateBundle, setMap, closeTab } = useEditorStore.getState();
  const maps = openedProject?.bundle.maps ?? [];
  const map = maps.find((candidate) => candidate.id === mapId);
  const remaining = maps.find((candidate) => candidate.id !== mapId);
  if (!map || !remaining) return false;
  if (!ask(`Delete map "${map.name}"? Broken transfers will be shown in Validation.`)) return false;
  mutateBundle("Delete map", (bundle) => {
    bundle.maps = withoutRecord(bundle.maps, mapId);
  });
  if (mapId === activeMapId) setMap(remaining.id);
  closeTab(`map:${mapId}`);
  return true;
}
