import { mapIndex } from "@halvane/shared/maps/cells";
import { holdsLastFrame } from "@halvane/shared/model/animations";
import type { Point } from "@halvane/shared/model/identifiers";
import type { SavedEvent, SavedVisit } from "@halvane/shared/rules/save-data";
import { syncBodyPosition } from "../core/body-position";
import { feetOf } from "../core/cell-under";
import { facingToDirection } from "../core/directions";
import type { RuntimeEventVisual } from "../core/game-world";
import { authoredAction, changeSheet, isSprite } from "../systems/events/showing/event-appearance";
import type { GameScene } from "./game-scene";
import { currentMap } from "./places";

/** The events of the map that differ from their authored state or are moving, by id. */
export function movedEvents(scene: GameScene): Record<string, SavedEvent> {
  const { eventVisuals, moveRoutes } = scene.world;
  const moved: Record<string, SavedEvent> = {};
  for (const visual of eventVisuals) {
    const { id } = visual.event;
    const saved = savedEvent(scene, visual);
    if (moveRoutes.has(id) || !isAsAuthored(visual, saved)) moved[id] = saved;
  }
  return moved;
}

function savedEvent({ eventSystem, world }: GameScene, visual: RuntimeEventVisual): SavedEvent {
  const { event, pageIndex, direction, object, assetId, setKey, isDisguised } = visual;
  const post = eventSystem.postOf(visual);
  const clip = isSprite(object) ? world.animations?.currentClipFrame(object)?.clip : undefined;
  const isPosed =
    clip && holdsLastFrame(clip) && clip.action !== authoredAction(event, event.pages[pageIndex]);
  return {
    ...eventSystem.placeOf(visual),
    direction,
    opacity: object.alpha,
    home: { x: event.x, y: event.y },
    ...(post && (post.x !== event.x || post.y !== event.y) && { post }),
    ...(isDisguised && assetId && { look: { assetId, animationSetId: setKey ?? assetId } }),
    ...(isPosed && { pose: clip.action }),
  };
}

/** Whether the event is in its authored state. The direction of events that walk around doesn't count. */
function isAsAuthored({ event }: RuntimeEventVisual, saved: SavedEvent): boolean {
  const { x, y, direction, opacity, post, look, pose } = saved;
  if (x !== event.x || y !== event.y || opacity !== 1 || post || look || pose) return false;
  return event.movement !== "stationary" || direction === facingToDirection(event.facing);
}

/**
 * Restores an event's saved state. If the author has since moved the event or removed that part of the map, returns
 * false and leaves the event at its authored place.
 */
export function restoreEvent(
  scene: GameScene,
  visual: RuntimeEventVisual,
  saved: SavedEvent,
  mapSize?: SavedVisit["mapSize"],
): boolean {
  const { eventSystem, world, textures } = scene;
  const { event, object } = visual;
  const { direction, opacity, home, look, pose } = saved;
  const map = currentMap(scene);
  if (home && (home.x !== event.x || home.y !== event.y)) return false;
  if (!isOnMap(map, saved) && (!mapSize || isOnMap(mapSize, saved))) return false;
  if (look && textures.exists(look.assetId)) {
    changeSheet(world, visual, look.assetId, look.animationSetId);
    visual.isDisguised = true;
  }
  // Older saves don't contain the place that a wandering event returns to.
  const post = saved.post ?? (home && event.movement !== "stationary" ? home : saved);
  eventSystem.routes.place({ object, visual }, post.x, post.y, direction);
  const place = feetOf(map, saved);
  object.setPosition(place.x, place.y).setAlpha(opacity);
  syncBodyPosition(object);
  const { animations } = world;
  if (animations && pose && visual.setKey && isSprite(object))
    animations.skipToLastFrame(object, animations.stand(object, visual.setKey, pose, direction));
  return true;
}

function isOnMap({ width, height }: SavedVisit["mapSize"], { x, y }: Readonly<Point>): boolean {
  return mapIndex({ width, height }, Math.round(x), Math.round(y)) >= 0;
}
