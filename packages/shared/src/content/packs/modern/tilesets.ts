import type { GenreTilesetSpec } from "../world-specs";
import { prop, structure, surface, wall } from "../writing/materials";
import { SODIUM } from "./theme";

/** Materials that damage characters who walk over them. */
const HARMFUL = { kind: "hazard", damage: 3, terrain: "hazard", collision: false } as const;

export const MODERN_TILESETS: GenreTilesetSpec[] = [
  {
    id: "tileset-modern-street",
    name: "High Street",
    materials: [
      surface("modern-asphalt", "Asphalt", "#565a63", "noise"),
      surface("modern-pavement", "Pavement", "#a5a39e", "bricks", { autotile: true, base: "modern-asphalt" }),
      surface("modern-road-line", "Road Marking", "#d8d4c4", "planks"),
      surface("modern-verge", "Grass Verge", "#6b9550", "blades"),
      wall("modern-brick-wall", "Brick Facade", "#a5604c", "bricks", "modern-pavement"),
      structure("modern-shopfront", "Shop Front", "#3f6a72", "panel"),
      prop("modern-bench", "Bench", "#a06c44", "table", "modern-pavement"),
      prop("modern-bin", "Litter Bin", "#4c6b58", "barrel", "modern-pavement"),
      prop("modern-lamppost", "Street Light", "#5a626e", "pillar", "modern-pavement"),
      prop("modern-planter", "Street Planter", "#5f8f4e", "bush", "modern-pavement"),
      prop("modern-street-sign", "Street Sign", "#3a6ea5", "sign", "modern-pavement"),
      prop("modern-shop-door", "Shop Door", "#4a6a70", "door", "modern-brick-wall"),
      prop("modern-roadworks", "Roadworks", "#d8603a", "spikes", "modern-asphalt", HARMFUL),
    ],
  },
  {
    id: "tileset-modern-flat",
    name: "Flat Interior",
    materials: [
      surface("modern-floorboards", "Floorboards", "#b08a62", "planks"),
      surface("modern-rug", "Rug", "#7d5a6e", "noise", { autotile: true, base: "modern-floorboards" }),
      surface("modern-lino", "Lino", "#c5bfae", "panel"),
      wall("modern-plaster-wall", "Plaster Wall", "#c9bfa8", "bricks", "modern-floorboards"),
      structure("modern-window", "Window", "#9db8c4", "panel"),
      prop("modern-bed", "Bed", "#5d7fa8", "bed", "modern-floorboards"),
      prop("modern-sofa", "Sofa", "#a8584c", "table", "modern-floorboards"),
      prop("modern-bookcase", "Bookcase", "#8a6242", "shelf", "modern-floorboards"),
      prop("modern-counter", "Kitchen Counter", "#8f8f94", "table", "modern-lino"),
      prop("modern-fridge", "Fridge", "#d5dade", "shelf", "modern-lino"),
      prop("modern-pot-plant", "Pot Plant", "#4d8a4c", "bush", "modern-floorboards"),
      prop("modern-television", "Television", "#3c4049", "sign", "modern-floorboards"),
      prop("modern-flat-door", "Flat Door", "#6e8a7a", "door", "modern-plaster-wall"),
    ],
  },
  {
    id: "tileset-modern-office",
    name: "Office Floor",
    materials: [
      surface("modern-carpet-tile", "Carpet Tile", "#6a7280", "noise"),
      surface("modern-vinyl", "Vinyl Walkway", "#b4b6b2", "panel", {
        autotile: true,
        base: "modern-carpet-tile",
      }),
      wall("modern-partition", "Partition", "#aab2ba", "panel", "modern-carpet-tile"),
      structure("modern-glass-wall", "Glass Wall", "#8ab0bc", "panel"),
      prop("modern-desk", "Desk", "#c2a27a", "table", "modern-carpet-tile"),
      prop("modern-office-chair", "Office Chair", "#3f5870", "stump", "modern-carpet-tile"),
      prop("modern-filing-cabinet", "Filing Cabinet", "#8a9098", "shelf", "modern-carpet-tile"),
      prop("modern-water-cooler", "Water Cooler", "#7fb6d0", "barrel", "modern-carpet-tile"),
      prop("modern-office-plant", "Office Plant", "#4d8a4c", "bush", "modern-carpet-tile"),
      prop("modern-server-rack", "Server Rack", "#3a4048", "pillar", "modern-carpet-tile"),
      prop("modern-whiteboard", "Whiteboard", "#eef0f0", "sign", "modern-carpet-tile"),
      prop("modern-office-door", "Office Door", "#9a7a58", "door", "modern-partition"),
    ],
  },
  {
    id: "tileset-modern-precinct",
    name: "Shopping Precinct",
    materials: [
      surface("modern-tile-floor", "Tiled Floor", "#c8c2b4", "bricks"),
      surface("modern-polished-floor", "Polished Floor", "#dcd6c6", "panel", {
        autotile: true,
        base: "modern-tile-floor",
      }),
      surface("modern-entrance-mat", "Entrance Mat", "#5a5c60", "noise"),
      wall("modern-shop-wall", "Shop Wall", "#b0a090", "bricks", "modern-tile-floor"),
      structure("modern-display-window", "Display Window", "#b0483f", "panel"),
      prop("modern-aisle", "Shelving Aisle", "#c0c4c8", "shelf", "modern-tile-floor"),
      prop("modern-till", "Checkout", "#7a8794", "table", "modern-tile-floor"),
      prop("modern-freezer", "Freezer Cabinet", "#d8e0e6", "crate", "modern-tile-floor"),
      prop("modern-produce", "Produce Stand", "#6aa04a", "bush", "modern-tile-floor"),
      prop("modern-trolley", "Trolley", "#9aa4ae", "barrel", "modern-tile-floor"),
      prop("modern-column", "Precinct Column", "#d0cabc", "pillar", "modern-tile-floor"),
      prop("modern-price-sign", "Price Sign", "#e0b040", "sign", "modern-tile-floor"),
      prop("modern-precinct-door", "Shop Door", "#8a96a0", "door", "modern-shop-wall"),
    ],
  },
  {
    id: "tileset-modern-backlot",
    name: "Back Lot",
    materials: [
      surface("modern-cracked-asphalt", "Cracked Asphalt", "#4c4f57", "rubble"),
      surface("modern-puddle", "Standing Water", "#6f8798", "liquid", {
        autotile: true,
        base: "modern-cracked-asphalt",
        movementCost: 2,
      }),
      surface("modern-gravel", "Gravel", "#8a857a", "rubble"),
      wall("modern-concrete-wall", "Concrete Wall", "#8f9090", "panel", "modern-cracked-asphalt"),
      prop("modern-chainlink", "Chain Link Fence", "#9aa2a8", "fence", "modern-cracked-asphalt"),
      prop("modern-dumpster", "Dumpster", "#3f6a5a", "crate", "modern-cracked-asphalt"),
      prop("modern-oil-drum", "Oil Drum", "#4a6a8a", "barrel", "modern-cracked-asphalt"),
      prop("modern-fly-tipping", "Fly-tipping", "#7a6a5a", "rubble-pile", "modern-cracked-asphalt"),
      prop("modern-concrete-pillar", "Concrete Pillar", "#a09f9a", "pillar", "modern-cracked-asphalt"),
      prop("modern-security-light", "Security Light", SODIUM, "brazier", "modern-cracked-asphalt"),
      prop("modern-ramp", "Ramp Down", "#6a6d74", "stairs", "modern-cracked-asphalt", {
        collision: false,
        collisionKind: "passable",
      }),
      prop("modern-fire-door", "Fire Door", "#6f7f86", "door", "modern-concrete-wall"),
      surface("modern-broken-glass", "Broken Glass", "#b8d0d4", "rubble", {
        ...HARMFUL,
        base: "modern-cracked-asphalt",
      }),
    ],
  },
];
