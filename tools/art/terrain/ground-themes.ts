/*
 * Turns a tileset word into the 32 by 32 pixel tiles of its ground. A theme comes first: one drawn
 * surface per material, plus the two colors used on edges. Plain tiles are then cropped from those
 * surfaces, while contour tiles are painted where one material borders another, with a style and
 * an outline chosen for the band. Both lists keep the order of the band tables, so the index of a
 * tile depends on those tables.
 */
import {
  CONTOUR_PHASES,
  type ContourBand,
  contourBands,
  MATERIAL_BANDS,
  type MaterialKind,
} from "@halvane/shared/content/starter/tilesets/tile-bands";
import type { TilesetWord } from "@halvane/shared/content/starter/tilesets/tileset-specs";
import type { Paint } from "../drawing/paints";
import { type ContourStyle, contourTile, insetOutline, softOutline } from "./contour";
import { grassOverPath, overgrowth, paving, pond, rug, sunken } from "./contour-styles";
import { carpet, dirt, flagstones, grass, masonry, panelling, planks, stoneTiles, water } from "./materials";
import type { Surface } from "./surface";

/** The ground materials of one tileset, by their names in `tile-bands`. */
export interface GroundTheme {
  readonly materials: Readonly<Record<MaterialKind, Surface>>;
  /** The color of the grass blades on all edges. */
  readonly rim: Paint;
  readonly kerb: Paint;
}

/**
 * A missing ramp gets its default in `groundTheme`, except `dirt`, which is passed on as undefined
 * and left to `dirt()`.
 */
interface ThemeRamps {
  grass?: Paint;
  dirt?: Paint;
  stone?: Paint;
  kerb?: Paint;
  wood?: Paint;
  floor?: Paint;
  wall?: Paint;
  carpet?: Paint;
}

function groundTheme(ramps: ThemeRamps = {}): GroundTheme {
  // The grass surface and the blades on the edges share this ramp, so an edge matches the field it
  // grows from.
  const rim = ramps.grass ?? "turf";
  return {
    rim,
    kerb: ramps.kerb ?? "stone",
    materials: {
      grass: grass(1, rim),
      dirt: dirt(3, ramps.dirt),
      stone: flagstones(ramps.stone ?? "pave", 7, 2),
      water: water(),
      wood: planks(ramps.wood ?? "floor", 9, 96),
      floor: stoneTiles(ramps.floor ?? "slab", 15, 96),
      wall: masonry(ramps.wall ?? "slab"),
      carpet: carpet(ramps.carpet ?? "red"),
    },
  };
}

export function materialTiles({ materials }: GroundTheme): Surface[] {
  return MATERIAL_BANDS.flatMap(({ kind, variants }) => {
    // `variants` has to be a square number, because the variants lie in a square block on the
    // surface. With 9 variants the side is 3, and variant 5 is cropped at x = 64, y = 32.
    const side = Math.sqrt(variants);
    return Array.from({ length: variants }, (_, variant) =>
      materials[kind].crop((variant % side) * 32, Math.floor(variant / side) * 32, 32, 32),
    );
  });
}

/**
 * Whether the edge is halfway between two cells, as between dirt and grass. All other materials stay within their own
 * cells.
 */
const meetsHalfWay = ({ material, under, masks }: ContourBand) =>
  masks.length === 256 && [material, under].sort().join() === "dirt,grass";

function styleOf(band: ContourBand, { materials, rim, kerb }: GroundTheme): ContourStyle {
  // This has to come before the switch. Both directions of a halfway edge get the same style,
  // grass over dirt, whichever of the two is the band's material.
  if (meetsHalfWay(band)) return grassOverPath(materials.grass, materials.dirt, rim);
  const ground = materials[band.under];
  switch (band.material) {
    case "stone":
      return paving(ground, materials.stone, kerb);
    case "carpet":
      return rug(ground, materials.carpet, "red");
    case "grass":
      return overgrowth(ground, materials.grass, rim);
    case "water":
      return band.under === "grass"
        ? pond(ground, materials.water, rim)
        : sunken(ground, materials.water, "stone");
    default:
      return sunken(ground, materials[band.material], "stone", { wobble: 3, deep: 3 });
  }
}

function outlineOf(band: ContourBand, mask: number) {
  // The style is the same for both directions, so this flag is what tells a mask of dirt from a
  // mask of grass.
  if (meetsHalfWay(band)) return softOutline(mask, band.material === "dirt");
  if (band.material === "carpet") return insetOutline(mask, 3, 3);
  return band.material === "stone" ? insetOutline(mask, 3, 12) : insetOutline(mask, 5, 10);
}

export function contourTiles(tileset: TilesetWord, theme: GroundTheme): Surface[] {
  return contourBands(tileset).flatMap((band) => {
    // The style is made once per band and the outline once per mask; the phases of a mask share
    // both.
    const style = styleOf(band, theme);
    return band.masks.flatMap((mask) => {
      const outline = outlineOf(band, mask);
      return Array.from({ length: CONTOUR_PHASES }, (_, phase) => contourTile(outline, phase, style));
    });
  });
}

/** The theme of a tileset, which makes its location recognizable: a sunny field, a dark forest, a gray graveyard. */
export function themeOf(tileset: TilesetWord): GroundTheme {
  switch (tileset) {
    case "forest":
      return groundTheme({ grass: "woodland", dirt: "clay", stone: "slab" });
    case "graveyard":
      return groundTheme({ grass: "moor", dirt: "heath", stone: "slab", floor: "pave" });
    case "ruins":
      return groundTheme({ grass: "straw", dirt: "ash", stone: "slab", kerb: "slab" });
    case "dungeon":
      return groundTheme({ grass: "moor", dirt: "clay", wall: "asphalt" });
    case "battle-arena":
      return groundTheme({ grass: "moor", dirt: "clay", floor: "slab", wall: "asphalt" });
    case "interior": {
      // The copy swaps the wall and keeps the other surfaces and both edge colors.
      const theme = groundTheme({ floor: "slab" });
      return { ...theme, materials: { ...theme.materials, wall: panelling() } };
    }
    default:
      return groundTheme();
  }
}
