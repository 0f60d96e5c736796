import { type EventObject, entryBody } from "./game-world";

/** Brings the body to where a script has put its object; to the next physics step it has not moved. */
export function syncBodyPosition(object: EventObject): void {
  const body = entryBody(object);
  if (!body) return;
  if (!("prevFrame" in body)) {
    body.reset(object.x, object.y);
    return;
  }
  body.stop();
  body.updateFromGameObject();
  body.prev.copy(body.position);
  body.prevFrame.copy(body.position);
}
