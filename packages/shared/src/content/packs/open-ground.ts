import { PACKS } from "./registry";

/**
 * The terrain of a pack's tileset that most of its other grounds are drawn to lie on, and its rooms too: the floor for
 * a new map. Other tilesets have none.
 */
export function openGround(tilesetId: string): string | undefined {
  const spec = PACKS.flatMap(({ tilesetSpecs }) => tilesetSpecs).find(({ id }) => id === tilesetId);
  if (!spec) return undefined;
  const grounds = spec.materials.filter(({ kind }) => kind !== "wall");
  const lyingOn = (id: string) => grounds.filter(({ autotile, base }) => autotile && base === id).length;
  return [...grounds].sort((a, b) => lyingOn(b.id) - lyingOn(a.id))[0]?.id;
}
