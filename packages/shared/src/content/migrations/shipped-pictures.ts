import type { Asset } from "../../model/assets";
import { RENAISSANCE_ART } from "../starter/pictures/renaissance-art";

const SHIPPED = new Map(RENAISSANCE_ART.assets.map(({ id, metadata }) => [id, metadata]));

/**
 * Assets with the id of a shipped picture but a different grid: the author's own pictures, or older drawings. Records
 * made for the shipped picture would show the wrong cells of these assets.
 */
export function incompatiblePictures(assets: readonly Asset[]): ReadonlySet<string> {
  const others = assets.filter(({ id, metadata }) => {
    const shipped = SHIPPED.get(id);
    return shipped && (metadata.columns !== shipped.columns || metadata.rows !== shipped.rows);
  });
  return new Set(others.map(({ id }) => id));
}
