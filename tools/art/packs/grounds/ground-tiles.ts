/*
 * Prepares the grounds and walls of a tileset once, then returns a function that draws single
 * tiles from them. A cell becomes a wall tile, a plain piece of texture or an edge between two
 * grounds, depending on its material, `mask` and `under`. Finished outlines are kept for as long
 * as the returned function is in use, so tiles with the same shape share them.
 */
import type { TileArtCell } from "@halvane/shared/content/packs/planning/environment/tile-art";
import type { GenreMaterial } from "@halvane/shared/content/packs/world-specs";
import type { Paint } from "../../drawing/paints";
import { contourTile, insetOutline, type Outline, softOutline } from "../../terrain/contour";
import type { Surface } from "../../terrain/surface";
import { TILE } from "../../terrain/tile-size";
import { type WallLook, wallTile } from "../../terrain/wall-tiles";
import type { Edge, SurfaceLooks } from "./surface-look";

/** A material with its pattern or wall drawn in its own color. */
interface PreparedMaterial {
  readonly paint: Paint;
  /**
   * Set for grounds only. A material has either this or `wall`.
   */
  readonly texture?: Surface;
  readonly wall?: WallLook;
  /**
   * Set on the inner ground of a pair. A ground without it can only be the outer one.
   */
  readonly edge?: Edge;
}

const ALONE = 0;

/** Returns a function that draws the ground and wall tiles of a tileset. */
export function groundPainter(packId: string, materials: readonly GenreMaterial[], looks: SurfaceLooks) {
  const colors = new Map(materials.map(({ id, color }) => [id, color]));
  const paintOf = (id: string): Paint => {
    const color = colors.get(`${packId}-${id}`);
    if (!color) throw new Error(`This tileset has no ground "${packId}-${id}".`);
    // For example, "#66564a" becomes "ground #66564a".
    return `ground #${color.slice(1)}`;
  };
  const prepared = new Map<string, PreparedMaterial>();
  for (const { id, shape } of materials) {
    // Materials with a shape are objects, not grounds, so asking this painter for one throws an
    // error.
    if (shape) continue;
    const name = id.slice(packId.length + 1);
    const look = looks[name];
    if (!look) throw new Error(`The ground "${id}" has no drawing. Add one in packs/grounds/surfaces.`);
    const paint = paintOf(name);
    const drawn =
      "wall" in look
        ? { wall: look.wall(paint, paintOf) }
        : { ...look, texture: look.texture(paint, paintOf) };
    prepared.set(id, { ...drawn, paint });
  }
  const material = (id: string) => {
    const found = prepared.get(id);
    if (!found) throw new Error(`This tileset has no ground "${id}".`);
    return found;
  };

  // Phases count through the texture in rows of two tiles: phase 1 starts at (TILE, 0) and phase 2
  // at (0, TILE).
  const plain = ({ texture }: PreparedMaterial, phase: number) =>
    texture!.crop((phase % 2) * TILE, Math.floor(phase / 2) * TILE, TILE, TILE);

  const outlines = new Map<string, Outline>();
  function outlineFor(key: string, make: () => Outline): Outline {
    const outline = outlines.get(key) ?? make();
    outlines.set(key, outline);
    return outline;
  }

  /** Draws an edge between two grounds. Both sides of a soft edge use the same outline. */
  function edgeTile(id: string, under: string, mask: number, phase: number): Surface {
    const isInside = material(id).edge !== undefined;
    // If this tile's ground has no edge, the one in `under` must have one.
    const [inside, outside] = isInside ? [material(id), material(under)] : [material(under), material(id)];
    const { outline, style } = inside.edge!;
    if (!isInside && outline !== "soft") return plain(outside, phase);
    // Soft outlines depend only on side and mask, so all grounds share them. Others depend on the
    // ground's inset and radius, so their key needs the id.
    const line = outlineFor(outline === "soft" ? `${isInside} ${mask}` : `${id} ${mask}`, () => {
      if (outline === "soft") return softOutline(mask, isInside);
      const { inset, radius } = outline;
      return radius === undefined ? softOutline(mask, true, -inset) : insetOutline(mask, inset, radius);
    });
    const ground = ({ texture, paint }: PreparedMaterial) => ({ texture: texture!, paint });
    return contourTile(line, phase, style(ground(outside), ground(inside)));
  }

  return function drawGround({ materialId, phase, mask, under }: TileArtCell): Surface {
    const own = material(materialId);
    // Walls have no texture, so they must be handled before `plain` or `edgeTile` is reached.
    if (own.wall) return wallTile(mask ?? ALONE, phase, own.wall);
    if (mask === undefined || under === undefined) return plain(own, phase);
    return edgeTile(materialId, under, mask, phase);
  };
}
