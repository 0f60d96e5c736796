import type { GenrePack } from "@halvane/shared/content/packs/pack-record";
import type { GenreEnvironmentPlan } from "@halvane/shared/content/packs/planning/environment/plan-environment";
import { NEIGHBOUR_BITS } from "@halvane/shared/maps/terrain/autotile-masks";
import { inOneCell } from "../../terrain/small/small-thing";
import { Surface } from "../../terrain/surface";
import { TILE } from "../../terrain/tile-size";
import { groundPainter } from "./ground-tiles";
import { COMPACT_OF_PACK, SURFACES_OF_PACK } from "./looks";
import { sceneryPictures } from "./scenery-pictures";

/** The mask of a wall tile with neighbors on both sides. */
const IN_LINE = NEIGHBOUR_BITS.W | NEIGHBOUR_BITS.E;

/**
 * Shrinks the picture of a larger object. Thin objects get shorter, and fences show a section that continues on both
 * sides.
 */
function smallerPicture(shape: string | undefined, picture: Surface): Surface {
  const reachesEdge = picture.crop(0, 0, 1, picture.h).ramps.some((ramp) => ramp !== 0);
  if (shape === "fence" && reachesEdge) return shortened(picture.crop(0, 0, TILE, picture.h), TILE);
  return picture.w > TILE || picture.h === TILE ? inOneCell(picture) : shortened(picture, TILE);
}

/** Removes rows above the base, until `height` remain. */
function shortened(picture: Surface, height: number): Surface {
  let top = 0;
  while (top < picture.h - height && !picture.crop(0, top, TILE, 1).ramps.some((ramp) => ramp !== 0)) top++;
  const foot = (height * 3) / 8;
  return new Surface(TILE, height)
    .blit(picture.crop(0, top, TILE, height - foot), 0, 0)
    .blit(picture.crop(0, picture.h - foot, TILE, foot), 0, height - foot);
}

/** Returns a function that draws any tile of a pack's tilesets by its id. */
export function tilePainter(pack: GenrePack) {
  const pictureOf = sceneryPictures(pack);
  return ({ spec, cells, tileset }: GenreEnvironmentPlan) => {
    const pictureHere = sceneryPictures(pack, spec.id);
    const drawGround = groundPainter(pack.id, spec.materials, SURFACES_OF_PACK[pack.id] ?? {});
    const materials = new Map(spec.materials.map((material) => [material.id, material]));

    /**
     * Draws one-cell scenery. Doors include the wall around them. The ground below is only included in tiles of the
     * ground layer.
     */
    function drawCompact(materialId: string, tileId: number): Surface {
      const { shape, color } = materials.get(materialId)!;
      const whole = pictureOf(materialId);
      const compact = COMPACT_OF_PACK[pack.id]?.[materialId.slice(pack.id.length + 1)];
      const thing = compact?.(whole, `#${color.slice(1)}`) ?? smallerPicture(shape, whole);
      const base = materials.get(materials.get(materialId)?.base ?? "");
      if (!base) return thing;
      if (base.kind === "wall")
        return drawGround({ materialId: base.id, phase: 0, mask: IN_LINE }).blit(thing, 0, 0);
      const isGround = tileset.tiles[tileId]!.layerRecommendation === "ground";
      return isGround ? drawGround({ materialId: base.id, phase: 0 }).blit(thing, 0, 0) : thing;
    }

    return (tileId: number): Surface => {
      const cell = cells[tileId]!;
      if (!cell.scenery) return drawGround(cell);
      if (cell.scenery.small) return drawCompact(cell.materialId, tileId);
      return pictureHere(cell.materialId).crop(cell.scenery.x * TILE, cell.scenery.y * TILE, TILE, TILE);
    };
  };
}
