import { lazy, Suspense, useState } from "react";
import { useEditorStore } from "../store/editor-store";
import { StoppedEventsList } from "./stopped-events-list";

const EventDebugger = lazy(async () => ({
  default: (await import("../events/debugger/event-debugger")).EventDebugger,
}));

/** What stopped in the latest playtest, and the debugger, whose place is kept while the dock shows something else. */
export function DebuggerView({ visible }: { visible: boolean }) {
  const [place, setPlace] = useState({ eventKey: "", step: 0 });
  const bundle = useEditorStore((state) => (visible ? state.openedProject?.bundle : undefined));
  if (!visible) return null;
  return (
    <div className="debugger-view tool">
      <StoppedEventsList />
      <Suspense>
        <EventDebugger
          bundle={bundle}
          eventKey={place.eventKey}
          onEventKeyChange={(eventKey) => setPlace({ eventKey, step: 0 })}
          step={place.step}
          onStepChange={(step) => setPlace({ ...place, step })}
        />
      </Suspense>
    </div>
  );
}
