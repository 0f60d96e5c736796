import type { EventCommand } from "@halvane/shared/model/commands";
import { createViewState } from "./create-view-state";

/** The ticked commands, compared by identity. */
export type Ticks = ReadonlySet<EventCommand>;

export const useTicks = createViewState<Readonly<Record<string, Ticks>>>({});

/**
 * Clears all ticks when an event is opened: "Delete" and "Cut" must not act on ticks that the author has forgotten.
 */
export const untickAllLists = () => useTicks.setState({}, true);
