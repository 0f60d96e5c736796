/** Until the event editors bring the debugger. */
export function DebuggerView() {
  return <p className="dock-empty">Step through the commands of an event here.</p>;
}
