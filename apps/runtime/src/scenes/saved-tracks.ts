import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { GameMap } from "@halvane/shared/model/maps";
import type { SavedTrack } from "@halvane/shared/rules/save-data";
import type { RuntimeState } from "../core/runtime-state";
import { type MusicTrackPlan, resolveMusicTrackPlan, soundsAlike } from "../sound/music-plan";
import type { GameScene } from "./game-scene";
import { currentMap } from "./places";

type SavedTracks = Pick<RuntimeState, "mapTrack" | "ambienceTrack" | "rememberedTrack">;

/**
 * What a save made now holds of music and ambience. The tune of a fight ends with it, and the map's own is left to the
 * map, which may have another in the game's next version.
 */
export function playingTracks({ world, records, state, bundle }: GameScene): SavedTracks {
  const { audio, returnPosition } = world;
  if (!audio) return {};
  const map = records.maps.get(returnPosition?.mapId ?? state.currentMapId);
  const own = map && ownTrack(bundle, map);
  const playing = audio.playing("map");
  return {
    mapTrack: playing && own && soundsAlike(playing, own) ? undefined : trackOf(playing),
    ambienceTrack: trackOf(audio.playing("ambience")),
    rememberedTrack: trackOf(audio.capturedMusic),
  };
}

function ownTrack(bundle: ProjectBundle, { musicAssetId }: GameMap): MusicTrackPlan | undefined {
  return musicAssetId ? resolveMusicTrackPlan(bundle, musicAssetId) : undefined;
}

function trackOf(plan: MusicTrackPlan | undefined): SavedTrack | null {
  if (!plan) return null;
  const { assetId, volume, rate, pan } = plan;
  return { assetId, volume, rate, pan };
}

/** Once the map of a loaded game stands: what played there goes on, and nothing of the game that was left. */
export function playSavedTracks(scene: GameScene): void {
  const { state, world, bundle } = scene;
  const planOf = (track: SavedTrack | null | undefined) =>
    track ? { ...resolveMusicTrackPlan(bundle, track.assetId), ...track } : undefined;
  const map = state.mapTrack === undefined ? ownTrack(bundle, currentMap(scene)) : planOf(state.mapTrack);
  world.audio?.changeGame(map, planOf(state.ambienceTrack), planOf(state.rememberedTrack));
}
