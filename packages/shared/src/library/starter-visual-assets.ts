import type { Asset } from "../model/assets";
import { currentArtAssets } from "./renaissance-art";
import { VISUAL_CATALOGUE } from "./visual-catalogue";

/** The pictures of the starter library, in their current drawing. Shared: copy a record before changing it. */
export const STARTER_VISUAL_ASSETS: readonly Asset[] = currentArtAssets(VISUAL_CATALOGUE);
