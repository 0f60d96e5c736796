import { lazy, Suspense } from "react";
import { useEditorStore } from "../store/editor-store";
import { createViewState } from "../view-state/create-view-state";
import { StoppedEventsList } from "./stopped-events-list";

const EventDebugger = lazy(async () => ({
  default: (await import("../events/debugger/event-debugger")).EventDebugger,
}));

const usePlace = createViewState({ eventKey: "", step: 0 });

/** The Event Debugger tab: events that stopped with an error in the latest playtest, and the debugger. */
export function DebuggerView() {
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
