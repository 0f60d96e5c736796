import type { Locale } from "@halvane/shared/model/bundle";
import type { GameTextEntry } from "@halvane/shared/text/game-text";
import { memo, useMemo, useRef, useState } from "react";
import { ChoiceField } from "../../form/choice-field";
import { Checkbox, TextArea } from "../../form/controls";
import { rowsInSightAnd } from "../../form/rows-in-sight";
import { TextField } from "../../form/text-field";
import { createViewState } from "../../view-state/create-view-state";
import { useVirtualRows } from "../../view-state/virtual-rows";
import { translate } from "./edit-locales";
import {
  filterRows,
  gameRows,
  INTERFACE_ROWS,
  type RowFilter,
  type TranslationRow,
  translationOf,
} from "./translation-rows";

const KINDS: [RowFilter["kind"], string][] = [
  ["all", "Everything"],
  ["dialogue", "Dialogue"],
  ["name", "Names"],
  ["description", "Descriptions"],
  ["choice", "Choices"],
  ["objective", "Objectives"],
];

/** The maximum lengths of stored translations. */
const MAX_LENGTHS = { game: 10_000, ui: 2000 };
const ESTIMATED_ROW_PIXELS = 44;

const useFilters = createViewState<Omit<RowFilter, "editedKey"> & { showInterface: boolean }>({
  kind: "all",
  search: "",
  untranslatedOnly: false,
  showInterface: false,
});
const { setState: filterBy } = useFilters;

interface TranslationTableProps {
  tag: string;
  locale: Locale;
  entries: readonly GameTextEntry[];
}

export function TranslationTable({ tag, locale, entries }: TranslationTableProps) {
  const { kind, search, untranslatedOnly, showInterface } = useFilters();
  const [editedKey, setEditedKey] = useState<string | null>(null);

  const part = showInterface ? "ui" : "game";
  const table = locale[part];
  const all = useMemo(() => (showInterface ? INTERFACE_ROWS : gameRows(entries)), [showInterface, entries]);
  const rows = useMemo(
    () => filterRows(all, table, { kind, search, untranslatedOnly, editedKey }),
    [all, table, kind, search, untranslatedOnly, editedKey],
  );
  const scroller = useRef<HTMLDivElement>(null);
  const visible = useVirtualRows(scroller, `translations ${part} ${kind} ${untranslatedOnly} ${search}`, {
    count: rows.length,
    estimateSize: () => ESTIMATED_ROW_PIXELS,
    getItemKey: (index) => `${part} ${rows[index]!.key}`,
    overscan: 6,
    rangeExtractor: rowsInSightAnd(rows.findIndex(({ key }) => key === editedKey)),
  });

  return (
    <>
      <div className="translation-filters">
        <ChoiceField label="Show" value={kind} choices={KINDS} onChoose={(kind) => filterBy({ kind })} />
        <TextField
          label="Search"
          placeholder="Find English or a location…"
          value={search}
          onChange={(search) => filterBy({ search })}
        />
        <Checkbox
          label="Untranslated only"
          checked={untranslatedOnly}
          onChange={(untranslatedOnly) => filterBy({ untranslatedOnly })}
        />
        <Checkbox
          label="Show the Halvane interface instead"
          checked={showInterface}
          onChange={(showInterface) => filterBy({ showInterface })}
        />
      </div>
      <div className="translation-row translation-heading">
        <span>Where</span>
        <span>English</span>
        <span>{locale.name}</span>
      </div>
      <div className="translation-rows" ref={scroller} data-work tabIndex={-1}>
        {rows.length === 0 && <p className="muted">Nothing matches that filter.</p>}
        <ul className="virtual-rows" style={{ height: visible.getTotalSize() }}>
          {visible.getVirtualItems().map(({ index, start, key }) => {
            const row = rows[index]!;
            return (
              <li
                // The language is part of the key, so that choosing a different language creates new text fields.
                key={`${tag} ${key}`}
                ref={visible.measureElement}
                data-index={index}
                style={{ transform: `translateY(${start}px)` }}
              >
                <Row
                  row={row}
                  tag={tag}
                  part={part}
                  translation={translationOf(table, row.key)}
                  onEdit={setEditedKey}
                />
              </li>
            );
          })}
        </ul>
      </div>
    </>
  );
}

interface RowProps {
  row: TranslationRow;
  tag: string;
  part: "game" | "ui";
  translation: string;
  onEdit: (key: string | null) => void;
}

const Row = memo(function Row({ row, tag, part, translation, onEdit }: RowProps) {
  return (
    <div className="translation-row">
      {part === "ui" ? <code>{row.place}</code> : <span className="muted">{row.place}</span>}
      <span className="translation-source">{row.source}</span>
      <TextArea
        rows={1}
        aria-label={`${row.place} in ${tag}`}
        placeholder={row.source}
        maxLength={MAX_LENGTHS[part]}
        value={translation}
        onFocus={() => onEdit(row.key)}
        onBlur={() => onEdit(null)}
        onChange={({ target }) => translate(tag, part, row.key, target.value)}
      />
    </div>
  );
});
