import { isDeepStrictEqual } from "node:util";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { OpenedProject } from "../../bridge/operations";

/** Remembers the prefetched project that was sent to the page, so that opening it doesn't send it again. */
export class PrefetchedProject {
  #sent: { opening: string; bundle: ProjectBundle } | undefined;

  send(opening: string, bundle: ProjectBundle): ProjectBundle {
    this.#sent = { opening, bundle };
    return bundle;
  }

  /** Returns the prefetched project if it was for this opening. Removes it in any case. */
  take(opening?: string): ProjectBundle | undefined {
    const sent = this.#sent;
    this.#sent = undefined;
    return sent?.opening === opening ? sent?.bundle : undefined;
  }
}

/** Empties the bundle if the page already has the same one. */
export function withoutPrefetchedBundle(opened: OpenedProject, ahead: ProjectBundle): OpenedProject {
  // Fast, because records that weren't read again are the same objects in both.
  return isDeepStrictEqual(opened.bundle, ahead) ? { ...opened, bundle: {} as ProjectBundle } : opened;
}
