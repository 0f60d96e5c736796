import { isDeepStrictEqual } from "node:util";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { OpenedProject } from "../../bridge/operations";

/** What the page has of a project before it is opened. */
export class ProjectAhead {
  #sent: { opening: string; bundle: ProjectBundle } | undefined;

  send(opening: string, bundle: ProjectBundle): ProjectBundle {
    this.#sent = { opening, bundle };
    return bundle;
  }

  /** Answers what was sent for this opening. Afterwards nothing is kept, also for another one. */
  take(opening?: string): ProjectBundle | undefined {
    const sent = this.#sent;
    this.#sent = undefined;
    return sent?.opening === opening ? sent?.bundle : undefined;
  }
}

/** Leaves the bundle empty when the page has the same one. */
export function withoutBundleAhead(opened: OpenedProject, ahead: ProjectBundle): OpenedProject {
  // Records that were not read again are the same object in both, which takes no time to see.
  return isDeepStrictEqual(opened.bundle, ahead) ? { ...opened, bundle: {} as ProjectBundle } : opened;
}
