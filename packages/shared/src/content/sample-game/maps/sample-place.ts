import type { EventCommand } from "../../../model/commands";
import type { MapEvent } from "../../../model/map-events";
import type { GameMap, MapLighting } from "../../../model/maps";
import { eventPage, mapEvent } from "../../event-builders";
import type { MapRecipe } from "../../new-project/verdant-map";

/** One map of the sample game: what happens on it, how it is painted, and how it feels to be there. */
export interface SamplePlace {
  /** The map with the events of the story. */
  build(): GameMap;
  recipe: MapRecipe;
  mood: Mood;
  /** What else is to happen first, each time the map is entered. */
  entering?: EventCommand[];
  /** Who else is about. The story can do without them, the place could not. */
  company?(): MapEvent[];
}

interface Mood {
  /** A piece of music of the starter library; without one, that of the place before plays on. */
  music?: string;
  battleMusic?: string;
  /** What fights are painted on. */
  backdrop?: string;
  ambience: string;
  ambienceVolume?: number;
  weather?: GameMap["weather"];
  lighting?: Partial<MapLighting>;
}

const musicAsset = (word: string) => `asset-music-${word}`;

/** Maps have no setting for ambience: an event starts it whenever the map is entered. */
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
  const { build, mood, company } = place;
  const map = build();
  const { music, battleMusic, backdrop, weather, lighting } = mood;
  return {
    ...map,
    ...(music && { musicAssetId: musicAsset(music) }),
    ...(battleMusic && { battleMusicAssetId: musicAsset(battleMusic) }),
    ...(backdrop && { battleBackgroundAssetId: `asset-background-${backdrop}` }),
    ...(weather && { weather }),
    lighting: { ...map.lighting, ...lighting },
    // First, so that whatever else begins here is heard in the right place.
    events: [onEntering(map, place), ...map.events, ...(company?.() ?? [])],
  };
}
