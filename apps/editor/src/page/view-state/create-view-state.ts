import { create } from "zustand";

const resets: (() => void)[] = [];

/**
 * Creates a store for view state, such as a tool's zoom, filter or selection. It is kept while the project is open.
 * Only the visible part of the last shown map is saved. `keep` returns what the next project also gets, such as a
 * clipboard.
 */
export function createViewState<State extends object>(
  initial: State | (() => State),
  keep?: (state: State) => Partial<State>,
) {
  const begin = typeof initial === "function" ? initial : () => initial;
  const useViewState = create<State>()(begin);
  resets.push(() => useViewState.setState({ ...begin(), ...keep?.(useViewState.getState()) }, true));
  return useViewState;
}

/** Resets all view state. Called when the project is closed or a different one is opened. */
export function resetViewState(): void {
  for (const reset of resets) reset();
}
