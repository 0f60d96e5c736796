import { FANTASY_PACK } from "./fantasy/pack";
import { MODERN_PACK } from "./modern/pack";
import type { GenrePack } from "./pack-record";
import { POST_APOC_PACK } from "./post-apoc/pack";
import { SCI_FI_PACK } from "./sci-fi/pack";

/** The packs that ship with the editor, in display order. */
export const PACKS: readonly GenrePack[] = [FANTASY_PACK, SCI_FI_PACK, MODERN_PACK, POST_APOC_PACK];

/** Returns a copy of the pack with this id, which can be changed safely. */
export function findGenrePack(id: string): GenrePack | undefined {
  const pack = PACKS.find((candidate) => candidate.id === id);
  return pack && structuredClone(pack);
}

/** Returns copies of all packs. Each call copies everything, so keep the result. */
export function listGenrePacks(): GenrePack[] {
  return PACKS.map((pack) => structuredClone(pack));
}
