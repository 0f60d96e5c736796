import type { GenrePack } from "@halvane/shared/content/packs/pack-record";

/**
 * The styles of the packs' drawings: forged and carved, painted and cast, patched from scrap, or plated like a hull.
 */
const GENRES = ["fantasy", "modern", "post-apocalyptic", "sci-fi"] as const;
export type Genre = (typeof GENRES)[number];

export function genreOf({ id, genre }: GenrePack): Genre {
  const known = GENRES.find((candidate) => candidate === genre);
  if (!known) throw new Error(`The pack "${id}" has the unknown genre "${genre}".`);
  return known;
}
