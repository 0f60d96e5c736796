import { lazy, Suspense, useLayoutEffect } from "react";
import { useEditorStore } from "../store/editor-store";
import { createViewState } from "../view-state/create-view-state";
import { useShownPage } from "../view-state/edited-events";
import { StoppedEventsList } from "./stopped-events-list";

const EventDebugger = lazy(async () => ({
  default: (await import("../events/debugger/event-debugger")).EventDebugger,
}));

/** `openedKey` is the page that was last open in the Event Editor. */
const usePlace = createViewState({ openedKey: "", eventKey: "", step: 0 });

/** Shows each event or page that the author opens in the Event Editor, until the author chooses another one. */
function useOpenedEvent(): void {
  const selection = useEditorStore((state) => state.inspectorSelection);
  const { mapId, id } = selection?.type === "event" ? selection : { mapId: "", id: "" };
  const page = useShownPage(mapId, id);
  const openedKey = id && `${mapId}:${id}:${page}`;
  useLayoutEffect(() => {
    if (!openedKey || openedKey === usePlace.getState().openedKey) return;
    usePlace.setState({ openedKey, eventKey: openedKey, step: 0 });
  }, [openedKey]);
}

/** The Event Debugger tab: events that stopped with an error in the latest playtest, and the debugger. */
export function DebuggerView() {
  useOpenedEvent();
  const place = usePlace();
  const bundle = useEditorStore((state) => state.openedProject?.bundle);
  return (
    <div className="debugger-view tool">
      <StoppedEventsList />
      <Suspense>
        <EventDebugger
          bundle={bundle}
          eventKey={place.eventKey}
          onEventKeyChange={(eventKey) => usePlace.setState({ eventKey, step: 0 })}
          step={place.step}
          onStepChange={(step) => usePlace.setState({ step })}
        />
      </Suspense>
    </div>
  );
}
