import { type AnimationClip, clipOwnerKey } from "../../model/animations";
import type { ProjectBundle } from "../../model/bundle";
import { STARTER_AUDIO_ASSETS } from "../starter/audio/starter-audio";
import { createStarterAnimationClips } from "../starter/figures/starter-clips";
import {
  createProductionPackAssets,
  createProductionPackClips,
  STARTER_VISUAL_ASSETS,
} from "../starter/pictures/renaissance-art";
import { createStarterMapStamps } from "../starter/tilesets/starter-stamps";
import { incompatiblePictures } from "./shipped-pictures";

/** Adds the shipped pictures and sounds that the project lacks. Title pictures are only for the sample game. */
export function addCurrentAssets(bundle: ProjectBundle, withTitle: boolean): void {
  const held = new Set(bundle.assets.map(({ id }) => id));
  const pictures = STARTER_VISUAL_ASSETS.filter(({ tags }) => withTitle || !tags.includes("title"));
  for (const asset of [...pictures, ...STARTER_AUDIO_ASSETS, ...createProductionPackAssets()]) {
    if (held.has(asset.id)) continue;
    held.add(asset.id);
    bundle.assets.push(structuredClone(asset));
  }
}

/** Adds the clips of the current figures that the project lacks. */
export function addCurrentClips(bundle: ProjectBundle): void {
  const held = new Map(bundle.animations.map((clip) => [clip.id, clip]));
  const others = incompatiblePictures(bundle.assets);
  for (const clip of [...createStarterAnimationClips(), ...createProductionPackClips()]) {
    if (others.has(clip.assetId)) continue;
    const added = withFreeId(clip, held);
    if (!added) continue;
    held.set(added.id, added);
    bundle.animations.push(added);
  }
}

/**
 * Returns the clip, with a new id if a clip of an old sheet already uses its id. Returns undefined if the figure
 * already has the clip.
 */
function withFreeId(
  clip: AnimationClip,
  held: ReadonlyMap<string, AnimationClip>,
): AnimationClip | undefined {
  const holder = held.get(clip.id);
  if (!holder) return clip;
  if (clipOwnerKey(holder) === clipOwnerKey(clip)) return undefined;
  return withFreeId({ ...clip, id: `${clip.id}.current` }, held);
}

/** Adds the map stamps whose tiles are in the project's tilesets. */
export function addCurrentStamps(bundle: ProjectBundle): void {
  const held = new Set(bundle.mapStamps.map(({ id }) => id));
  const tiles = new Map(
    bundle.tilesets.map((tileset) => [tileset.id, new Set(tileset.tiles.map(({ id }) => id))]),
  );
  const stamps = createStarterMapStamps().filter(
    ({ id, tilesetId, cells }) =>
      !held.has(id) && cells.every(({ tileId }) => tiles.get(tilesetId)?.has(tileId)),
  );
  bundle.mapStamps.push(...stamps);
}
