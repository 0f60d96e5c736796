import { copyEvents } from "@halvane/shared/maps/copy-events";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { createId } from "@halvane/shared/model/record-ids";
import type { ValidationIssue } from "@halvane/shared/validation/validate-project";
import { editRecord } from "../../store/edit-record";

/**
 * If several events have the same id, returns a function that gives the last one a new id. References to the old id
 * then apply to the first event.
 */
export function separateEvents({ maps }: ProjectBundle, { id }: ValidationIssue): (() => void) | undefined {
  const [kind, mapId, eventId] = id.split(":");
  const map = maps.find((candidate) => candidate.id === mapId);
  if (kind !== "duplicate-event" || !map) return;
  return () => {
    const position = map.events.findLastIndex((event) => event.id === eventId);
    const [separate] = copyEvents([map.events[position]!], () => createId("event"));
    editRecord("maps", map.id, "Give event its own identifier", ({ events }) => {
      events[position] = separate!;
    });
  };
}
