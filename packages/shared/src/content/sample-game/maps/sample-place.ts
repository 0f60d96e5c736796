import type { EventCommand } from "../../../model/commands";
import type { MapEvent } from "../../../model/map-events";
import type { GameMap, MapLighting } from "../../../model/maps";
import { eventPage, mapEvent } from "../../event-builders";
import type { MapRecipe } from "../../new-project/verdant-map";

/** A map of the sample game with its events, its recipe, its sound and its light. */
export interface SamplePlace {
  /** Creates the map with its story events. */
  build(): GameMap;
  recipe: MapRecipe;
  mood: Mood;
  /** Commands to run first, each time the player enters the map. */
  entering?: EventCommand[];
  /** Additional people and objects, which aren't needed for the story. */
  extraEvents?(): MapEvent[];
}

interface Mood {
  /** A track of the starter library. By default, the previous map's music continues. */
  music?: string;
  battleMusic?: string;
  /** The battle background. */
  backdrop?: string;
  ambience: string;
  ambienceVolume?: number;
  weather?: GameMap["weather"];
  lighting?: Partial<MapLighting>;
}

const musicAsset = (word: string) => `asset-music-${word}`;

/** Maps have no setting for ambient sound, so this event starts it when the player enters. */
function onEntering({ id }: GameMap, { mood, entering = [] }: SamplePlace): MapEvent {
  const place = id.replace("map-", "");
  const ambience: EventCommand = {
    type: "playBgs",
    assetId: `asset-ambience-${mood.ambience}`,
    volume: mood.ambienceVolume ?? 0.3,
    pitch: 1,
    pan: 0,
    fadeInMs: 900,
  };
  const page = eventPage(`page-${place}-entering`, [ambience, ...entering], {
    trigger: "map-enter",
    collision: false,
  });
  return mapEvent(`event-${place}-entering`, "On Entering", 0, 0, [page]);
}

export function createPlace(place: SamplePlace): GameMap {
  const { build, mood, extraEvents } = place;
  const map = build();
  const { music, battleMusic, backdrop, weather, lighting } = mood;
  return {
    ...map,
    ...(music && { musicAssetId: musicAsset(music) }),
    ...(battleMusic && { battleMusicAssetId: musicAsset(battleMusic) }),
    ...(backdrop && { battleBackgroundAssetId: `asset-background-${backdrop}` }),
    ...(weather && { weather }),
    lighting: { ...map.lighting, ...lighting },
    // This event comes first, so that the map's ambient sound is playing before other events start.
    events: [onEntering(map, place), ...map.events, ...(extraEvents?.() ?? [])],
  };
}
