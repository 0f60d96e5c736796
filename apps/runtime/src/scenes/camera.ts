import type { MapDirection } from "@halvane/shared/events/host";
import { DIRECTION_VECTORS_8 } from "@halvane/shared/model/directions";
import type { EventObject } from "../core/game-world";
import type { Box } from "../systems/movement/action-motion";
import { cameraBounds } from "./camera-bounds";
import type { GameScene } from "./game-scene";
import { passTime } from "./pass-time";
import { currentMap } from "./places";
import { regionBox } from "./region-box";

const FOLLOW_SMOOTHING = 0.12;
const EASE = "Sine.easeInOut";
const SLOWEST_TILES_PER_SECOND = 0.1;
/** Converts the intensity of an animation's shake (0 to 1) to the camera's unit, a share of the view's size. */
export const SHAKE_PER_INTENSITY = 0.004;
const ZOOM = { nearest: 8, furthest: 0.25 } as const;

/** Limits the camera to an area of the map, in pixels. */
export function boundCamera(scene: GameScene, area: Readonly<Box>): void {
  const camera = scene.cameras.main;
  scene.cameraArea = area;
  const { x, y, width, height } = cameraBounds(area, camera.displayWidth, camera.displayHeight);
  camera.setBounds(x, y, width, height);
}

/** Limits the camera to the cells of a region. 0, or a region without cells, removes the limit. */
export function lockCameraToRegion(scene: GameScene, regionId: number): void {
  const map = currentMap(scene);
  scene.cameraRegionId = regionId;
  const { x, y, width, height } = regionBox(map, regionId) ?? { x: 0, y: 0, ...map };
  const { tileWidth, tileHeight } = map;
  boundCamera(scene, {
    x: x * tileWidth,
    y: y * tileHeight,
    width: width * tileWidth,
    height: height * tileHeight,
  });
}

export function followPlayer(scene: GameScene): void {
  const { player } = scene.world;
  scene.cameraDetached = false;
  scene.cameras.main.panEffect.reset();
  if (player) follow(scene, player);
}

/** Follows the player or an event. When the event commands have ended, the camera returns to the player. */
export function followMover(scene: GameScene, object: EventObject): void {
  glideTo(scene, object);
  scene.cameraDetached = object !== scene.world.player;
}

function follow(scene: GameScene, object: EventObject): void {
  scene.cameras.main.startFollow(object, true, FOLLOW_SMOOTHING, FOLLOW_SMOOTHING);
}

/** Follows an object smoothly from the camera's current position, where a plain `startFollow` would jump. */
function glideTo(scene: GameScene, object: EventObject): void {
  const camera = scene.cameras.main;
  const { scrollX, scrollY } = camera;
  camera.panEffect.reset();
  follow(scene, object);
  camera.setScroll(scrollX, scrollY);
}

/** Returns the camera to the player after a cutscene. */
export function reattachCamera(scene: GameScene): void {
  if (!scene.cameraDetached) return;
  scene.cameraDetached = false;
  if (scene.world.player) glideTo(scene, scene.world.player);
}

/** Scrolls the camera away from the player. Resolves when it has arrived. */
export async function scrollMap(
  scene: GameScene,
  direction: MapDirection,
  distance: number,
  tilesPerSecond: number,
): Promise<void> {
  const camera = scene.cameras.main;
  const { tileWidth, tileHeight } = currentMap(scene);
  camera.stopFollow();
  scene.cameraDetached = true;
  const step = DIRECTION_VECTORS_8[direction];
  const x = camera.scrollX + camera.width / 2 + step.x * distance * tileWidth;
  const y = camera.scrollY + camera.height / 2 + step.y * distance * tileHeight;
  const durationMs = (distance / Math.max(SLOWEST_TILES_PER_SECOND, tilesPerSecond)) * 1000;
  if (durationMs > 0) camera.pan(x, y, durationMs, EASE, true);
  else camera.centerOn(x, y);
  await passTime(scene, durationMs);
}

export async function zoomCamera(scene: GameScene, wanted: number, durationMs: number): Promise<void> {
  const camera = scene.cameras.main;
  const zoom = Math.min(ZOOM.nearest, Math.max(ZOOM.furthest, wanted));
  // The camera's bounds depend on the size of the view.
  const keepBounds = () => boundCamera(scene, scene.cameraArea);
  if (durationMs > 0) {
    camera.zoomTo(zoom, durationMs, EASE, true, keepBounds);
  } else {
    camera.zoomEffect.reset();
    camera.setZoom(zoom);
    keepBounds();
  }
  await passTime(scene, durationMs);
}

export async function fadeCamera(scene: GameScene, direction: "out" | "in", wantedMs: number): Promise<void> {
  const isUnseen = !scene.hasBeenSeen || scene.layers.transitions.isClosed;
  const durationMs = direction === "out" && isUnseen ? 0 : wantedMs;
  const { fadeEffect } = scene.cameras.main;
  fadeEffect.start(direction === "out", durationMs, 0, 0, 0, true);
  // A fade without a duration takes effect at once, not in the next frame.
  if (durationMs <= 0) fadeEffect.update(scene.time.now, 1);
  await passTime(scene, durationMs);
}

export function isFadedOut({ cameras }: GameScene): boolean {
  const { direction, isRunning, isComplete } = cameras.main.fadeEffect;
  return direction && (isRunning || isComplete);
}

/** Resets zoom and effects to those of a new game. */
export function resetCamera(scene: GameScene): void {
  const camera = scene.cameras.main;
  camera.resetFX();
  camera.zoomEffect.reset();
  camera.setZoom(1);
}

/** Shakes the camera, scaled by the player's setting; 0 turns shaking off. */
export function shakeCamera(scene: GameScene, durationMs: number, intensity: number): void {
  const camera = scene.cameras.main;
  const strength = intensity * scene.accessibility.screenShake;
  // The engine multiplies the shake by the zoom twice.
  if (strength > 0) camera.shake(durationMs, strength / camera.zoom ** 2);
}
