/*
 * Lists the materials of the pack's five tilesets: deck, habitat, lab, dock and derelict. Each
 * helper fills in what its kind has in common, such as collision for props and autotiling for
 * walls, and spreads the extra fields last, so an entry can override any default. A `base` names
 * another material by id, and here it is in the same tileset every time. Doors have a wall as
 * their base, while most other props stand on a floor. `GLOW` comes from the theme, so changing it
 * recolors the coolant and the reactor core along with the accent of the interface palette.
 */
import type { GenreTilesetSpec } from "../world-specs";
import { hazard, prop, structure, surface, wall } from "../writing/materials";
import { GLOW } from "./theme";

/**
 * Append new materials at the end of a list, because inserting or reordering them shifts the tile
 * ids that saved maps may use. The ramp overrides the blocking default of `prop` with `collision:
 * false` and "passable", or nobody could walk on it. The open void does the reverse: `surface`
 * sets no collision, so it asks for it. The hull breach is written out in full because `hazard`
 * demands a base and a damage value and sets the terrain to "hazard", whereas the breach blocks
 * the way and has "void" terrain. Steam costs 4 damage and coolant 3.
 */
export const SCI_FI_TILESETS: GenreTilesetSpec[] = [
  {
    id: "tileset-sci-fi-deck",
    name: "Station Deck",
    materials: [
      surface("sci-fi-deck", "Deck Plating", "#4e555e", "panel"),
      surface("sci-fi-grating", "Floor Grating", "#3d444c", "bricks"),
      surface("sci-fi-walkway", "Walkway", "#808a95", "panel", { autotile: true, base: "sci-fi-deck" }),
      wall("sci-fi-bulkhead", "Bulkhead", "#a9b2bb", "panel", "sci-fi-deck"),
      structure("sci-fi-conduit", "Conduit", "#3f4750", "planks", { layer: "foreground" }),
      prop("sci-fi-crate", "Cargo Crate", "#7d6a3f", "crate", "sci-fi-deck"),
      prop("sci-fi-canister", "Canister", "#6f8f9a", "barrel", "sci-fi-deck"),
      prop("sci-fi-strut", "Support Strut", "#79818c", "pillar", "sci-fi-deck"),
      prop("sci-fi-console", "Console", "#3d4c5a", "table", "sci-fi-deck"),
      prop("sci-fi-hatch", "Hatch", "#6b7480", "door", "sci-fi-bulkhead"),
      hazard("sci-fi-vent", "Steam Vent", "#c8792f", "sci-fi-grating", 4, { shape: "spikes" }),
    ],
  },
  {
    id: "tileset-sci-fi-habitat",
    name: "Habitat Ring",
    materials: [
      surface("sci-fi-hab-floor", "Hab Floor", "#7a7f86", "panel"),
      surface("sci-fi-carpet", "Carpet", "#3f5a58", "noise", { autotile: true, base: "sci-fi-hab-floor" }),
      surface("sci-fi-turf", "Grown Turf", "#4b8a5c", "blades"),
      wall("sci-fi-hab-wall", "Partition", "#b6bcc2", "panel", "sci-fi-hab-floor"),
      structure("sci-fi-viewport", "Viewport", "#1b2740", "panel"),
      prop("sci-fi-bunk", "Bunk", "#5f6a78", "bed", "sci-fi-hab-floor"),
      prop("sci-fi-locker", "Locker", "#79818c", "shelf", "sci-fi-hab-floor"),
      prop("sci-fi-mess-table", "Mess Table", "#8a7f6a", "table", "sci-fi-hab-floor"),
      prop("sci-fi-planter", "Planter", "#4b8a5c", "bush", "sci-fi-turf"),
      prop("sci-fi-hab-door", "Hab Door", "#9aa2ab", "door", "sci-fi-hab-wall"),
      prop("sci-fi-notice", "Notice Board", "#6a6f7a", "sign", "sci-fi-hab-floor"),
    ],
  },
  {
    id: "tileset-sci-fi-lab",
    name: "Research Lab",
    materials: [
      surface("sci-fi-lab-floor", "Lab Tiles", "#a7b0b9", "bricks"),
      surface("sci-fi-cleanroom", "Clean Room Floor", "#e8edf1", "panel", {
        autotile: true,
        base: "sci-fi-lab-floor",
      }),
      wall("sci-fi-lab-wall", "Lab Wall", "#e6eaee", "panel", "sci-fi-lab-floor"),
      hazard("sci-fi-coolant", "Spilt Coolant", GLOW, "sci-fi-lab-floor", 3, {
        texture: "liquid",
        autotile: true,
        collisionKind: "hazard",
      }),
      prop("sci-fi-bench", "Lab Bench", "#aeb6bd", "table", "sci-fi-lab-floor"),
      prop("sci-fi-rack", "Sample Rack", "#9aa2ab", "shelf", "sci-fi-lab-floor"),
      prop("sci-fi-tank", "Containment Tank", "#5fa8b8", "pillar", "sci-fi-lab-floor"),
      prop("sci-fi-core", "Reactor Core", GLOW, "statue", "sci-fi-lab-floor"),
      prop("sci-fi-lab-door", "Airlock", "#c3c9cf", "door", "sci-fi-lab-wall"),
      prop("sci-fi-lab-crate", "Specimen Crate", "#8f9aa4", "crate", "sci-fi-lab-floor"),
    ],
  },
  {
    id: "tileset-sci-fi-dock",
    name: "Cargo Dock",
    materials: [
      surface("sci-fi-apron", "Dock Apron", "#6b6f74", "rubble"),
      surface("sci-fi-hazard-stripe", "Hazard Stripe", "#c8a02f", "planks", {
        autotile: true,
        base: "sci-fi-apron",
      }),
      surface("sci-fi-void", "Open Void", "#0d1018", "noise", { collision: true, terrain: "void" }),
      wall("sci-fi-hull", "Hull Plate", "#9aa3ad", "panel", "sci-fi-apron"),
      prop("sci-fi-pallet", "Cargo Pallet", "#7d6a3f", "crate", "sci-fi-apron"),
      prop("sci-fi-drum", "Fuel Drum", "#a8752f", "barrel", "sci-fi-apron"),
      prop("sci-fi-crane", "Loader Arm", "#8a929c", "pillar", "sci-fi-apron"),
      prop("sci-fi-blast-door", "Blast Door", "#5f666e", "door", "sci-fi-hull"),
      prop("sci-fi-dock-stairs", "Ramp", "#79818c", "stairs", "sci-fi-apron", {
        collision: false,
        collisionKind: "passable",
      }),
      prop("sci-fi-dock-sign", "Bay Marker", "#c8a02f", "sign", "sci-fi-apron"),
    ],
  },
  {
    id: "tileset-sci-fi-derelict",
    name: "Derelict Decks",
    materials: [
      surface("sci-fi-dark-deck", "Dark Deck", "#33383f", "panel"),
      surface("sci-fi-scorch", "Scorched Deck", "#1d2024", "noise", {
        autotile: true,
        base: "sci-fi-dark-deck",
      }),
      wall("sci-fi-broken-wall", "Broken Bulkhead", "#616a75", "panel", "sci-fi-dark-deck"),
      {
        id: "sci-fi-breach",
        name: "Hull Breach",
        kind: "hazard",
        color: "#101828",
        texture: "noise",
        collision: true,
        collisionKind: "blocked",
        terrain: "void",
      },
      prop("sci-fi-debris", "Debris", "#4f545b", "rubble-pile", "sci-fi-dark-deck"),
      prop("sci-fi-dead-console", "Dead Console", "#2f353c", "table", "sci-fi-dark-deck"),
      prop("sci-fi-fallen-strut", "Fallen Strut", "#5a626c", "pillar", "sci-fi-dark-deck"),
      prop("sci-fi-emergency-light", "Emergency Light", "#c8792f", "brazier", "sci-fi-dark-deck"),
      prop("sci-fi-sealed-door", "Sealed Door", "#3f464e", "door", "sci-fi-broken-wall"),
      prop("sci-fi-derelict-crate", "Split Crate", "#5c5140", "crate", "sci-fi-dark-deck"),
    ],
  },
];
