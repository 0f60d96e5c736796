import { advanceTimeOfDay, tintAtTime, wrapTime } from "@halvane/shared/maps/tints";
import type { ScreenTint, WeatherState } from "@halvane/shared/model/event-values";
import type { MapEvent } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import type { EventObject, GameWorld } from "../core/game-world";
import { authoredAction } from "../systems/events/showing/event-appearance";
import type { WorldLight } from "../visual/screen/lighting-layer";
import type { GameScene } from "./game-scene";

interface ScreenState {
  tint: ScreenTint;
  weather: WeatherState;
}

const LAMP_FLICKER = 0.08;
const SEED_PER_LIGHT = 1.7;
/** The action that shows a brazier without fire, or another lamp that is off. */
const SWITCHED_OFF = "inactive";

/** Advances the time of day and updates the map's lighting. */
export function updateLighting(scene: GameScene, deltaMs: number): void {
  const { dayNight } = scene.bundle.manifest.settings.display;
  const { state } = scene;
  if (dayNight.enabled) {
    state.timeOfDay = advanceTimeOfDay(state.timeOfDay, deltaMs / 1000, dayNight.dayLengthSeconds);
  }
  scene.shownTimeOfDay = shownTime(scene);
  const sky = tintAtTime(dayNight.stops, scene.shownTimeOfDay);
  scene.layers.lighting.update(deltaMs, sky, dayNight.enabled, worldLights(scene));
}

/** Sets the time of day. The clock changes at once, the light gradually. */
export function setTimeOfDay(scene: GameScene, time: number, durationMs: number): void {
  scene.state.timeOfDay = time;
  scene.timeTween =
    durationMs > 0
      ? { from: scene.shownTimeOfDay, to: time, startedAt: scene.time.now, durationMs }
      : undefined;
}

/** The visible time of day during a gradual change, which takes the shorter way around midnight. */
function shownTime(scene: GameScene): number {
  const tween = scene.timeTween;
  if (!tween) return scene.state.timeOfDay;
  const elapsed = scene.time.now - tween.startedAt;
  if (elapsed >= tween.durationMs) {
    scene.timeTween = undefined;
    return scene.state.timeOfDay;
  }
  let span = tween.to - tween.from;
  if (span > 0.5) span -= 1;
  else if (span < -0.5) span += 1;
  return wrapTime(tween.from + (span * elapsed) / tween.durationMs);
}

export function worldLights({ world, map, shownLights, playerLight }: GameScene): readonly WorldLight[] {
  shownLights.length = 0;
  for (const { event, pageIndex, light, object, assetId } of world.eventVisuals) {
    if (!light || authoredAction(event, event.pages[pageIndex]) === SWITCHED_OFF) continue;
    const carrier = object.visible ? object : fighterInPlaceOf(event, world);
    if (!carrier) continue;
    shownLights.push(follow(light, carrier));
    // If an event has no picture, its light belongs to a lamp painted on the map, so the light is in the middle of
    // the cell.
    if (!assetId && carrier === object) light.y -= map!.tileHeight / 2;
  }
  if (playerLight && world.player) shownLights.push(follow(playerLight, world.player));
  return shownLights;
}

/**
 * The enemy that replaces an event during a battle on the map. The event is hidden, and the enemy carries its light.
 */
function fighterInPlaceOf({ id }: MapEvent, world: GameWorld): EventObject | undefined {
  const isFighting = world.battleMode === "on-map" && world.battleSourceEventId === id;
  return isFighting ? world.enemyVisuals[0]?.object : undefined;
}

function follow(light: WorldLight, carrier: EventObject): WorldLight {
  light.x = carrier.x;
  light.y = carrier.y;
  return light;
}

/** The light of a map event; `number` gives each its own flicker. */
export function lightOf({ light }: MapEvent, { tileWidth }: GameMap, number: number): WorldLight | undefined {
  return light && { ...light, radius: light.radius * tileWidth, seed: number * SEED_PER_LIGHT, x: 0, y: 0 };
}

export function lampOf({ lighting, tileWidth }: GameMap): WorldLight | undefined {
  if (lighting.playerLightRadius <= 0) return undefined;
  const radius = lighting.playerLightRadius * tileWidth;
  return { x: 0, y: 0, radius, intensity: 1, flicker: LAMP_FLICKER, seed: 0 };
}

export function capturedScreenState({ state }: GameScene): ScreenState {
  return { tint: { ...state.screenTint }, weather: { ...state.weather } };
}

/** Restores a save's tint and weather after its map has set its own. */
export function applySavedScreenState(scene: GameScene, { tint, weather }: ScreenState): void {
  const { screenEffects } = scene.layers;
  if (tint.opacity > 0) screenEffects.tint(tint.color, tint.opacity, 0);
  screenEffects.setWeather(weather.kind, weather.intensity, 0);
  scene.state.weather = { ...weather };
}
