import { Fragment } from "react";

/** Keys and their meanings in two columns. */
export function ShortcutList({ shortcuts }: { shortcuts: [keys: string, meaning: string][] }) {
  return (
    <dl className="shortcut-list">
      {shortcuts.map(([keys, meaning]) => (
        <Fragment key={keys}>
          <dt>
            <kbd>{keys}</kbd>
          </dt>
          <dd>{meaning}</dd>
        </Fragment>
      ))}
    </dl>
  );
}
