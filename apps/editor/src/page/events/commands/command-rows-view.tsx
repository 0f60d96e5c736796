import type { EventCommand } from "@halvane/shared/model/commands";
import { useVirtualizer } from "@tanstack/react-virtual";
import { type KeyboardEvent, type MouseEvent, type Ref, useEffect, useId, useRef } from "react";
import { keepInSight, keepRowInSight } from "../../form/keep-in-sight";
import { useListMemory } from "../../view-state/list-memory";
import { scrollTopOf } from "../../view-state/scroll-memory";
import type { CommandLists, NameOf } from "./command-records";
import { CommandRowView, type RowActions } from "./command-row";
import { type DisplayRow, topLevelIndex } from "./command-rows";

/** Matches the height of `.command-row`. */
const ROW_HEIGHT_PIXELS = 30;

/** Keeps some rows around the current one visible. */
const ROWS = { height: ROW_HEIGHT_PIXELS, around: 3 };

interface CommandRowsViewProps {
  /** The name under which the scroll position is saved. */
  name: string;
  rows: readonly DisplayRow[];
  /** The row that keyboard shortcuts apply to. */
  current: number;
  commandCount: number;
  previewed: EventCommand | undefined;
  ticked: ReadonlySet<number>;
  arranges: boolean;
  actions: RowActions;
  lists: CommandLists;
  nameOf: NameOf;
  ref: Ref<HTMLDivElement>;
  onPoint: (row: number) => void;
  /** Called when the focus moves here from another field of the event, for example with Tab. */
  onReach: () => void;
  onKeyDown: (event: KeyboardEvent) => void;
}

/**
 * A virtual list of command rows. The list itself has the focus, so that scrolling a row out of view doesn't lose it.
 */
export function CommandRowsView(props: CommandRowsViewProps) {
  const { name, rows, current, commandCount, previewed, ticked, arranges, actions, lists, nameOf } = props;
  const { ref, onPoint, onReach, onKeyDown } = props;
  const scroller = useRef<HTMLDivElement>(null);
  const id = useId();
  const view = useVirtualizer({
    count: rows.length,
    getScrollElement: () => scroller.current,
    estimateSize: () => ROW_HEIGHT_PIXELS,
    overscan: 8,
    initialOffset: () => scrollTopOf(name),
  });

  // Scrolls only after keyboard navigation: a clicked row must stay under the pointer until the button is released.
  const pointed = useRef<number>(undefined);
  useListMemory(scroller, name, current, (list) => {
    if (pointed.current !== current) keepRowInSight(list, current, ROWS);
    pointed.current = undefined;
  });
  // The preview makes the list smaller and could hide the row of the shown message.
  useEffect(() => {
    if (previewed) keepInSight(scroller.current!.querySelector<HTMLElement>(".current"));
  }, [previewed]);

  function point(event: MouseEvent<HTMLElement>) {
    const row = (event.target as HTMLElement).closest<HTMLElement>("[data-row]");
    if (!row) return;
    // Otherwise, buttons in the row would take the focus from the list.
    event.preventDefault();
    event.currentTarget.focus({ preventScroll: true });
    pointed.current = Number(row.dataset.row);
    // A click on a checkbox selects the row after ticking it, so that it adds to the ticks.
    if (!(event.target instanceof HTMLInputElement)) onPoint(pointed.current);
  }

  return (
    <div className="command-rows" ref={scroller}>
      <div
        ref={ref}
        data-work
        role="tree"
        aria-multiselectable="true"
        aria-label="Commands"
        aria-activedescendant={`${id}${current}`}
        tabIndex={0}
        style={{ height: view.getTotalSize() }}
        onMouseDown={point}
        onFocus={({ currentTarget, relatedTarget }) => {
          // When an event is opened from the map or by a search, the list also gets the focus.
          if (currentTarget.closest(".event-detail")?.contains(relatedTarget)) onReach();
        }}
        onKeyDown={onKeyDown}
      >
        {view.getVirtualItems().map(({ index: position, start }) => {
          const row = rows[position]!;
          const index = row.kind === "command" ? topLevelIndex(row) : undefined;
          return (
            <CommandRowView
              key={position}
              {...{ row, position, arranges, actions, lists, nameOf }}
              id={`${id}${position}`}
              current={position === current}
              ticked={index !== undefined && ticked.has(index)}
              last={index === commandCount - 1}
              top={start}
            />
          );
        })}
      </div>
    </div>
  );
}
