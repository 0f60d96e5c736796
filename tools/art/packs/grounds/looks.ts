import type { SurfaceLooks } from "./surface-look";
import { FANTASY_SURFACES } from "./surfaces/fantasy";
import { MODERN_SURFACES } from "./surfaces/modern";
import { POST_APOC_SURFACES } from "./surfaces/post-apoc";
import { SCI_FI_SURFACES } from "./surfaces/sci-fi";

/** What the grounds of each pack look like, by pack id. */
export const SURFACES_OF_PACK: Readonly<Record<string, SurfaceLooks>> = {
  fantasy: FANTASY_SURFACES,
  modern: MODERN_SURFACES,
  "post-apoc": POST_APOC_SURFACES,
  "sci-fi": SCI_FI_SURFACES,
};
