import { renameReferences } from "@halvane/shared/maps/copy-events";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { type CommonEvent, NUMBERED_COMMON_EVENT_ID } from "@halvane/shared/model/common-events";
import { createId } from "@halvane/shared/model/record-ids";
import { areSameRecords } from "./same-records";

/**
 * Keeps both common events if two authors have added different ones with the same id, which is only a number. The one
 * saved second gets a new id. Its author's editor keeps the number until the project is opened again, so each later
 * save and recovery copy is renamed, too.
 */
export class CommonEventIds {
  readonly #newIds = new Map<string, string>();

  /** Gives new ids to common events that the author has added since `known`, if others have saved different ones. */
  separate(own: readonly CommonEvent[], known: unknown, others: unknown): void {
    for (const event of own) {
      const other = findById(others, event.id);
      const isNew = !this.#newIds.has(event.id) && !findById(known, event.id);
      const isTaken = other && !areSameRecords(event, other);
      if (isNew && isTaken && NUMBERED_COMMON_EVENT_ID.test(event.id))
        this.#newIds.set(event.id, createId("common-event"));
    }
  }

  /** Renames the author's common events and all calls of them. Unchanged maps stay the same objects. */
  rename(bundle: ProjectBundle): ProjectBundle {
    if (this.#newIds.size === 0) return bundle;
    const withNewCalls = <Events>(events: Events): Events => {
      const renamed = structuredClone(events);
      renameReferences(renamed, this.#newIds);
      return areSameRecords(renamed, events) ? events : renamed;
    };
    const commonEvents = withNewCalls(bundle.commonEvents).map((event) => ({
      ...event,
      id: this.#newIds.get(event.id) ?? event.id,
    }));
    const maps = bundle.maps.map((map) => {
      // Recovery copies aren't validated, so an entry may not be a map.
      const events = withNewCalls(map?.events);
      return events === map?.events ? map : { ...map, events };
    });
    return { ...bundle, commonEvents, maps };
  }
}

const findById = (records: unknown, id: string) =>
  Array.isArray(records) ? records.find((record) => Object(record).id === id) : undefined;
