/*
 * Lists the materials of the pack's five tilesets: grounds, walls, props and hazards, with their
 * ids, names, colors and textures or shapes. Materials that need something under them name a base
 * by id, and that base stands earlier in the same list. The ids return in other files: rooms pass
 * the part after the prefix to `cell`, scenes use the full id for their patches, and each prop has
 * a piece of the same name in `scenery.ts`. Renaming a material therefore means following it
 * through those files as well.
 */
import type { GenreTilesetSpec } from "../world-specs";
import { hazard, prop, structure, surface, wall } from "../writing/materials";

/**
 * Shared by the toxic pool in the wastes and the fungus bloom in the tunnels, so one edit recolors
 * both. The spore bed has a lighter green of its own, and the blight growth a darker one; neither
 * follows a change made here.
 */
const BLIGHT = "#a8c84f";

/**
 * The tilesets follow one pattern: the first surface is the plain ground, the second autotiles
 * over it, and the wall and the props stand on it. Doors differ: their base is the wall, as with
 * the commons gate on `post-apoc-corrugate`, because a door sits in a wall and not on open ground.
 * Hazards take their damage after the base: 4 for the toxic pool and the rebar, 3 for the spores.
 * The rebar's 4 is repeated in `scenery.ts`, so change both together. Blight growth is the only
 * material here that sets a movement cost.
 */
