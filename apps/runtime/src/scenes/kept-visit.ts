import { isEnemyDefeated } from "@halvane/shared/rules/defeated-enemies";
import type { SavedEvent, SavedVisit } from "@halvane/shared/rules/save-data";
import { syncBodyPosition } from "../core/body-position";
import { facingToDirection } from "../core/directions";
import type { RuntimeEventVisual } from "../core/game-world";
import type { RuntimeState } from "../core/runtime-state";
import { changeSheet } from "../systems/events/event-appearance";
import { placeOnTile } from "../systems/events/event-routes";
import { boundCamera, lockCameraToRegion } from "./camera";
import type { GameScene } from "./game-scene";
import { currentMap } from "./places";

export type KeptVisit = Pick<RuntimeState, "movedEvents" | "erasedEventIds" | "visit">;

/**
 * What has become of the map during this visit, which a save and a fight only interrupt. All that the player sees there
 * and nothing else keeps belongs in here: whatever were as authored again could shut him in.
 */
export function keptVisit(scene: GameScene): KeptVisit {
  const { world, state, map, records, cameras } = scene;
  if (!map) return {};
  const movedEvents: Record<string, SavedEvent> = {};
  for (const visual of world.eventVisuals) {
    const saved = savedEvent(scene, visual);
    if (!isAsAuthored(visual, saved)) movedEvents[visual.event.id] = saved;
  }
  const present = new Set(world.eventVisuals.map(({ event }) => event.id));
  const erased = map.events.filter(
    ({ id }) => !present.has(id) && !isEnemyDefeated(state, state.currentMapId, id),
  );
  const { parallaxLayers } = map;
  const visit: SavedVisit = {
    routes: scene.eventSystem.routesOnTheirWay(),
    arranged: [...world.visit.arranged],
    offstageEventIds: [...world.visit.offstageEventIds],
    playerOpacity: world.battleMode ? scene.opacityOnMap : (world.player?.alpha ?? 1),
    followersVisible: world.followersVisible,
    zoom: world.battleMode === "separate-arena" ? scene.zoomOnMap : cameras.main.zoom,
    cameraRegionId: scene.cameraRegionId,
    ...(parallaxLayers !== records.maps.get(map.id)?.parallaxLayers && { parallaxLayers }),
  };
  return { movedEvents, erasedEventIds: erased.map(({ id }) => id), visit };
}

/** Once the map stands anew. */
export function goOnWithVisit(
  scene: GameScene,
  { movedEvents = {}, erasedEventIds, visit }: KeptVisit,
): void {
  const { eventSystem, world, layers } = scene;
  for (const eventId of erasedEventIds ?? []) eventSystem.eraseEvent(eventId);
  for (const visual of world.eventVisuals) {
    const saved = movedEvents[visual.event.id];
    if (saved) putBack(scene, visual, saved);
  }
  // Whom events had led before an early version saved, they don't lead again.
  world.visit.arranged = new Set(visit?.arranged ?? Object.keys(movedEvents));
  if (!visit) return;
  world.visit.offstageEventIds = new Set(visit.offstageEventIds);
  eventSystem.goOnTheirWay(visit.routes);
  world.player?.setAlpha(visit.playerOpacity);
  world.followersVisible = visit.followersVisible;
  for (const { object } of world.partyFollowers) object.setVisible(visit.followersVisible);
  scene.cameras.main.setZoom(visit.zoom);
  boundCamera(scene, scene.cameraArea);
  if (visit.cameraRegionId > 0) lockCameraToRegion(scene, visit.cameraRegionId);
  if (!visit.parallaxLayers) return;
  currentMap(scene).parallaxLayers = visit.parallaxLayers;
  layers.parallax.render(visit.parallaxLayers);
}

function savedEvent({ eventSystem }: GameScene, visual: RuntimeEventVisual): SavedEvent {
  const { event, direction, object, assetId, setKey, isDisguised } = visual;
  const post = eventSystem.postOf(visual);
  return {
    ...eventSystem.placeOf(visual),
    direction,
    opacity: object.alpha,
    home: { x: event.x, y: event.y },
    ...(post && (post.x !== event.x || post.y !== event.y) && { post }),
    ...(isDisguised && assetId && { look: { assetId, animationSetId: setKey ?? assetId } }),
  };
}

/** Whoever walks about looks another way at every moment. */
function isAsAuthored({ event }: RuntimeEventVisual, saved: SavedEvent): boolean {
  const { x, y, direction, opacity, post, look } = saved;
  if (x !== event.x || y !== event.y || opacity !== 1 || post || look) return false;
  return event.movement !== "stationary" || direction === facingToDirection(event.facing);
}

function putBack(scene: GameScene, visual: RuntimeEventVisual, saved: SavedEvent): void {
  const { eventSystem, world, textures } = scene;
  const { event, object } = visual;
  const { x, y, direction, opacity, home, look } = saved;
  // The author has moved him since.
  if (home && (home.x !== event.x || home.y !== event.y)) return;
  if (look && textures.exists(look.assetId)) {
    changeSheet(world, visual, look.assetId, look.animationSetId);
    visual.isDisguised = true;
  }
  // Early saves have him at his post.
  const post = saved.post ?? (home && event.movement !== "stationary" ? home : saved);
  eventSystem.placeMover({ key: event.id, object, visual }, post.x, post.y, direction);
  const place = placeOnTile(currentMap(scene), object, x, y);
  object.setPosition(place.x, place.y).setAlpha(opacity);
  syncBodyPosition(object);
}
