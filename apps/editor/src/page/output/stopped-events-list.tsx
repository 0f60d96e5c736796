import { Button } from "../form/button";
import { useStoppedEvents } from "../play/stopped-events";
import { openEvent } from "../store/open-event";

/** The events that stopped with an error in the latest playtest. A click on a line opens the event. */
export function StoppedEventsList() {
  const failures = useStoppedEvents((state) => state.failures);
  if (failures.length === 0) return null;
  return (
    <ul className="dock-lines" aria-label="Events stopped in the playtest">
      {failures.map(({ mapId, eventId, eventName, message }, index) => (
        <li key={index} className="dock-line level-error">
          <span className="dock-level">stopped</span>
          <Button look="quiet" small onClick={() => openEvent(mapId, eventId)}>
            {eventName}
          </Button>
          <span className="selectable">{message}</span>
        </li>
      ))}
    </ul>
  );
}
