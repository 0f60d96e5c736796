import { PACKS } from "./registry";

/**
 * Returns the default floor for new maps with a pack's tileset: the terrain under most of its other grounds and its
 * rooms. Returns undefined for other tilesets.
 */
export function openGround(tilesetId: string): string | undefined {
  const spec = PACKS.flatMap(({ tilesetSpecs }) => tilesetSpecs).find(({ id }) => id === tilesetId);
  if (!spec) return undefined;
  const grounds = spec.materials.filter(({ kind }) => kind !== "wall");
  const lyingOn = (id: string) => grounds.filter(({ autotile, base }) => autotile && base === id).length;
  return [...grounds].sort((a, b) => lyingOn(b.id) - lyingOn(a.id))[0]?.id;
}
