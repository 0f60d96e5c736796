import type { GenrePack } from "@halvane/shared/content/packs/pack-record";
import type { GenreEnvironmentPlan } from "@halvane/shared/content/packs/planning/environment/plan-environment";
import { NEIGHBOUR_BITS } from "@halvane/shared/maps/terrain/autotile-masks";
import { inOneCell } from "../../terrain/small/small-thing";
import type { Surface } from "../../terrain/surface";
import { TILE } from "../../terrain/tile-size";
import { groundPainter } from "./ground-tiles";
import { SURFACES_OF_PACK } from "./looks";
import { sceneryPictures } from "./scenery-pictures";

/** A piece of wall with neighbours at both sides. */
const IN_LINE = NEIGHBOUR_BITS.W | NEIGHBOUR_BITS.E;

/** Draws any tile of a pack's planned tilesets by its id. */
export function tilePainter(pack: GenrePack) {
  const pictureOf = sceneryPictures(pack);
  return ({ spec, cells, tileset }: GenreEnvironmentPlan) => {
    const drawGround = groundPainter(pack.id, spec.materials, SURFACES_OF_PACK[pack.id] ?? {});
    const materials = new Map(spec.materials.map((material) => [material.id, material]));

    /**
     * Things stand on whatever lies below them. A door brings the wall around it along, and what belongs to the ground
     * layer its ground.
     */
    function drawCompact(materialId: string, tileId: number): Surface {
      const thing = inOneCell(pictureOf(materialId));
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
      return pictureOf(cell.materialId).crop(cell.scenery.x * TILE, cell.scenery.y * TILE, TILE, TILE);
    };
  };
}
