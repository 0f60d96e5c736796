import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { MapEvent } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import { useEffect, useRef, useState } from "react";
import { flushSync } from "react-dom";
import { Button } from "../form/button";
import { deleteSelection } from "../project-tree/editing-actions";
import { editRecord } from "../store/edit-record";
import { useEditorStore } from "../store/editor-store";
import { writtenEvent } from "../store/selection";
import { EventHeader } from "./event-header";
import { EventList } from "./event-list";
import { EventPages } from "./event-pages";
import { copyOfEvent, newEvent } from "./event-records";
import "./event-editor.css";

/** Writes the events of the map that is open. */
export function EventEditor() {
  const project = useEditorStore((state) => state.openedProject);
  const activeMapId = useEditorStore((state) => state.activeMapId);
  const map = project?.bundle.maps.find((candidate) => candidate.id === activeMapId);
  if (!project || !map) {
    return <div className="empty-state">Choose a map to edit its events.</div>;
  }
  return <MapEvents key={map.id} bundle={project.bundle} rootPath={project.rootPath} map={map} />;
}

/** Where the author goes on in the event: on the page that he left, if he wrote it last. */
function pageLeft(map: GameMap, event: MapEvent | undefined): number {
  const left = useEditorStore.getState().lastWritten[map.id];
  return left && left.eventId === event?.id && event.pages[left.pageIndex] ? left.pageIndex : 0;
}

interface MapEventsProps {
  bundle: ProjectBundle;
  rootPath: string;
  map: GameMap;
}

function MapEvents({ bundle, rootPath, map }: MapEventsProps) {
  const selection = useEditorStore((state) => state.inspectorSelection);
  const event = writtenEvent(map, selection);
  const [pageIndex, setPageIndex] = useState(() => pageLeft(map, event));
  const nameField = useRef<HTMLInputElement>(null);

  const eventId = event?.id;
  useEffect(() => {
    if (eventId) useEditorStore.getState().rememberWritten(map.id, { eventId, pageIndex });
  }, [map.id, eventId, pageIndex]);

  function select(id: string) {
    useEditorStore.getState().setInspectorSelection({ type: "event", mapId: map.id, id });
  }

  function add(label: string, added: MapEvent) {
    editRecord("maps", map.id, label, ({ events }) => events.push(added));
    select(added.id);
  }

  function create() {
    flushSync(() => add("Create event", newEvent()));
    setPageIndex(0);
    // A new event is named first.
    nameField.current?.select();
  }

  return (
    <div className="event-editor">
      <EventList
        bundle={bundle}
        map={map}
        shownId={event?.id}
        onCreate={create}
        onChoose={(id) => {
          select(id);
          setPageIndex(0);
        }}
      />
      {event ? (
        <div className="event-detail">
          <EventHeader
            map={map}
            event={event}
            nameField={nameField}
            onDuplicate={() => add("Duplicate event", copyOfEvent(event, map))}
            onDelete={() => {
              select(event.id);
              deleteSelection();
            }}
          />
          <EventPages {...{ bundle, rootPath, map, event, pageIndex }} onShowPage={setPageIndex} />
        </div>
      ) : (
        <div className="empty-state">
          <p>This map has no selected event.</p>
          <Button onClick={create}>Create Event</Button>
        </div>
      )}
    </div>
  );
}
