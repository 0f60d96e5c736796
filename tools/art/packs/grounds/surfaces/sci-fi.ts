import {
  carpetTiles,
  pavers,
  polishedTiles,
  treadPlates,
  warningStripes,
} from "../../../terrain/built-floors";
import { grass, water } from "../../../terrain/materials";
import { stars } from "../../../terrain/open-grounds";
import {
  cabinFloor,
  embers,
  loadingDeck,
  pipeGrating,
  stationDeck,
  wornDeck,
} from "../../../terrain/station-floors";
import { hullWall } from "../../../terrain/wall-fronts";
import { conduits, viewport } from "../../../terrain/wall-openings";
import { plateTop } from "../../../terrain/wall-tops";
import { BOARDWALK, DRIFTED, GOLD_HEM, INLAID, lampLit, PUDDLE } from "../edges";
import type { SurfaceLooks } from "../surface-look";

export const SCI_FI_SURFACES: SurfaceLooks = {
  deck: { texture: () => stationDeck("ground #717b88") },
  grating: { texture: () => pipeGrating("ground #66707c", "rust") },
  walkway: { texture: () => treadPlates("ground #9aa3ac"), edge: lampLit("ember") },
  bulkhead: {
    wall: (paint) => ({ fronts: hullWall(paint, { light: "cyan" }), ...plateTop("ground #59636f") }),
  },
  conduit: { texture: (paint) => conduits(paint, "rust") },

  "hab-floor": { texture: () => cabinFloor("ground #8f877f") },
  carpet: { texture: (paint) => carpetTiles(paint), edge: GOLD_HEM },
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

  apron: { texture: () => loadingDeck("ground #747a82", "ground #b28c3a") },
  "hazard-stripe": { texture: (paint) => warningStripes(paint, "ground #32333c"), edge: BOARDWALK },
  void: { texture: (paint) => stars(paint) },
  hull: { wall: (paint) => ({ fronts: hullWall(paint), ...plateTop("ground #6b747e") }) },

  "dark-deck": { texture: () => wornDeck("ground #474e59", "rust") },
  scorch: { texture: (paint) => embers(paint, "ember"), edge: DRIFTED },
  "broken-wall": { wall: (paint) => ({ fronts: hullWall(paint, { torn: true }), ...plateTop(paint) }) },
  breach: { texture: (paint) => stars(paint) },
};
