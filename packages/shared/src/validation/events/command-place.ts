import type { GameMap } from "../../model/maps";
import type { CheckedProject } from "../checked-project";
import type { ValidationIssue } from "../validate-project";

/** The map, event and page of a command, against which its references are checked. */
export interface CommandPlace {
  project: CheckedProject;
  map: GameMap;
  location: string;
  /** Map id and event id, as used in issue ids. */
  scope: string;
  /** The destinations of all transfers on the page. */
  transferMapIds: ReadonlySet<string>;
  /** The common events that the page's commands call. */
  calledEventIds: ReadonlySet<string>;
  /** The names of all labels on the page, at any depth. */
  labels: ReadonlySet<string>;
}

/** The first problem of a command, or undefined. */
export type MaybeIssue = ValidationIssue | undefined;
