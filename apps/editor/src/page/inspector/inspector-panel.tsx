import { useRef } from "react";
import { useShallow } from "zustand/react/shallow";
import { leaveOnEnter } from "../form/leave-on-enter";
import { useEditorStore } from "../store/editor-store";
import { selectionOnShow } from "../store/selection";
import { useScrollMemory } from "../view-state/scroll-memory";
import { EventInspector } from "./event-inspector";
import { InspectorHeading } from "./inspector-heading";
import { MapInspector } from "./map-inspector";
import { TileInspector } from "./tile-inspector";
import "./inspector-panel.css";

/** The panel on the right: the properties of the selection. */
export function InspectorPanel() {
  const type = useEditorStore((state) => selectionOnShow(state)?.type);
  const panel = useRef<HTMLElement>(null);
  // Keeps the same properties visible when another event is selected.
  useScrollMemory(panel, `inspector ${type}`);
  return (
    <aside ref={panel} className="inspector side-panel stack" aria-label="Inspector" onKeyDown={leaveOnEnter}>
      <SelectedThing />
    </aside>
  );
}

function SelectedThing() {
  const bundle = useEditorStore((state) => state.openedProject?.bundle);
  const selection = useEditorStore(useShallow(selectionOnShow));
  if (!bundle) return null;
  if (!selection) {
    return (
      <>
        <InspectorHeading type="Inspector" name="No selection" />
        <p className="muted">Select a map, event, tile, or database entry.</p>
      </>
    );
  }
  switch (selection.type) {
    case "map": {
      const map = bundle.maps.find(({ id }) => id === selection.id);
      const tileset = bundle.tilesets.find(({ id }) => id === map?.tilesetId);
      return map ? <MapInspector key={map.id} map={map} tileset={tileset} assets={bundle.assets} /> : null;
    }
    case "event": {
      const map = bundle.maps.find(({ id }) => id === selection.mapId);
      const event = map?.events.find(({ id }) => id === selection.id);
      return map && event ? <EventInspector key={event.id} map={map} event={event} /> : null;
    }
    case "tile":
      return (
        <TileInspector
          map={bundle.maps.find(({ id }) => id === selection.mapId)}
          x={selection.x}
          y={selection.y}
        />
      );
    default:
      return (
        <>
          <InspectorHeading type="Database Selection" name={selection.id} />
          <p className="muted">Detailed properties are available in the Database or specialized editor.</p>
        </>
      );
  }
}
