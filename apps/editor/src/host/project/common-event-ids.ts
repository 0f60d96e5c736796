import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { type CommonEvent, NUMBERED_COMMON_EVENT_ID } from "@halvane/shared/model/common-events";
import { createId } from "@halvane/shared/model/record-ids";
import { replaceParts } from "../../bridge/replace-parts";
import { areSameRecords } from "./same-records";

/**
 * Keeps both common events if two authors have added different ones with the same id, which is only a number. The one
 * saved second gets a new id. Its author's editor keeps the number until the project is opened again, so each later
 * save and recovery copy is renamed, too.
 */
export class CommonEventIds {
  readonly #newIds = new Map<unknown, string>();

  /**
   * Gives new ids to common events that the author has added since `known`, if others have saved different ones. If
   * `known` is undefined, any event may be an older one that both have changed, so all ids stay.
   */
  separate(own: readonly CommonEvent[], known: unknown, others: unknown): void {
    if (!Array.isArray(known) || !Array.isArray(others)) return;
    const knownIds = new Set(known.map(idOf));
    const othersById = new Map(others.map((event) => [idOf(event), event]));
    for (const event of own) {
      const isNew = !this.#newIds.has(event.id) && !knownIds.has(event.id);
      const other = othersById.get(event.id);
      // New events are identical until their authors add commands, and autosaves may write them before.
      const isTaken = other && (event.commands.length === 0 || !areSameRecords(event, other));
      if (isNew && isTaken && NUMBERED_COMMON_EVENT_ID.test(event.id))
        this.#newIds.set(event.id, createId("common-event"));
    }
  }

  /** Replaces the ids wherever the author's project uses them. Unchanged records stay the same objects. */
  rename(bundle: ProjectBundle): ProjectBundle {
    if (this.#newIds.size === 0) return bundle;
    const newIdOf = (id: unknown) => this.#newIds.get(id);
    return replaceParts(bundle, (part) => this.#newIds.has(part), newIdOf) as ProjectBundle;
  }
}

const idOf = (record: unknown): unknown => Object(record).id;
