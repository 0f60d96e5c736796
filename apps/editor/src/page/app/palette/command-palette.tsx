import { type KeyboardEvent, useMemo, useState } from "react";
import { Icon } from "../../form/icon";
import { keepInSight } from "../../form/keep-in-sight";
import { Modal } from "../../form/modal";
import { useEditorStore } from "../../store/editor-store";
import { useWorkbench } from "../../workbench/workbench-store";
import { findCommands, type PaletteCommand, paletteCommands } from "./commands";
import "./command-palette.css";

const RESULT_LIMIT = 40;

export function CommandPalette() {
  const bundle = useEditorStore((state) => state.openedProject?.bundle);
  const [query, setQuery] = useState("");
  const [highlighted, setHighlighted] = useState(0);
  const commands = useMemo(() => (bundle ? paletteCommands(bundle) : []), [bundle]);
  const found = useMemo(() => findCommands(commands, query), [commands, query]);
  const results = found.slice(0, RESULT_LIMIT);
  const left = found.length - results.length;

  const close = () => useWorkbench.getState().setShowCommands(false);

  function run(command: PaletteCommand | undefined) {
    if (!command) return;
    close();
    command.run();
    if (command.opensEditor) useWorkbench.getState().requestFocus();
  }

  function chooseByKey(event: KeyboardEvent) {
    if (event.key === "ArrowDown") setHighlighted(Math.max(0, Math.min(results.length - 1, highlighted + 1)));
    else if (event.key === "ArrowUp") setHighlighted(Math.max(0, highlighted - 1));
    else if (event.key === "Enter") run(results[highlighted]);
    else return;
    event.preventDefault();
  }

  return (
    <Modal id="palette" title="Find anything" onClose={close}>
      <div className="palette-search row muted">
        <Icon name="search" />
        <input
          type="search"
          // biome-ignore lint/a11y/noAutofocus: the palette is opened to type into it
          autoFocus
          aria-label="Search tools and records"
          aria-controls="palette-results"
          aria-activedescendant={results[highlighted] && `palette-result-${highlighted}`}
          placeholder="Try ‘sword’, ‘map’, or a character name…"
          value={query}
          onChange={(event) => {
            setQuery(event.target.value);
            setHighlighted(0);
          }}
          onKeyDown={chooseByKey}
        />
      </div>
      <section id="palette-results" className="palette-results" aria-label="Search results">
        {results.map((command, index) => (
          <button
            type="button"
            key={`${index} ${command.id}`}
            id={`palette-result-${index}`}
            className={`list-item palette-result ${index === highlighted ? "active" : ""}`}
            ref={index === highlighted ? keepInSight : undefined}
            onClick={() => run(command)}
          >
            <span className="palette-text name-lines">
              <strong className="ellipsis">{command.label}</strong>
              <small className="ellipsis muted">{command.detail}</small>
            </span>
            <span aria-hidden="true">↵</span>
          </button>
        ))}
        {query.trim() && left > 0 && <p className="palette-empty">{left} more: keep typing to find them.</p>}
        {results.length === 0 && (
          <p className="palette-empty">No matches. Try “combat”, “sprites”, or “events”.</p>
        )}
      </section>
      <p className="palette-hint">↑ ↓ to choose · Enter to open · Esc to close</p>
    </Modal>
  );
}
