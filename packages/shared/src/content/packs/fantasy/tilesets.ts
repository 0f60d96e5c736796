/*
 * Describes the materials of the pack's tilesets: for each, an id, a display name, a color, a
 * pattern or shape, and how it affects movement. Surfaces and walls make up the ground and
 * buildings, and props are objects drawn on a base material. The small constants and onto() hold
 * option sets that several materials share and are passed as they are or merged by spreading. The
 * data is static, and other modules refer to these materials by id, mostly without the "fantasy-"
 * prefix.
 */
import type { GenreTilesetSpec } from "../world-specs";
import { prop, surface, wall } from "../writing/materials";

/**
 * Used by both the field's water and the forest's stream, so the two block movement in the same
 * way. The const assertion keeps "water" as a literal type; without it the value would widen to
 * string and might no longer fit the options it is spread into.
 */
const WATER = { collision: true, collisionKind: "water", terrain: "water" } as const;
/**
 * Marks indoor ground as floor. The rug adds onto() to it and ends up with kind "floor", autotile
 * true and the boards as its base.
 */
const FLOOR = { kind: "floor" } as const;
/**
 * Shared by thatch and tiles. Roofs block movement and go on the foreground layer, unlike blighted
 * ground and spikes, which are set to the ground layer.
 */
const ROOF = { kind: "structure", collision: true, layer: "foreground" } as const;
/**
 * Makes the options for a surface that blends into another one. For example, onto("fantasy-grass")
 * gives { autotile: true, base: "fantasy-grass" }, which the dirt path uses as it is and the water
 * combines with WATER. The two sets have no key in common, so their order in the spread does not
 * matter.
 */
const onto = (base: string) => ({ autotile: true, base });

/**
 * A base names a material that comes earlier in the same tileset, so keep that order when adding
 * one and do not refer to another tileset. The base need not be plain ground: the door stands on
 * the plaster wall, and the signpost on the path. Stairs, fern and rubble switch collision off and
 * say instead how they are crossed, freely or at a cost. Blighted ground deals 4 damage and also
 * slows, at a cost of 1.6, while the spikes deal 12 and set no cost. The spikes are written as a
 * full object, not through prop(), and so spell out their kind, layer and collision themselves.
 */
