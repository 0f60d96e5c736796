import { PACKS } from "./registry";

/**
 * Returns the default floor for new maps with a pack's tileset: the ground beneath most of the tileset's other
 * grounds. Returns undefined for other tilesets.
 */
export function defaultFloor(tilesetId: string): string | undefined {
  const spec = PACKS.flatMap(({ tilesetSpecs }) => tilesetSpecs).find(({ id }) => id === tilesetId);
  if (!spec) return undefined;
  const grounds = spec.materials.filter(({ kind }) => kind !== "wall");
  const countAbove = (id: string) => grounds.filter(({ autotile, base }) => autotile && base === id).length;
  return [...grounds].sort((a, b) => countAbove(b.id) - countAbove(a.id))[0]?.id;
}