export const POST_APOC_TILESETS: GenreTilesetSpec[] = [
  {
    id: "tileset-post-apoc-wastes",
    name: "Ash Wastes",
    materials: [
      surface("post-apoc-ash", "Ash", "#6a655c", "noise"),
      surface("post-apoc-cracked-earth", "Cracked Earth", "#a08a62", "rubble", {
        autotile: true,
        base: "post-apoc-ash",
      }),
      surface("post-apoc-scrub", "Scrub", "#7a7a52", "blades"),
      wall("post-apoc-scrap-wall", "Scrap Wall", "#9a6a42", "planks", "post-apoc-ash"),
      prop("post-apoc-wreck", "Vehicle Wreck", "#7a4a3a", "crate", "post-apoc-ash"),
      prop("post-apoc-dead-tree", "Dead Tree", "#5a4a3a", "tree", "post-apoc-ash"),
      prop("post-apoc-boulder", "Boulder", "#7a746a", "rock", "post-apoc-ash"),
      prop("post-apoc-barricade", "Barricade", "#8a7a5a", "fence", "post-apoc-ash"),
      prop("post-apoc-marker", "Road Marker", "#a89a6a", "sign", "post-apoc-ash"),
      prop("post-apoc-waste-drum", "Rusted Drum", "#9a5a2f", "barrel", "post-apoc-ash"),
      hazard("post-apoc-tox-pool", "Toxic Pool", BLIGHT, "post-apoc-ash", 4, { texture: "liquid" }),
    ],
  },
  {
    id: "tileset-post-apoc-commons",
    name: "Commons Settlement",
    materials: [
      surface("post-apoc-packed-dirt", "Packed Dirt", "#7a6a52", "noise"),
      surface("post-apoc-boardwalk", "Boardwalk", "#ab8f5e", "planks", {
        autotile: true,
        base: "post-apoc-packed-dirt",
      }),
      surface("post-apoc-plot", "Growing Plot", "#5a7a42", "blades"),
      wall("post-apoc-corrugate", "Corrugated Wall", "#9a7a5a", "planks", "post-apoc-packed-dirt"),
      prop("post-apoc-water-butt", "Water Butt", "#5a7a8a", "barrel", "post-apoc-packed-dirt"),
      prop("post-apoc-cook-fire", "Cook Fire", "#c8792f", "brazier", "post-apoc-packed-dirt"),
      prop("post-apoc-stall", "Trade Stall", "#8a6a45", "table", "post-apoc-packed-dirt"),
      prop("post-apoc-sandbags", "Sandbags", "#a89a72", "rubble-pile", "post-apoc-packed-dirt"),
      prop("post-apoc-watchpost", "Watch Post", "#6a5a42", "pillar", "post-apoc-packed-dirt"),
      prop("post-apoc-notice", "Notice Board", "#8a7a5a", "sign", "post-apoc-packed-dirt"),
      prop("post-apoc-commons-gate", "Commons Gate", "#7a5a3a", "door", "post-apoc-corrugate"),
    ],
  },
  {
    id: "tileset-post-apoc-shelter",
    name: "Commons Shelter",
    materials: [
      surface("post-apoc-concrete", "Concrete", "#8a8880", "panel"),
      surface("post-apoc-salvage-boards", "Salvaged Boards", "#a8875a", "planks", {
        autotile: true,
        base: "post-apoc-concrete",
      }),
      surface("post-apoc-strawmat", "Straw Matting", "#b0a068", "blades"),
      wall("post-apoc-tarp-wall", "Tarp Wall", "#6f7f6a", "noise", "post-apoc-concrete"),
      structure("post-apoc-boarded-window", "Boarded Window", "#5a4a3a", "planks"),
      prop("post-apoc-bunk", "Cot", "#7a6a5a", "bed", "post-apoc-concrete"),
      prop("post-apoc-stove", "Stove", "#5a5248", "brazier", "post-apoc-concrete"),
      prop("post-apoc-salvage-shelf", "Salvage Shelf", "#8a7a5a", "shelf", "post-apoc-concrete"),
      prop("post-apoc-long-table", "Long Table", "#a08658", "table", "post-apoc-concrete"),
      prop("post-apoc-supply-crate", "Supply Crate", "#8a6a45", "crate", "post-apoc-concrete"),
      prop("post-apoc-shelter-door", "Shelter Door", "#7a5a3a", "door", "post-apoc-tarp-wall"),
    ],
  },
  {
    id: "tileset-post-apoc-ruins",
    name: "Old Town Ruins",
    materials: [
      surface("post-apoc-broken-road", "Broken Road", "#5a5a58", "rubble"),
      surface("post-apoc-ash-drift", "Ash Drift", "#9a9488", "noise", {
        autotile: true,
        base: "post-apoc-broken-road",
      }),
      surface("post-apoc-weedbreak", "Weed Break", "#6a7a3f", "blades"),
      wall("post-apoc-ruined-wall", "Ruined Wall", "#8a5f4a", "bricks", "post-apoc-broken-road"),
      prop("post-apoc-rubble", "Rubble", "#6a6a62", "rubble-pile", "post-apoc-broken-road"),
      prop("post-apoc-burnt-car", "Burnt Car", "#4a4238", "crate", "post-apoc-broken-road"),
      prop("post-apoc-column", "Broken Column", "#8a8880", "pillar", "post-apoc-broken-road"),
      prop("post-apoc-signpost", "Old Signpost", "#6a6258", "sign", "post-apoc-broken-road"),
      prop("post-apoc-grave", "Marked Grave", "#7a7268", "grave", "post-apoc-broken-road"),
      prop("post-apoc-ruin-door", "Sagging Door", "#5a4a3a", "door", "post-apoc-ruined-wall"),
      hazard("post-apoc-rebar", "Rebar", "#9a5a3a", "post-apoc-broken-road", 4, { shape: "spikes" }),
    ],
  },
  {
    id: "tileset-post-apoc-deep",
    name: "Underworks Tunnels",
    materials: [
      surface("post-apoc-wet-stone", "Wet Stone", "#3f4548", "bricks"),
      surface("post-apoc-growth", "Blight Growth", "#5a7f42", "blades", {
        autotile: true,
        base: "post-apoc-wet-stone",
        movementCost: 2,
      }),
      surface("post-apoc-silt", "Silt", "#6a6252", "noise"),
      wall("post-apoc-tunnel-wall", "Tunnel Wall", "#697072", "bricks", "post-apoc-wet-stone"),
      prop("post-apoc-fungus", "Fungus Bloom", BLIGHT, "bush", "post-apoc-wet-stone"),
      prop("post-apoc-cage", "Rusted Cage", "#7a5a3a", "crate", "post-apoc-wet-stone"),
      prop("post-apoc-stalagmite", "Stalagmite", "#6a7072", "rock", "post-apoc-wet-stone"),
      prop("post-apoc-sump", "Sump Pipe", "#4a5052", "pillar", "post-apoc-wet-stone"),
      prop("post-apoc-hung-lantern", "Hung Lantern", "#c8a02f", "brazier", "post-apoc-wet-stone"),
      prop("post-apoc-grate-door", "Grate Door", "#5a5a52", "door", "post-apoc-tunnel-wall"),
      hazard("post-apoc-spores", "Spore Bed", "#c8e07a", "post-apoc-wet-stone", 3, { texture: "noise" }),
    ],
  },
];
