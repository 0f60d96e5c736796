import type { EntitySprite, EventObject } from "../../core/game-world";

/** Events without a picture are plain rectangles. */
export function isAnimated(object: EventObject): object is EntitySprite {
  return "anims" in object;
}
