import type { Point } from "@halvane/shared/model/identifiers";
import { ownValue } from "@halvane/shared/model/own-value";
import { isEnemyDefeated } from "@halvane/shared/rules/defeated-enemies";
import type { SavedEvent, SavedVisit } from "@halvane/shared/rules/save-data";
import type { RuntimeEventVisual } from "../core/game-world";
import type { RuntimeState } from "../core/runtime-state";
import { boundCamera, lockCameraToRegion } from "./camera";
import type { GameScene } from "./game-scene";
import { currentMap } from "./places";
import { movedEvents, putBack } from "./saved-events";
import { hasWayOut, isAlone, keepWayOut } from "./ways-out";

export type KeptVisit = Pick<RuntimeState, "movedEvents" | "erasedEventIds" | "visit">;

/**
 * What has become of the map during this visit, which a save and a fight only interrupt. All that the player sees there
 * and nothing else keeps belongs in here: whatever were as authored again could shut him in.
 */
export function keptVisit(scene: GameScene, playerPlace: Readonly<Point>): KeptVisit {
  const { world, state, map, records, cameras } = scene;
  if (!map) return {};
  const present = new Set(world.eventVisuals.map(({ event }) => event.id));
  const erased = map.events.filter(
    ({ id }) => !present.has(id) && !isEnemyDefeated(state, state.currentMapId, id),
  );
  const { parallaxLayers, width, height } = map;
  const visit: SavedVisit = {
    mapSize: { width, height },
    hasWayOut: hasWayOut(scene, playerPlace),
    hasBegun: world.visit.hasBegun,
    routes: scene.eventSystem.routesOnTheirWay(),
    arranged: [...world.visit.arranged],
    offstageEventIds: [...world.visit.offstageEventIds],
    playerOpacity: world.battleMode ? scene.opacityOnMap : (world.player?.alpha ?? 1),
    followersVisible: world.followersVisible,
    zoom: world.battleMode === "separate-arena" ? scene.zoomOnMap : cameras.main.zoom,
    cameraRegionId: scene.cameraRegionId,
    ...(parallaxLayers !== records.maps.get(map.id)?.parallaxLayers && { parallaxLayers }),
  };
  return { movedEvents: movedEvents(scene), erasedEventIds: erased.map(({ id }) => id), visit };
}

/** Once the map stands anew. */
export function goOnWithVisit(
  scene: GameScene,
  { movedEvents: places = {}, erasedEventIds, visit }: KeptVisit,
): void {
  const { eventSystem, world, layers } = scene;
  for (const eventId of erasedEventIds ?? []) eventSystem.eraseEvent(eventId);
  const moved = world.eventVisuals.filter((visual) => {
    const saved = ownValue(places, visual.event.id);
    return saved && putBack(scene, visual, saved, visit?.mapSize);
  });
  if (!visit) {
    goOnWithEarlyVisit(scene, moved, places);
    return;
  }
  world.visit = {
    arranged: new Set(visit.arranged),
    offstageEventIds: new Set(visit.offstageEventIds),
    hadWayOut: visit.hasWayOut,
    hasBegun: visit.hasBegun,
  };
  world.player?.setAlpha(visit.playerOpacity);
  const { player } = visit.routes;
  if (player) eventSystem.goOnHisWay("player", player);
  for (const { event } of moved) {
    const route = ownValue(visit.routes, event.id);
    if (route) eventSystem.goOnHisWay(event.id, route);
  }
  world.followersVisible = visit.followersVisible;
  for (const { object } of world.partyFollowers) object.setVisible(visit.followersVisible);
  scene.cameras.main.setZoom(visit.zoom);
  boundCamera(scene, scene.cameraArea);
  if (visit.cameraRegionId > 0) lockCameraToRegion(scene, visit.cameraRegionId);
  if (visit.parallaxLayers) {
    currentMap(scene).parallaxLayers = visit.parallaxLayers;
    layers.parallax.render(visit.parallaxLayers);
  }
  keepWayOut(scene);
  // Who is still on his way may be meant to close it.
  if (world.moveRoutes.size > 0) world.visit.hadWayOut = false;
}

/**
 * Early versions saved only where events stood, not whether the author has moved them since. So they go home where that
 * frees the player. Whom events had led by then, and the player, they don't lead again.
 */
function goOnWithEarlyVisit(
  scene: GameScene,
  moved: readonly RuntimeEventVisual[],
  places: Readonly<Record<string, SavedEvent>>,
): void {
  const { eventSystem, world, state } = scene;
  world.visit.hasBegun = true;
  if (!hasWayOut(scene)) {
    for (const visual of moved) eventSystem.placeEvent(visual, visual.event);
    if (!hasWayOut(scene)) for (const visual of moved) putBack(scene, visual, places[visual.event.id]!);
  }
  world.visit.arranged = new Set(["player", ...moved.map(({ event }) => event.id)]);
  // Unless a story has shut him in, with something to do there.
  world.visit.hadWayOut = hasWayOut(scene) || state.isFromOtherVersion === true || isAlone(scene);
  keepWayOut(scene);
}
