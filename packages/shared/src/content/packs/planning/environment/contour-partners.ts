import type { GenreMaterial } from "../../world-specs";

/** Id endings of soft grounds, whose edges blend into the ground below. */
const SOFT_ENDINGS = ["-path", "-moss", "-scorch", "-ash-drift", "-growth"];

/** Soft grounds without autotile variants, and the ground below each. */
const SOFT_PATCHES = [
  ["post-apoc-weedbreak", "post-apoc-broken-road"],
  ["post-apoc-plot", "post-apoc-packed-dirt"],
  ["post-apoc-silt", "post-apoc-wet-stone"],
] as const;

/** Pairs of materials whose edges blend into each other. Both have an entry, by material id. */
export function contourPartners(materials: readonly GenreMaterial[]): Map<string, string[]> {
  const partners = new Map<string, string[]>();
  const add = (id: string, partner: string) => {
    const known = partners.get(id) ?? [];
    if (!known.includes(partner)) partners.set(id, [...known, partner]);
  };
  const pair = (id: string, partner: string) => {
    if (![id, partner].every((wanted) => materials.some((material) => material.id === wanted))) return;
    add(id, partner);
    add(partner, id);
  };
  for (const { id, autotile, base } of materials) {
    if (autotile && base && SOFT_ENDINGS.some((ending) => id.endsWith(ending))) pair(id, base);
  }
  for (const [id, partner] of SOFT_PATCHES) pair(id, partner);
  return partners;
}
