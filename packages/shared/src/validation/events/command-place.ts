import type { GameMap } from "../../model/maps";
import type { CheckedProject } from "../checked-project";
import type { ValidationIssue } from "../validate-project";

/** Where a command stands: what it names is judged from there. */
export interface CommandPlace {
  project: CheckedProject;
  map: GameMap;
  location: string;
  /** Map and event id, as issue ids carry them. */
  scope: string;
  /** The maps to which any command of the page leads the player. */
  transferMapIds: ReadonlySet<string>;
  /** The common events that any command of the page calls. */
  calledEventIds: ReadonlySet<string>;
  /** The labels that stand anywhere on the page. */
  labels: ReadonlySet<string>;
}

/** The first fault of a command, if it has any. */
export type Finding = ValidationIssue | undefined;
