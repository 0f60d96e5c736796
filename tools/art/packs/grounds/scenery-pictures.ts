import { PACK_ENVIRONMENTS } from "@halvane/shared/content/packs/environments";
import type { GenrePack } from "@halvane/shared/content/packs/pack-record";
import type { SceneryObject } from "@halvane/shared/content/packs/scenery-specs";
import type { Paint } from "../../drawing/paints";
import { Surface } from "../../terrain/surface";
import { TILE } from "../../terrain/tile-size";
import { SCENERY_OF_PACK, SCENERY_OF_TILESET } from "./looks";

/**
 * Draws a piece in its main color, at most as large as its cells. `base` is the color of the ground below it or the
 * wall around it.
 */
type DrawScenery = (paint: Paint, base: Paint) => Surface;
/** Draw functions by the piece's id, without the pack's prefix. */
export type SceneryLooks = Readonly<Record<string, DrawScenery>>;

/** Pieces without a one-cell version have no color in the records. Their drawings set the color instead. */
const DEFAULT_PAINT: Paint = "wood";

/**
 * Returns a function that draws a pack's scenery, aligned to the bottom center of its cells. With a tileset id, uses
 * that tileset's drawings. Each piece is only drawn once.
 */
export function sceneryPictures(pack: GenrePack, tilesetId = ""): (pieceId: string) => Surface {
  const looks = { ...SCENERY_OF_PACK[pack.id], ...SCENERY_OF_TILESET[tilesetId] };
  const pieces = PACK_ENVIRONMENTS.find(({ id }) => id === pack.id)?.scenery ?? [];
  const materials = new Map(
    pack.tilesetSpecs.flatMap((spec) => spec.materials.map((material) => [material.id, material] as const)),
  );
  const paintOf = (id: string | undefined): Paint => {
    const color = materials.get(id ?? "")?.color;
    return color ? `#${color.slice(1)}` : DEFAULT_PAINT;
  };
  const drawn = new Map<string, Surface>();
  const draw = ({ id, width, height }: SceneryObject) => {
    const look = looks[id.slice(pack.id.length + 1)];
    if (!look) throw new Error(`The scenery "${id}" has no drawing. Add one in packs/grounds/scenery.`);
    const drawing = look(paintOf(id), paintOf(materials.get(id)?.base));
    const [w, h] = [width * TILE, height * TILE];
    if (drawing.w > w || drawing.h > h) {
      throw new Error(
        `The scenery "${id}" is ${drawing.w} by ${drawing.h} pixels large; its cells hold ${w} by ${h}.`,
      );
    }
    return new Surface(w, h).blit(drawing, Math.round((w - drawing.w) / 2), h - drawing.h);
  };
  return (pieceId) => {
    const known = drawn.get(pieceId);
    if (known) return known;
    const piece = pieces.find(({ id }) => id === pieceId);
    if (!piece) throw new Error(`The pack "${pack.id}" has no scenery "${pieceId}".`);
    const picture = draw(piece);
    drawn.set(pieceId, picture);
    return picture;
  };
}
