import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { GameMap } from "@halvane/shared/model/maps";
import { useRef } from "react";
import { GlyphButton } from "../form/button";
import { TextInput } from "../form/controls";
import { listBox, listBoxEntry, moveToList } from "../form/list-box";
import { textSearch } from "../form/text-search";
import { useEventSprites } from "../map/events/use-event-sprites";
import { useListMemory, useListSearch } from "../view-state/list-memory";
import { useWorkbench } from "../workbench/workbench-store";
import { EventMark } from "./event-mark";

interface EventListProps {
  bundle: ProjectBundle;
  map: GameMap;
  shownId: string | undefined;
  onCreate: () => void;
  onChoose: (id: string) => void;
}

/** The map's events, each with its appearance at the start of the game. */
export function EventList({ bundle, map, shownId, onCreate, onChoose }: EventListProps) {
  const name = `events ${map.id}`;
  const [search, setSearch] = useListSearch(
    name,
    map.events.find(({ id }) => id === shownId),
  );
  const list = useRef<HTMLDivElement>(null);
  useListMemory(list, `${name} ${search}`, shownId);
  const { visuals, previews } = useEventSprites(bundle, map);
  const isFound = textSearch(search);
  const listed = map.events.filter(({ name }) => isFound(name));
  const box = {
    label: "Events",
    entries: listed,
    chosen: listed.findIndex(({ id }) => id === shownId),
    onChoose,
    // Focuses the event's commands.
    onOpen: () => useWorkbench.getState().requestFocus(),
  };
  return (
    <aside className="event-list stack" aria-label="Map events">
      <header className="row">
        <div className="event-list-title">
          <span className="eyebrow">Map events</span>
          <h2 className="ellipsis">{map.name}</h2>
        </div>
        <span className="spacer" />
        <GlyphButton glyph="＋" label="Create event" data-once onClick={onCreate} />
      </header>
      <TextInput
        type="search"
        aria-label="Search events"
        placeholder="Search events…"
        value={search}
        onChange={({ target }) => setSearch(target.value)}
        onKeyDown={moveToList(box, list)}
      />
      {listed.length === 0 && map.events.length > 0 && <p className="muted">No names match.</p>}
      <div ref={list} className="event-list-entries" {...listBox(box)}>
        {listed.map(({ id, name, x, y }) => {
          const visual = visuals.get(id);
          return (
            <button
              key={id}
              {...listBoxEntry(id, id === shownId, onChoose)}
              className={`list-item event-entry ${id === shownId ? "active" : ""}`}
            >
              <EventMark visual={visual} preview={visual && previews.get(visual.assetId)} />
              <span className="event-entry-text">
                <span className="ellipsis" title={name}>
                  {name}
                </span>
                <small className="muted">
                  x {x}, y {y}
                </small>
              </span>
            </button>
          );
        })}
      </div>
    </aside>
  );
}
