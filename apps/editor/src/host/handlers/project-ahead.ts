import { isDeepStrictEqual } from "node:util";
import type { ProjectBundle } from "@halvane/shared/model/bundle";

/** What the page has of a project before it is opened. */
export class ProjectAhead {
  #sent: { opening: string; bundle: ProjectBundle } | undefined;

  send(opening: string, bundle: ProjectBundle): ProjectBundle {
    this.#sent = { opening, bundle };
    return bundle;
  }

  /** Answers what was sent for this opening. Afterwards nothing is kept, also for another one. */
  take(opening?: string): Partial<ProjectBundle> {
    const sent = this.#sent;
    this.#sent = undefined;
    return sent && sent.opening === opening ? sent.bundle : {};
  }
}

/** The parts of a project that are not in `known`. Records that were not read again are the same object in both. */
export function partsMissingIn(known: Partial<ProjectBundle>, bundle: ProjectBundle): ProjectBundle {
  const parts = Object.entries(bundle) as [keyof ProjectBundle, unknown][];
  const missing = parts.filter(([part, records]) => !isDeepStrictEqual(known[part], records));
  return Object.fromEntries(missing) as ProjectBundle;
}
