import { FANTASY_PACK } from "./fantasy/pack";
import { MODERN_PACK } from "./modern/pack";
import type { GenrePack } from "./pack-record";
import { POST_APOC_PACK } from "./post-apoc/pack";
import { SCI_FI_PACK } from "./sci-fi/pack";

/** The packs that ship with the editor, in the order in which it shows them. */
export const PACKS: readonly GenrePack[] = [FANTASY_PACK, SCI_FI_PACK, MODERN_PACK, POST_APOC_PACK];

/** A copy of the pack with exactly this id, free to change. */
export function findGenrePack(id: string): GenrePack | undefined {
  const pack = PACKS.find((candidate) => candidate.id === id);
  return pack && structuredClone(pack);
}

/** Copies of all packs. Each call copies every pack whole, so keep the result instead of asking again. */
export function listGenrePacks(): GenrePack[] {
  return PACKS.map((pack) => structuredClone(pack));
}
