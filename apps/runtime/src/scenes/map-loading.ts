import { mapIndex } from "@halvane/shared/maps/cells";
import type { MapTileChange } from "@halvane/shared/model/event-values";
import type { Point } from "@halvane/shared/model/identifiers";
import type { GameMap } from "@halvane/shared/model/maps";
import { ownValue } from "@halvane/shared/model/own-value";
import { rollEncounterSteps } from "@halvane/shared/rules/encounters";
import { feetOf } from "../core/cell-under";
import { beforeBattle, newVisit } from "../core/game-world";
import { requireMap } from "../core/project-records";
import { resolveMusicTrackPlan } from "../sound/music-plan";
import { boxesMeet } from "../systems/movement/action-motion";
import { DEPTH } from "../visual/figures/depths";
import { RoofFading } from "../visual/map/roof-fading";
import { loadOtherAssets } from "./asset-waits";
import { boundCamera, followPlayer, lockCameraToRegion } from "./camera";
import type { GameScene } from "./game-scene";
import { currentMap, outOfWall } from "./places";
import { reportQuestEvent } from "./quests";
import { keepSceneOpacity } from "./scene-opacity";
import { lampOf } from "./sky";
import { createFollowers, createMapEvents, createPlayer, putPlayer } from "./spawning";

interface Entrance {
  keepsMusic?: boolean;
  /**
   * Leaves the player at an exact position, even in a wall, because an event may have placed them there, for example
   * on a raft.
   */
  keepsPlace?: boolean;
  /** Called after the arrival pages have ended, if the player is still on the map. */
  afterArrivalPages?(): void;
}

/** Loads a map and replaces the current one. */
export function loadMap(
  scene: GameScene,
  mapId: string,
  { keepsMusic = false, keepsPlace = false, afterArrivalPages }: Entrance = {},
): void {
  const { world, state, bundle, records, layers } = scene;
  const authored = requireMap(records, mapId);
  // Events change only this copy.
  const map = { ...authored };
  clearMapObjects(scene);
  world.moveRoutes.clear();
  world.mapLoadSerial += 1;
  world.visit = newVisit();
  scene.cameraRegionId = 0;
  state.currentMapId = map.id;
  scene.map = map;

  const width = map.width * map.tileWidth;
  const height = map.height * map.tileHeight;
  boundCamera(scene, { x: 0, y: 0, width, height });
  const roofs = layers.mapRenderer.render(map);
  scene.terrain.load(map, records.tilesets.get(map.tilesetId)!);
  for (const change of ownValue(state.mapTileChanges, map.id) ?? []) applyMapTileChange(scene, map, change);
  layers.parallax.render(map.parallaxLayers);
  layers.pictures.showAgain();
  layers.screenEffects.setWeather(map.weather.kind, map.weather.intensity, 0);
  state.weather = { ...map.weather };
  layers.lighting.setMap(map.lighting);
  scene.playerLight = lampOf(map);
  layers.particles.clear();
  world.encounterStepsRemaining = rollEncounterSteps(map.encounterSteps, scene.dependencies.random);
  world.lastEncounterTile = undefined;
  if (map.roofRegions.length > 0) scene.roofFading = new RoofFading(scene, map, roofs);

  if (!keepsPlace) state.playerPosition = outOfWall(map, state.playerPosition);
  createPlayer(scene, map);
  keepSceneOpacity(scene);
  createMapEvents(scene, map);
  createFollowers(scene);
  scene.debugGraphics = scene.add.graphics().setDepth(DEPTH.debug);
  followPlayer(scene);
  scene.cameras.main.setRoundPixels(bundle.manifest.settings.display.pixelPerfect);
  layers.mapRenderer.update(scene.cameras.main);
  if (!keepsMusic) {
    world.audio?.endBattleMusic();
    if (map.musicAssetId) world.audio?.playMapMusic(resolveMusicTrackPlan(bundle, map.musicAssetId));
  }
  if (map.battleMusicAssetId) void world.audio?.preload(map.battleMusicAssetId);
  void loadOtherAssets(scene, map);
  reportQuestEvent(scene, { kind: "reach", mapId: map.id });
  const serial = world.mapLoadSerial;
  scene.time.delayedCall(0, () => void enterMap(scene, map, serial, afterArrivalPages));
}

/** Runs the arrival pages, in the next tick. Stops if the player has left the map in the meantime. */
async function enterMap(
  scene: GameScene,
  map: GameMap,
  serial: number,
  afterArrivalPages: Entrance["afterArrivalPages"],
): Promise<void> {
  if (scene.world.mapLoadSerial !== serial) return;
  if (scene.pluginHooks.has("map-enter")) {
    await scene.pluginHooks.fire("map-enter");
    if (scene.world.mapLoadSerial !== serial) return;
  }
  await scene.eventSystem.triggers.runMapStartEvents(map);
  if (scene.world.mapLoadSerial !== serial) return;
  scene.world.visit.hasBegun = true;
  afterArrivalPages?.();
}

/** Moves the player to another place on the current map, without rebuilding the map. */
export function moveWithinMap(scene: GameScene, place: Readonly<Point>): void {
  const { world, cameraArea } = scene;
  world.moveRoutes.delete("player");
  world.lastEncounterTile = undefined;
  putPlayer(scene, outOfWall(currentMap(scene), place));
  world.player?.setAlpha(1);
  keepSceneOpacity(scene);
  const { x, y } = feetOf(currentMap(scene), scene.state.playerPosition);
  if (!boxesMeet(cameraArea, { x, y: y - 1, width: 1, height: 1 })) lockCameraToRegion(scene, 0);
}

export function applyMapTileChange(scene: GameScene, map: GameMap, change: MapTileChange): void {
  const { layerId, x, y, tileId, collides } = change;
  scene.terrain.setTile(change);
  scene.layers.mapRenderer.setTile(map, layerId, x, y, tileId);
  const cell = mapIndex(map, x, y);
  if (collides === undefined || cell < 0 || map.collision[cell] === collides) return;
  if (map.collision === scene.records.maps.get(map.id)?.collision) map.collision = map.collision.slice();
  map.collision[cell] = collides;
}

function clearMapObjects(scene: GameScene): void {
  const { world, layers } = scene;
  scene.battle.abandon();
  scene.roofFading?.clear();
  scene.roofFading = undefined;
  layers.parallax.clear();
  scene.debugGraphics?.destroy();
  scene.debugGraphics = undefined;
  world.overlays?.clearAll();
  world.statusIndicators?.clearAll();

  world.player?.destroy();
  world.playerShadow?.destroy();
  world.player = undefined;
  world.playerShadow = undefined;
  for (const list of [world.eventVisuals, world.partyFollowers, world.enemyVisuals]) {
    for (const { object, shadow } of list) {
      object.destroy();
      shadow?.destroy();
    }
    list.length = 0;
  }
  for (const { object } of world.projectiles) object.destroy();
  world.projectiles.length = 0;
  Object.assign(world, beforeBattle());
}
