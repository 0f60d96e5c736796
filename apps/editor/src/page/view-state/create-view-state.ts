import { create } from "zustand";

const resets: (() => void)[] = [];

/**
 * Creates a store for view state: the zoom, frame, filter or selection with which the author left a tool. It lasts while
 * the project is open and is never saved.
 */
export function createViewState<State extends object>(initial: State | (() => State)) {
  const begin = typeof initial === "function" ? initial : () => initial;
  const useViewState = create<State>()(begin);
  resets.push(() => useViewState.setState(begin(), true));
  return useViewState;
}

/** The project store calls this when another project is opened. */
export function resetViewState(): void {
  for (const reset of resets) reset();
}
