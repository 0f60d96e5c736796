import type { DatabaseList, RecordOf } from "@halvane/shared/rules/new-database-records";
import { useVirtualizer } from "@tanstack/react-virtual";
import { type RefObject, useDeferredValue, useMemo } from "react";
import { GlyphButton } from "../../form/button";
import { TextInput } from "../../form/controls";
import { keepRowInSight } from "../../form/keep-in-sight";
import { listBox, listBoxEntry, moveToList } from "../../form/list-box";
import type { DatabaseCategory } from "../../store/database-categories";
import { useEditorStore } from "../../store/editor-store";
import { useListMemory, useListSearch } from "../../view-state/list-memory";
import { scrollTopOf } from "../../view-state/scroll-memory";
import { listedRecords } from "./record-order";
import { RecordPicture } from "./record-picture";

const ROW_HEIGHT = 42;

interface RecordListProps {
  category: DatabaseCategory;
  records: readonly RecordOf<DatabaseList>[];
  selected: RecordOf<DatabaseList> | undefined;
  onCreate: () => void;
  /** Called when the author presses Enter. */
  onOpen: () => void;
  rowsRef: RefObject<HTMLDivElement | null>;
}

/** The records of a category, sorted by name. Only the visible rows are rendered. */
export function RecordList({
  category,
  records,
  selected,
  onCreate,
  onOpen,
  rowsRef: scroller,
}: RecordListProps) {
  const [search, setSearch] = useListSearch(`database ${category.id}`, selected);
  const name = `database ${category.id} ${search}`;
  // Deferred, so that sorting a long list doesn't delay typing.
  const sorted = useDeferredValue(records);
  const listed = useMemo(() => listedRecords(sorted, search), [sorted, search]);
  const rows = useVirtualizer({
    count: listed.length,
    getScrollElement: () => scroller.current,
    estimateSize: () => ROW_HEIGHT,
    overscan: 8,
    initialOffset: () => scrollTopOf(name),
  });
  const selectedRow = listed.findIndex(({ id }) => id === selected?.id);
  // Renaming a record moves its row, but the list keeps its scroll position, so that the author can go on to the next.
  const listedId = selectedRow < 0 ? undefined : selected?.id;
  useListMemory(scroller, name, listedId, (list) => {
    // A deletion selects nothing, so the form shows the first record, but the list keeps its scroll position.
    const isSelected = useEditorStore.getState().inspectorSelection !== null;
    if (isSelected) keepRowInSight(list, selectedRow, { height: ROW_HEIGHT });
  });

  const select = (id: string) =>
    useEditorStore.getState().setInspectorSelection({ type: category.selection, id });
  const box = { label: category.label, entries: listed, chosen: selectedRow, onChoose: select, onOpen };

  return (
    <section className="database-records stack" aria-label="Records">
      <header className="row">
        <TextInput
          type="search"
          aria-label={`Search ${category.id}`}
          placeholder={`Search ${category.id}…`}
          value={search}
          onChange={({ target }) => setSearch(target.value)}
          onKeyDown={moveToList(box, scroller)}
        />
        <GlyphButton glyph="＋" label="Create entry" data-once onClick={onCreate} />
      </header>
      {listed.length === 0 && records.length > 0 && <p className="muted no-records">No names match.</p>}
      <div ref={scroller} className="record-rows" data-work {...listBox(box)}>
        <div style={{ height: rows.getTotalSize() }}>
          {rows.getVirtualItems().map(({ index, start }) => {
            const record = listed[index]!;
            return (
              <button
                key={record.id}
                {...listBoxEntry(record.id, record.id === selected?.id, select)}
                className="list-item record-row"
                style={{ height: ROW_HEIGHT, transform: `translateY(${start}px)` }}
              >
                <RecordPicture category={category.id} record={record} />
                <span className="record-name name-lines">
                  <span className="ellipsis" title={record.name}>
                    {record.name}
                  </span>
                  <small className="muted ellipsis" title={record.id}>
                    {record.id}
                  </small>
                </span>
              </button>
            );
          })}
        </div>
      </div>
    </section>
  );
}
