import type { Asset } from "../../model/assets";
import { RENAISSANCE_ART } from "../starter/pictures/renaissance-art";

const SHIPPED = new Map(RENAISSANCE_ART.assets.map(({ id, metadata }) => [id, metadata]));

/**
 * Assets that have the id of a shipped picture and are cut otherwise: the author's own, or an older drawing. What names
 * cells of the shipped picture would show nonsense on them.
 */
export function picturesOfOthers(assets: readonly Asset[]): ReadonlySet<string> {
  const others = assets.filter(({ id, metadata }) => {
    const shipped = SHIPPED.get(id);
    return shipped && (metadata.columns !== shipped.columns || metadata.rows !== shipped.rows);
  });
  return new Set(others.map(({ id }) => id));
}
