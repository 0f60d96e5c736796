import {
  carpetTiles,
  deckPlates,
  grating,
  pavers,
  polishedTiles,
  treadPlates,
  warningStripes,
} from "../../../terrain/built-floors";
import { grass, water } from "../../../terrain/materials";
import { asphalt, stars, windblown } from "../../../terrain/open-grounds";
import { hullWall } from "../../../terrain/wall-fronts";
import { conduits, viewport } from "../../../terrain/wall-openings";
import { plateTop } from "../../../terrain/wall-tops";
import { BOARDWALK, DRIFTED, HEM, INLAID, PUDDLE } from "../edges";
import type { SurfaceLooks } from "../surface-look";

export const SCI_FI_SURFACES: SurfaceLooks = {
  deck: { texture: (paint) => deckPlates(paint) },
  grating: { texture: grating },
  walkway: { texture: treadPlates, edge: INLAID },
  bulkhead: {
    wall: (paint) => ({ fronts: hullWall(paint, { light: "cyan" }), ...plateTop("ground #69737f") }),
  },
  conduit: { texture: (paint) => conduits(paint, "rust") },

  "hab-floor": { texture: (paint) => polishedTiles(paint) },
  carpet: { texture: (paint) => carpetTiles(paint), edge: HEM },
  turf: { texture: (paint) => grass(1, paint) },
  "hab-wall": {
    wall: (paint) => ({ fronts: hullWall(paint, { light: "gold" }), ...plateTop("ground #78808a") }),
  },
  viewport: { texture: (paint, paintOf) => viewport(stars(paint), paintOf("hab-wall")) },

  "lab-floor": { texture: (paint) => pavers(paint, 32, 32) },
  cleanroom: { texture: (paint) => polishedTiles(paint), edge: INLAID },
  "lab-wall": {
    wall: (paint) => ({ fronts: hullWall(paint, { light: "cyan" }), ...plateTop("ground #a3adb7") }),
  },
  coolant: { texture: (paint) => water(0, 6, paint), edge: PUDDLE },

  apron: { texture: (paint) => asphalt(paint, 0.3) },
  "hazard-stripe": { texture: (paint) => warningStripes(paint, "ground #32333c"), edge: BOARDWALK },
  void: { texture: (paint) => stars(paint) },
  hull: { wall: (paint) => ({ fronts: hullWall(paint), ...plateTop("ground #6b747e") }) },

  "dark-deck": { texture: (paint) => deckPlates(paint) },
  scorch: { texture: (paint) => windblown(paint, 52), edge: DRIFTED },
  "broken-wall": { wall: (paint) => ({ fronts: hullWall(paint, { torn: true }), ...plateTop(paint) }) },
  breach: { texture: (paint) => stars(paint) },
};
