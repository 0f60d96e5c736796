import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { GameMap } from "@halvane/shared/model/maps";
import type { SavedTrack } from "@halvane/shared/rules/save-data";
import type { RuntimeState } from "../core/runtime-state";
import { type MusicTrackPlan, resolveMusicTrackPlan, soundsAlike } from "../sound/music-plan";
import type { GameScene } from "./game-scene";
import { currentMap } from "./places";

type SavedTracks = Pick<RuntimeState, "mapTrack" | "ambienceTrack" | "rememberedTrack">;

/**
 * The music and ambience for a save, without battle music. The map's own music is saved as undefined, because the
 * game's next version may have a different song.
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

/**
 * Plays the music and ambience of a loaded game and stops those of the previous game. Called once the loaded game's
 * map is built.
 */
export function playSavedTracks(scene: GameScene): void {
  const { state, world, bundle } = scene;
  const planOf = (track: SavedTrack | null | undefined) =>
    track ? { ...resolveMusicTrackPlan(bundle, track.assetId), ...track } : undefined;
  const map = state.mapTrack === undefined ? ownTrack(bundle, currentMap(scene)) : planOf(state.mapTrack);
  world.audio?.changeGame(map, planOf(state.ambienceTrack), planOf(state.rememberedTrack));
}
