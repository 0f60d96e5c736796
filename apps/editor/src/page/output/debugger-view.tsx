import { StoppedEventsList } from "./stopped-events-list";

/** Until the event editors bring the debugger, only what a play-test has found. */
export function DebuggerView() {
  return (
    <>
      <StoppedEventsList />
      <p className="dock-empty">Step through the commands of an event here.</p>
    </>
  );
}
