import type { AnimationClip } from "../../model/animations";
import type { Asset } from "../../model/assets";
import type { ProjectBundle } from "../../model/bundle";
import { STARTER_AUDIO_ASSETS } from "../starter/audio/starter-audio";
import { createStarterAnimationClips } from "../starter/figures/starter-clips";
import {
  createProductionPackAssets,
  createProductionPackClips,
  STARTER_VISUAL_ASSETS,
} from "../starter/pictures/renaissance-art";

/** Files and clips that characters can be made from. */
export interface CharacterArt {
  readonly assets: readonly Asset[];
  readonly animations: readonly AnimationClip[];
}

/** The art that ships with the editor. The host can copy its files into a project. */
export const createStockArt = (): CharacterArt => ({
  assets: [...STARTER_VISUAL_ASSETS, ...createProductionPackAssets(), ...STARTER_AUDIO_ASSETS],
  animations: [...createStarterAnimationClips(), ...createProductionPackClips()],
});

/** The records of `added` whose ids aren't in `records`. */
export function missingFrom<Item extends { id: string }>(
  records: readonly Item[],
  added: readonly Item[],
): Item[] {
  const known = new Set(records.map(({ id }) => id));
  return added.filter(({ id }) => !known.has(id));
}

/** The project's art, plus the stock art that isn't in the project yet. */
export const availableArt = (
  { assets, animations }: Pick<ProjectBundle, "assets" | "animations">,
  stock: CharacterArt,
): CharacterArt => ({
  assets: [...assets, ...missingFrom(assets, stock.assets)],
  animations: [...animations, ...missingFrom(animations, stock.animations)],
});
