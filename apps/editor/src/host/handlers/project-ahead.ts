import { isDeepStrictEqual } from "node:util";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { OpenedProject } from "../../bridge/operations";

/** The prefetched project that the page already has before it is opened. */
export class PrefetchedProject {
  #sent: { opening: string; bundle: ProjectBundle } | undefined;

  send(opening: string, bundle: ProjectBundle): ProjectBundle {
    this.#sent = { opening, bundle };
    return bundle;
  }

  /**
   * Returns the project that was prefetched for this opening. The prefetched project is forgotten in any case, even
   * if it was for another opening.
   */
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
