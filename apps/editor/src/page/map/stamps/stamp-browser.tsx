import type { MapStamp } from "@halvane/shared/model/map-stamps";
import type { GameMap } from "@halvane/shared/model/maps";
import type { Tileset } from "@halvane/shared/model/tilesets";
import { useMemo } from "react";
import { Button } from "../../form/button";
import { TextInput } from "../../form/controls";
import { inWords } from "../../form/in-words";
import { useMapEditor } from "../map-editor-state";
import { addLayer } from "../painting/add-layer";
import { SidePanelHeading } from "../side-panel-heading";
import { missingRole } from "./missing-layer";
import { stampGroups } from "./stamp-groups";
import { StampPreview } from "./stamp-preview";
import "./stamp-browser.css";

const HINT =
  "Click the map to paste the selected room. It brings its own collision and events; the top-left corner lands where you click.";

interface StampBrowserProps {
  map: GameMap;
  stamps: readonly MapStamp[];
  tileset: Tileset;
  sheet: HTMLImageElement | undefined;
}

export function StampBrowser({ map, stamps, tileset, sheet }: StampBrowserProps) {
  const stampSearch = useMapEditor((state) => state.stampSearch);
  const stampReport = useMapEditor((state) => state.stampReport);
  const selectedStampId = useMapEditor((state) => state.selectedStampId);
  const groups = useMemo(() => stampGroups(stamps, stampSearch), [stamps, stampSearch]);

  const selectedStamp = stamps.find((stamp) => stamp.id === selectedStampId);

  return (
    <>
      <SidePanelHeading eyebrow="Rooms" title={tileset.name} />
      <TextInput
        type="search"
        placeholder="Search rooms"
        aria-label="Search stamps"
        value={stampSearch}
        onChange={({ target }) => useMapEditor.setState({ stampSearch: target.value })}
      />
      <div className="stamp-groups">
        {groups.length === 0 && (
          <p className="muted">
            {stamps.length === 0
              ? `No rooms use ${tileset.name}. The tilesets of genre packs have some: choose Project ▸ Import Genre Pack.`
              : "No room matches that search."}
          </p>
        )}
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
                  ref={stamp.id === selectedStampId ? bringIntoSight : undefined}
                  title={`${stamp.name} — ${sizeOf(stamp)}${eventsOf(stamp, ", ")}`}
                  onClick={() => useMapEditor.setState({ selectedStampId: stamp.id })}
                >
                  <StampPreview stamp={stamp} tileset={tileset} sheet={sheet} />
                  <span className="ellipsis">{stamp.name}</span>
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
      {selectedStamp && <MissingLayer map={map} stamp={selectedStamp} />}
      <p className="panel-note" role="status">
        {stampReport || (selectedStamp && HINT)}
      </p>
    </>
  );
}

/** The first one chosen may lie far down, and the author comes back from other tools. */
function bringIntoSight(button: HTMLButtonElement | null) {
  button?.scrollIntoView({ block: "nearest" });
}

/** New maps have no foreground, so that treetops and roofs would be missing without a word of why. */
function MissingLayer({ map, stamp }: { map: GameMap; stamp: MapStamp }) {
  const role = missingRole(stamp, map);
  if (!role) return null;
  return (
    <div className="missing-layer">
      <p>
        {map.name} has no {role} layer for part of this room.
      </p>
      <Button small onClick={() => addLayer(role, inWords(role))}>
        Add a {role} layer
      </Button>
    </div>
  );
}

export const sizeOf = (stamp: MapStamp) => `${stamp.width}×${stamp.height}`;

export const eventsOf = (stamp: MapStamp, separator: string) =>
  stamp.events.length > 0 ? `${separator}${stamp.events.length} events` : "";
