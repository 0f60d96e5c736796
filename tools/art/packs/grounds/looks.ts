/*
 * Collects the drawings of the four packs into lookup tables, so that the drawing code can find
 * them by pack or tileset id. Surfaces, scenery and one-cell objects have separate tables, because
 * their drawing functions take different arguments. For scenery, `sceneryPictures` starts with the
 * pack's table and lays the tileset's table over it, so a tileset lists only the pieces that
 * differ. A new tileset entry also needs matching names in the pack's environment, which the tests
 * compare piece by piece.
 */
import type { CompactLooks } from "./compact/excerpt";
import { FANTASY_COMPACT } from "./compact/fantasy";
import { MODERN_COMPACT } from "./compact/modern";
import { POST_APOC_COMPACT } from "./compact/post-apoc";
import { SCI_FI_COMPACT } from "./compact/sci-fi";
import { CRYPT_LOOKS, FANTASY_SCENERY_LOOKS, VILLAGE_LOOKS } from "./scenery/fantasy";
import {
  MODERN_SCENERY_LOOKS,
  NORTHGATE_BACKLOT_LOOKS,
  NORTHGATE_FLAT_LOOKS,
  NORTHGATE_PRECINCT_LOOKS,
  NORTHGATE_STREET_LOOKS,
} from "./scenery/modern";
import {
  COMMONS_YARD_LOOKS,
  OLD_TOWN_LOOKS,
  POST_APOC_SCENERY_LOOKS,
  SHELTER_LOOKS,
  UNDERWORKS_LOOKS,
} from "./scenery/post-apoc";
import {
  CONCOURSE_LOOKS,
  DERELICT_LOOKS,
  DOCK_LOOKS,
  HABITAT_LOOKS,
  SCI_FI_SCENERY_LOOKS,
} from "./scenery/sci-fi";
import type { SceneryLooks } from "./scenery-pictures";
import type { SurfaceLooks } from "./surface-look";
import { FANTASY_SURFACES } from "./surfaces/fantasy";
import { MODERN_SURFACES } from "./surfaces/modern";
import { POST_APOC_SURFACES } from "./surfaces/post-apoc";
import { SCI_FI_SURFACES } from "./surfaces/sci-fi";

/** Drawings of the grounds and walls of each pack, by pack id. */
export const SURFACES_OF_PACK: Readonly<Record<string, SurfaceLooks>> = {
  fantasy: FANTASY_SURFACES,
  modern: MODERN_SURFACES,
  "post-apoc": POST_APOC_SURFACES,
  "sci-fi": SCI_FI_SURFACES,
};

/**
 * The full set of scenery for each pack, by piece id without the pack's prefix. A piece that is
 * missing both here and in the tileset's table makes `sceneryPictures` throw an error when it is
 * drawn. For example, "fantasy-well" is looked up as `well`, and the crypt gets this version
 * because `CRYPT_LOOKS` replaces only `field-tree`.
 */
export const SCENERY_OF_PACK: Readonly<Record<string, SceneryLooks>> = {
  fantasy: FANTASY_SCENERY_LOOKS,
  modern: MODERN_SCENERY_LOOKS,
  "post-apoc": POST_APOC_SCENERY_LOOKS,
  "sci-fi": SCI_FI_SCENERY_LOOKS,
};

/** Drawings of one-cell objects. Thin and natural objects aren't listed, because they can be scaled down. */
export const COMPACT_OF_PACK: Readonly<Record<string, CompactLooks>> = {
  fantasy: FANTASY_COMPACT,
  modern: MODERN_COMPACT,
  "post-apoc": POST_APOC_COMPACT,
  "sci-fi": SCI_FI_COMPACT,
};

/**
 * Pieces with a different drawing on some tilesets, by tileset id. For example, doors outdoors have a house around
 * them.
 */
export const SCENERY_OF_TILESET: Readonly<Record<string, SceneryLooks>> = {
  "tileset-fantasy-crypt": CRYPT_LOOKS,
  "tileset-fantasy-village": VILLAGE_LOOKS,
  "tileset-modern-backlot": NORTHGATE_BACKLOT_LOOKS,
  "tileset-modern-flat": NORTHGATE_FLAT_LOOKS,
  "tileset-modern-precinct": NORTHGATE_PRECINCT_LOOKS,
  "tileset-modern-street": NORTHGATE_STREET_LOOKS,
  "tileset-post-apoc-deep": UNDERWORKS_LOOKS,
  "tileset-post-apoc-commons": COMMONS_YARD_LOOKS,
  "tileset-post-apoc-shelter": SHELTER_LOOKS,
  "tileset-post-apoc-ruins": OLD_TOWN_LOOKS,
  "tileset-sci-fi-deck": CONCOURSE_LOOKS,
  "tileset-sci-fi-habitat": HABITAT_LOOKS,
  "tileset-sci-fi-dock": DOCK_LOOKS,
  "tileset-sci-fi-derelict": DERELICT_LOOKS,
};
