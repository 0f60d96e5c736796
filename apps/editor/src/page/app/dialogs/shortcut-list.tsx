import { Fragment } from "react";
import { platformKeys } from "../../form/command-key";

/** A list of shortcuts in two columns: keys and meanings. */
export function ShortcutList({ shortcuts }: { shortcuts: [keys: string, meaning: string][] }) {
  return (
    <dl className="shortcut-list">
      {shortcuts.map(([keys, meaning]) => (
        <Fragment key={keys}>
          <dt>
            <kbd>{platformKeys(keys)}</kbd>
          </dt>
          <dd>{meaning}</dd>
        </Fragment>
      ))}
    </dl>
  );
}