export const FANTASY_TILESETS: GenreTilesetSpec[] = [
  {
    id: "tileset-fantasy-field",
    name: "Fantasy Field",
    materials: [
      surface("fantasy-grass", "Grass", "#6f9148", "blades"),
      surface("fantasy-meadow", "Meadow", "#869c4c", "blades"),
      surface("fantasy-dirt", "Bare Earth", "#8d6a48", "noise"),
      surface("fantasy-path", "Dirt Path", "#b08f62", "noise", onto("fantasy-grass")),
      surface("fantasy-water", "Water", "#4a83a0", "liquid", { ...onto("fantasy-grass"), ...WATER }),
      prop("fantasy-field-rock", "Boulder", "#8f8d82", "rock", "fantasy-grass"),
      prop("fantasy-field-bush", "Bush", "#557a3b", "bush", "fantasy-grass"),
      prop("fantasy-field-tree", "Oak", "#4b7038", "tree", "fantasy-grass"),
      prop("fantasy-field-fence", "Fence", "#8a6640", "fence", "fantasy-grass"),
      prop("fantasy-field-sign", "Signpost", "#a57845", "sign", "fantasy-path"),
    ],
  },
  {
    id: "tileset-fantasy-village",
    name: "Fantasy Village",
    materials: [
      surface("fantasy-cobble", "Cobblestone", "#968c7a", "rubble"),
      surface("fantasy-village-grass", "Verge", "#6f8f49", "blades"),
      surface("fantasy-flagstone", "Flagstones", "#aaa08a", "bricks", onto("fantasy-village-grass")),
      wall("fantasy-plaster", "Plaster Wall", "#cdbd98", "panel", "fantasy-cobble"),
      surface("fantasy-thatch", "Thatch Roof", "#b8934e", "shingles", ROOF),
      surface("fantasy-tile-roof", "Tiled Roof", "#9c5240", "shingles", ROOF),
      prop("fantasy-door", "Door", "#8a5c36", "door", "fantasy-plaster"),
      prop("fantasy-barrel", "Barrel", "#94602f", "barrel", "fantasy-cobble"),
      prop("fantasy-crate", "Crate", "#b0814a", "crate", "fantasy-cobble"),
      prop("fantasy-well", "Well", "#98938a", "statue", "fantasy-cobble"),
      prop("fantasy-stall-sign", "Shop Sign", "#a57845", "sign", "fantasy-cobble"),
    ],
  },
  {
    id: "tileset-fantasy-interior",
    name: "Fantasy Interior",
    materials: [
      surface("fantasy-boards", "Floorboards", "#a07749", "planks", FLOOR),
      surface("fantasy-stone-floor", "Stone Floor", "#918a80", "bricks", FLOOR),
      surface("fantasy-rug", "Rug", "#8d3d3f", "panel", { ...FLOOR, ...onto("fantasy-boards") }),
      wall("fantasy-timber", "Timber Wall", "#533725", "planks", "fantasy-boards"),
      prop("fantasy-table", "Table", "#8f5f36", "table", "fantasy-boards"),
      prop("fantasy-bed", "Bed", "#a5473f", "bed", "fantasy-boards"),
      prop("fantasy-shelf", "Shelf", "#6d4529", "shelf", "fantasy-boards"),
      prop("fantasy-chest", "Chest", "#9a5a30", "chest", "fantasy-boards"),
      prop("fantasy-hearth", "Hearth", "#8c8274", "brazier", "fantasy-stone-floor"),
      prop("fantasy-stairs", "Stairs", "#8a6440", "stairs", "fantasy-boards", {
        collision: false,
        collisionKind: "passable",
      }),
    ],
  },
  {
    id: "tileset-fantasy-forest",
    name: "Whispering Forest",
    materials: [
      surface("fantasy-forest-floor", "Forest Floor", "#52713f", "blades"),
      surface("fantasy-leaf-litter", "Leaf Litter", "#86693f", "noise"),
      surface("fantasy-moss", "Moss", "#6b8f45", "blades", onto("fantasy-leaf-litter")),
      surface("fantasy-stream", "Stream", "#40748a", "liquid", { ...onto("fantasy-forest-floor"), ...WATER }),
      prop("fantasy-pine", "Pine", "#34583c", "tree", "fantasy-forest-floor"),
      prop("fantasy-stump", "Stump", "#80603f", "stump", "fantasy-forest-floor"),
      prop("fantasy-fern", "Fern", "#5a8a44", "bush", "fantasy-forest-floor", {
        collision: false,
        collisionKind: "passable",
        movementCost: 1.4,
      }),
      prop("fantasy-boulder", "Mossy Boulder", "#7d8470", "rock", "fantasy-moss"),
      prop("fantasy-shrine", "Forest Shrine", "#a09d8d", "statue", "fantasy-moss"),
    ],
  },
  {
    id: "tileset-fantasy-crypt",
    name: "Crypt and Catacombs",
    materials: [
      surface("fantasy-crypt-floor", "Crypt Floor", "#72747f", "bricks", FLOOR),
      surface("fantasy-crypt-dirt", "Grave Soil", "#66564a", "noise", FLOOR),
      wall("fantasy-crypt-wall", "Crypt Wall", "#4b4d5d", "bricks", "fantasy-crypt-floor"),
      surface("fantasy-blood", "Blighted Ground", "#5d3450", "noise", {
        kind: "hazard",
        damage: 4,
        movementCost: 1.6,
        layer: "ground",
      }),
      prop("fantasy-pillar", "Pillar", "#8b8c96", "pillar", "fantasy-crypt-floor"),
      prop("fantasy-brazier", "Brazier", "#5b6270", "brazier", "fantasy-crypt-floor"),
      prop("fantasy-grave", "Gravestone", "#8f8f8c", "grave", "fantasy-crypt-dirt"),
      prop("fantasy-rubble", "Rubble", "#7b7a7c", "rubble-pile", "fantasy-crypt-floor", {
        collision: false,
        collisionKind: "slow",
        movementCost: 1.8,
      }),
      {
        id: "fantasy-spikes",
        name: "Spike Trap",
        kind: "hazard",
        color: "#a2a7b0",
        shape: "spikes",
        base: "fantasy-crypt-floor",
        damage: 12,
        collisionKind: "hazard",
        layer: "ground",
      },
    ],
  },
];
