import type { SavedTrack } from "@halvane/shared/rules/save-data";
import type { RuntimeState } from "../core/runtime-state";
import { type MusicTrackPlan, resolveMusicTrackPlan } from "../sound/music-plan";
import type { GameScene } from "./game-scene";
import { currentMap } from "./places";

type SavedTracks = Pick<RuntimeState, "mapTrack" | "ambienceTrack">;

/**
 * What a save made now holds of music and ambience. The tune of a fight ends with it, and the map's own is left to the
 * map, which may have another in the game's next version.
 */
export function playingTracks({ world, records, state, bundle }: GameScene): SavedTracks {
  const { audio, returnPosition } = world;
  if (!audio) return {};
  const map = records.maps.get(returnPosition?.mapId ?? state.currentMapId);
  const own = map?.musicAssetId ? trackOf(resolveMusicTrackPlan(bundle, map.musicAssetId)) : null;
  const playing = trackOf(audio.playing("map"));
  return {
    mapTrack: playing && own && isSameTrack(playing, own) ? undefined : playing,
    ambienceTrack: trackOf(audio.playing("ambience")),
  };
}

const isSameTrack = (one: SavedTrack, other: SavedTrack) =>
  one.assetId === other.assetId &&
  one.volume === other.volume &&
  one.rate === other.rate &&
  one.pan === other.pan;

function trackOf(plan: MusicTrackPlan | undefined): SavedTrack | null {
  if (!plan) return null;
  const { assetId, volume, rate, pan } = plan;
  return { assetId, volume, rate, pan };
}

/** Once the map of a loaded game stands: what played there goes on, and nothing of the game that was left. */
export function playSavedTracks(scene: GameScene): void {
  const { state, world, bundle, records } = scene;
  const planOf = (track: SavedTrack | null | undefined) =>
    track && records.assets.has(track.assetId)
      ? { ...resolveMusicTrackPlan(bundle, track.assetId), ...track }
      : undefined;
  const { musicAssetId } = currentMap(scene);
  const own = musicAssetId ? resolveMusicTrackPlan(bundle, musicAssetId) : undefined;
  const map = state.mapTrack === undefined ? own : planOf(state.mapTrack);
  world.audio?.changeGame(map, planOf(state.ambienceTrack));
}
