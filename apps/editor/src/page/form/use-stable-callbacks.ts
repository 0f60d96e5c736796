import { useRef, useState } from "react";

/** The same functions at every render: rows that have them are drawn anew only when they change, listeners stay. */
export function useStableCallbacks<Actions extends { [Name in keyof Actions]: (...values: never[]) => void }>(
  actions: Actions,
): Actions {
  const latest = useRef(actions);
  latest.current = actions;
  const [lasting] = useState(() => {
    // Not those of the first render: they hold on to all that they knew then.
    const names = Object.keys(latest.current) as (keyof Actions)[];
    return Object.fromEntries(
      names.map((name) => [name, (...values: never[]) => latest.current[name](...values)]),
    ) as Actions;
  });
  return lasting;
}
