import type { EventCommand } from "@halvane/shared/model/commands";
import { createViewState } from "./create-view-state";

/** The identities of ticked commands. */
export type Ticks = ReadonlySet<EventCommand>;

/** By command list. */
export const useTicks = createViewState<Readonly<Record<string, Ticks>>>({});

/** "Delete" and "Cut" must not act on ticks that the author has forgotten. */
export const untickAllLists = () => useTicks.setState({}, true);
