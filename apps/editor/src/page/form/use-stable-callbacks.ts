import { useRef, useState } from "react";

/**
 * Returns callbacks that stay the same on every render but call the latest version. Memoized rows don't render again,
 * and listeners don't have to be replaced.
 */
export function useStableCallbacks<Actions extends { [Name in keyof Actions]: (...values: never[]) => void }>(
  actions: Actions,
): Actions {
  const latest = useRef(actions);
  latest.current = actions;
  const [lasting] = useState(() => {
    // Looked up at each call: the callbacks of the first render only see the values from then.
    const names = Object.keys(latest.current) as (keyof Actions)[];
    return Object.fromEntries(
      names.map((name) => [name, (...values: never[]) => latest.current[name](...values)]),
    ) as Actions;
  });
  return lasting;
}
