import type { MapStamp } from "@halvane/shared/model/map-stamps";
import type { Tileset } from "@halvane/shared/model/tilesets";
import { useEffect, useMemo, useRef } from "react";
import { TextInput } from "../../form/controls";
import { selectInPlace, useListMemory } from "../../view-state/list-memory";
import { useMapEditor } from "../map-editor-state";
import { PencilHint } from "../palette/pencil-hint";
import { selectBestMatch } from "../select-best-match";
import { selectOnPress } from "../select-on-press";
import { SidePanelHeading } from "../side-panel-heading";
import { stampGroups, stampNames } from "./stamp-groups";
import { StampPreview } from "./stamp-preview";
import "./stamp-browser.css";

const HINT =
  "Click the map to paste the selected room. It brings its own collision and events; the top-left corner lands where you click.";

interface StampBrowserProps {
  stamps: readonly MapStamp[];
  tileset: Tileset;
  sheet: HTMLImageElement | undefined;
}

export function StampBrowser({ stamps, tileset, sheet }: StampBrowserProps) {
  const stampSearch = useMapEditor((state) => state.stampSearch);
  const stampReport = useMapEditor((state) => state.stampReport);
  const selectedStampId = useMapEditor((state) => state.selectedStampId);
  const groups = useMemo(() => stampGroups(stamps, stampSearch), [stamps, stampSearch]);
  const names = useMemo(() => stampNames(stamps), [stamps]);
  const list = useRef<HTMLDivElement>(null);
  const listName = `stamps ${tileset.id} ${stampSearch}`;
  useListMemory(list, listName, selectedStampId);
  // Clears the search if a newly opened map has no stamps that match it.
  useEffect(() => {
    const { stampSearch: wanted } = useMapEditor.getState();
    if (stampGroups(stamps, wanted).length === 0) useMapEditor.setState({ stampSearch: "" });
  }, [stamps]);

  return (
    <>
      <SidePanelHeading eyebrow="Rooms" title={tileset.name} />
      <TextInput
        type="search"
        placeholder="Search rooms"
        aria-label="Search stamps"
        value={stampSearch}
        onChange={({ target }) => useMapEditor.setState({ stampSearch: target.value })}
        onKeyDown={selectBestMatch}
      />
      <div ref={list} className="stamp-groups stack">
        {groups.length === 0 && (
          <p className="muted">
            {stamps.length === 0
              ? `No rooms use ${tileset.name}. To add tilesets with rooms, choose Project ▸ Import Genre Pack.`
              : "No room matches that search."}
          </p>
        )}
        {groups.length === 0 && stampSearch && <PencilHint tileset={tileset} search={stampSearch} />}
        {groups.map((group) => (
          <section key={group.category}>
            <h3 className="eyebrow">{group.category}</h3>
            <div className="stamp-grid">
              {group.stamps.map((stamp) => (
                <button
                  key={stamp.id}
                  type="button"
                  className="stamp-button"
                  aria-pressed={stamp.id === selectedStampId}
                  title={`${names.get(stamp)} — ${sizeOf(stamp)}${eventsOf(stamp, ", ")}`}
                  {...selectOnPress(() => {
                    selectInPlace(listName, stamp.id);
                    useMapEditor.setState({ selectedStampId: stamp.id });
                  })}
                >
                  <StampPreview stamp={stamp} tileset={tileset} sheet={sheet} />
                  <span className="ellipsis">{names.get(stamp)}</span>
                  <small>
                    {sizeOf(stamp)}
                    {eventsOf(stamp, " · ")}
                  </small>
                </button>
              ))}
            </div>
          </section>
        ))}
      </div>
      <p className="panel-note" role="status">
        {stampReport || (stamps.length > 0 && HINT)}
      </p>
    </>
  );
}

export const sizeOf = (stamp: MapStamp) => `${stamp.width}×${stamp.height}`;

export const eventsOf = (stamp: MapStamp, separator: string) =>
  stamp.events.length > 0 ? `${separator}${stamp.events.length} events` : "";
