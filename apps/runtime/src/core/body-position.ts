import { type EventObject, entryBody } from "./game-world";

/**
 * Moves the physics body to its object after a script has moved the object. The next physics step sees no movement.
 */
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
