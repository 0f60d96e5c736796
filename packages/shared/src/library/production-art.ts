import type { AnimationClip } from "../model/animations";
import type { Asset } from "../model/assets";
import { createCastClips } from "./cast-clips";
import { CAST_ASSETS, RENAISSANCE_ART } from "./renaissance-art";

/** The illustrated cast: its sheets, portraits and arrows, and the sheets that clips of the art set use. */
export function createProductionPackAssets(): Asset[] {
  const known = new Set(CAST_ASSETS.map(({ id }) => id));
  const used = new Set(RENAISSANCE_ART.clips.map(({ assetId }) => assetId));
  const added = RENAISSANCE_ART.assets.filter(({ id }) => used.has(id) && !known.has(id));
  return structuredClone([...CAST_ASSETS, ...added]);
}

export const createProductionPackClips = (): AnimationClip[] => [
  ...createCastClips(),
  ...structuredClone(RENAISSANCE_ART.clips),
];
