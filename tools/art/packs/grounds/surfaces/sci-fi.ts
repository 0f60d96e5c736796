/*
 * Maps the materials of the station to recipes for floors, walls and views of the stars. Several
 * floors, such as the deck, the grating and the apron, ignore the paint they are given and use
 * fixed colors, so a new color in the pack's record does not change their textures. The walls are
 * all hull walls that differ in their options and in the color of their top.
 */
import {
  carpetTiles,
  pavers,
  polishedTiles,
  treadPlates,
  warningStripes,
} from "../../../terrain/built-floors";
import { water } from "../../../terrain/materials";
import { stars } from "../../../terrain/open-grounds";
import { sownGrass } from "../../../terrain/scattered-grounds";
import {
  cabinFloor,
  embers,
  loadingDeck,
  plantedGrating,
  promenade,
  wornDeck,
} from "../../../terrain/station-floors";
import { hullWall } from "../../../terrain/wall-fronts";
import { conduits, viewport } from "../../../terrain/wall-openings";
import { plateTop } from "../../../terrain/wall-tops";
import { BOARDWALK, DRIFTED, GOLD_HEM, INLAID, lampLit, PUDDLE } from "../edges";
import type { SurfaceLooks } from "../surface-look";

/**
 * Shared by the cabin floor and the turf, so that the soil around the grass has the color of the
 * floor beside it.
 */
const HAB_FLOOR = "ground #8f877f";

/**
 * The breach also ignores its own paint and draws its stars in that of the scorched deck. The
 * viewport uses two paints: its own for the stars and that of the cabin wall for what surrounds
 * them.
 */
export const SCI_FI_SURFACES: SurfaceLooks = {
  deck: { texture: () => promenade("ground #868682", "ground #7a7e84", "cyan") },
  grating: { texture: () => plantedGrating("ground #737d88", "cyan", "leaf") },
  walkway: { texture: () => treadPlates("ground #9aa3ac"), edge: lampLit("ember") },
  bulkhead: {
    // The fronts follow the material's paint, but the top has a fixed color. To recolor the whole
    // wall, change both.
    wall: (paint) => ({
      fronts: hullWall(paint, { light: "cyan", glazed: true }),
      ...plateTop("ground #59636f"),
    }),
  },
  conduit: { texture: (paint) => conduits(paint, "rust") },

  "hab-floor": { texture: () => cabinFloor(HAB_FLOOR) },
  carpet: { texture: (paint) => carpetTiles(paint), edge: GOLD_HEM },
  turf: { texture: (paint) => sownGrass(cabinFloor(HAB_FLOOR), paint) },
  "hab-wall": {
    // The gold light marks the living area, while the bulkhead and the lab wall have cyan ones.
    wall: (paint) => ({ fronts: hullWall(paint, { light: "gold" }), ...plateTop("ground #78808a") }),
  },
  viewport: { texture: (paint, paintOf) => viewport(stars(paint), paintOf("hab-wall")) },

  "lab-floor": { texture: (paint) => pavers(paint, 32, 32) },
  cleanroom: { texture: (paint) => polishedTiles(paint), edge: INLAID },
  "lab-wall": {
    wall: (paint) => ({ fronts: hullWall(paint, { light: "cyan" }), ...plateTop("ground #a3adb7") }),
  },
  coolant: { texture: (paint) => water(0, 6, paint), edge: PUDDLE },

  apron: { texture: () => loadingDeck("ground #747a82", "ground #b28c3a") },
  "hazard-stripe": { texture: (paint) => warningStripes(paint, "ground #32333c"), edge: BOARDWALK },
  void: { texture: (paint) => stars(paint) },
  hull: { wall: (paint) => ({ fronts: hullWall(paint), ...plateTop("ground #6b747e") }) },

  "dark-deck": { texture: () => wornDeck("ground #474e59") },
  scorch: { texture: (paint) => embers(paint, "ember"), edge: DRIFTED },
  "broken-wall": { wall: (paint) => ({ fronts: hullWall(paint, { torn: true }), ...plateTop(paint) }) },
  // A view of the stars, as black as the burnt deck around it.
  breach: { texture: (_, paintOf) => stars(paintOf("scorch"), { level: 3, distance: 8 }) },
};
