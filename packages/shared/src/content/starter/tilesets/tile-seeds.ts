/*
 * Holds the hand-written data for the first 64 tiles of each starter tileset, and the rules that
 * derive a tile's behavior from its name. The outdoor, village and solidarity lists are built once
 * when the module loads, while thematicSeeds builds a fresh list for a theme on each call. All of
 * them pass through the seed helper and are later numbered by position in toTile. Inserting,
 * removing or moving an entry therefore changes the tiles that saved maps show, and also breaks
 * the frame ids written out in the animations.
 */
import type { CollisionKind, LayerRole, TileAnimation } from "../../../model/tilesets";

/** A tile's look and behavior. Its position in the list is its id, so never reorder the lists. */
export interface TileSeed {
  /**
   * Names carry meaning beyond display: the dungeon's animation frames are found by the start of
   * the name.
   */
  name: string;
  color: string;
  terrain: string;
  category: string;
  /**
   * Without a kind, toTile makes the tile passable.
   */
  collisionKind?: CollisionKind;
  /**
   * Without a layer, toTile recommends the ground layer.
   */
  layer?: LayerRole;
  tags?: string[];
  autotileGroup?: string;
  /**
   * Mask 0 is valid, so test for undefined and not for a falsy value.
   */
  autotileMask?: number;
  /**
   * The frames are tile ids within the same tileset, so they depend on the positions in the list.
   */
  animation?: TileAnimation;
}

/**
 * The four fields left out are the required arguments of seed, so options cannot override them.
 */
type SeedOptions = Omit<TileSeed, "name" | "color" | "terrain" | "category">;

/**
 * Only spaces are replaced and other punctuation stays, so "Co-op Storage Crates" becomes
 * "co-op-storage-crates".
 */
const slug = (name: string) => name.toLowerCase().replaceAll(" ", "-");

const seed = (
  name: string,
  color: string,
  terrain: string,
  category: string,
  options: SeedOptions = {},
): TileSeed => ({ name, color, terrain, category, ...options });

/**
 * Makes eight variants of one tile that share a color and a terrain, numbered from 1. The tags are
 * written after the options are spread, so any tags passed in the options are lost.
 */
const commonGround = (
  prefix: string,
  color: string,
  category: string,
  options: SeedOptions = {},
): TileSeed[] =>
  Array.from({ length: 8 }, (_, index) =>
    seed(`${prefix} ${index + 1}`, color, slug(prefix), category, {
      ...options,
      tags: ["variation", `variant-${index + 1}`],
    }),
  );

/**
 * The array index is the mask. In the outdoor list these follow eight grass tiles, so the tile for
 * mask m has id 8 + m, from 8 to 23.
 */
const PATH_SEEDS = Array.from({ length: 16 }, (_, mask) =>
  seed(`Dirt Path Autotile ${mask}`, "#9b7147", "dirt", "Roads", {
    autotileGroup: "grass-dirt",
    autotileMask: mask,
    tags: ["autotile", "path"],
  }),
);

/**
 * The water frames 24 to 27 rest on what comes before them: 8 grass tiles and 16 paths put Still
 * Water 1 at id 24. Only that first tile is animated, and the other three serve as its frames
 * while remaining tiles of their own. The list holds exactly 64 seeds, and anything beyond that
 * would be cut off by toTileset.
 */
export const outdoorSeeds: readonly TileSeed[] = [
  ...commonGround("Grass", "#4d8447", "Terrain"),
  ...PATH_SEEDS,
  seed("Still Water 1", "#337f9c", "water", "Water", {
    collisionKind: "water",
    animation: { frameTileIds: [24, 25, 26, 27], frameDurationMs: 220, loop: true },
  }),
  seed("Still Water 2", "#3b8eaa", "water", "Water", { collisionKind: "water" }),
  seed("Still Water 3", "#2d738f", "water", "Water", { collisionKind: "water" }),
  seed("Still Water 4", "#4a9bb1", "water", "Water", { collisionKind: "water" }),
  ...["North", "East", "South", "West"].map((side) =>
    seed(`Water Edge ${side}`, "#3a829d", "water-edge", "Water", { collisionKind: "water" }),
  ),
  ...commonGround("Cobblestone", "#77746b", "Stone"),
  seed("Cliff Face", "#715b47", "cliff", "Cliffs", { collisionKind: "blocked", layer: "details" }),
  seed("Cliff Top", "#756449", "cliff", "Cliffs", { collisionKind: "blocked", layer: "details" }),
  seed("Rock Formation", "#676861", "rock", "Cliffs", { collisionKind: "blocked", layer: "details" }),
  seed("Cave Entrance", "#373941", "cave", "Cliffs", { collisionKind: "interaction", layer: "details" }),
  seed("Flower Patch", "#598b4d", "grass", "Plants", { layer: "details" }),
  seed("Tall Grass", "#437d3d", "slow-grass", "Plants", { collisionKind: "slow", layer: "details" }),
  seed("Bush", "#3c713c", "bush", "Plants", { collisionKind: "low-obstacle", layer: "details" }),
  seed("Mushrooms", "#557b4e", "grass", "Plants", { layer: "details" }),
  seed("Reeds", "#4c8655", "water-edge", "Plants", { layer: "details" }),
  seed("Dead Plants", "#76674d", "soil", "Plants", { layer: "details" }),
  seed("Corrupted Plants", "#456447", "corruption", "Plants", { collisionKind: "hazard", layer: "details" }),
  seed("Farm Soil", "#76533c", "farm-soil", "Terrain"),
  seed("Tree Trunk", "#5f402c", "tree", "Trees", { collisionKind: "blocked", layer: "details" }),
  seed("Tree Canopy Left", "#35683b", "tree", "Trees", { layer: "foreground" }),
  seed("Tree Canopy Right", "#3d7443", "tree", "Trees", { layer: "foreground" }),
  seed("Pine Canopy", "#295b44", "tree", "Trees", { layer: "foreground" }),
  seed("Dead Tree", "#5e5043", "tree", "Trees", { collisionKind: "blocked", layer: "details" }),
  seed("Corrupted Tree", "#394d3b", "tree", "Trees", { collisionKind: "blocked", layer: "details" }),
  seed("Stump", "#62452f", "tree", "Trees", { collisionKind: "low-obstacle", layer: "details" }),
  seed("Fallen Log", "#59402c", "tree", "Trees", { collisionKind: "blocked", layer: "details" }),
  seed("Wood Bridge", "#8c5e37", "bridge", "Roads", { collisionKind: "bridge" }),
  seed("Path Sign", "#8d6038", "sign", "Decorations", { collisionKind: "interaction", layer: "details" }),
  seed("Campfire", "#855036", "fire", "Decorations", { collisionKind: "hazard", layer: "details" }),
  seed("Ancient Waystone", "#6c7069", "stone", "Decorations", { collisionKind: "blocked", layer: "details" }),
];

/**
 * Five runs of eight variants fill ids 0 to 39, and 24 single tiles complete the 64. The plain
 * house stamps refer to these ids by number: border tile 9 is Plaster Wall 2, because the plaster
 * walls start at 8. Closed doors and the fence gate have the kind "door", while the open door is
 * passable.
 */
export const villageSeeds: readonly TileSeed[] = [
  ...commonGround("Village Grass", "#527f49", "Terrain"),
  ...commonGround("Plaster Wall", "#c9b88e", "Buildings", { collisionKind: "blocked", layer: "details" }),
  ...commonGround("Wood Wall", "#805338", "Buildings", { collisionKind: "blocked", layer: "details" }),
  ...commonGround("Shingle Roof", "#744a4b", "Roofs", { layer: "foreground" }),
  ...commonGround("Stone Foundation", "#77746e", "Buildings", { collisionKind: "blocked", layer: "details" }),
  seed("Window", "#54788b", "window", "Buildings", { collisionKind: "blocked", layer: "details" }),
  seed("Closed Door", "#69432d", "door", "Event Objects", { collisionKind: "door", layer: "details" }),
  seed("Open Door", "#33271f", "door", "Event Objects", { collisionKind: "passable", layer: "details" }),
  seed("Chimney", "#71625d", "roof", "Roofs", { layer: "foreground" }),
  seed("Fence Horizontal", "#9a7245", "fence", "Village Objects", {
    collisionKind: "blocked",
    layer: "details",
  }),
  seed("Fence Vertical", "#9a7245", "fence", "Village Objects", {
    collisionKind: "blocked",
    layer: "details",
  }),
  seed("Fence Gate", "#8e673f", "gate", "Event Objects", { collisionKind: "door", layer: "details" }),
  seed("Village Well", "#77746b", "well", "Village Objects", { collisionKind: "blocked", layer: "details" }),
  seed("Wood Sign", "#8d6038", "sign", "Village Objects", { collisionKind: "interaction", layer: "details" }),
  seed("Barrels", "#7c4b2d", "barrel", "Village Objects", { collisionKind: "blocked", layer: "details" }),
  seed("Crates", "#93653c", "crate", "Village Objects", { collisionKind: "blocked", layer: "details" }),
  seed("Sacks", "#ab946b", "sack", "Village Objects", { collisionKind: "low-obstacle", layer: "details" }),
  seed("Market Stall", "#995746", "market", "Village Objects", {
    collisionKind: "blocked",
    layer: "details",
  }),
  seed("Cloth Awning", "#b65c55", "market", "Village Objects", { layer: "foreground" }),
  seed("Hay Bale", "#b89943", "hay", "Village Objects", { collisionKind: "blocked", layer: "details" }),
  seed("Firewood", "#70462f", "wood", "Village Objects", { collisionKind: "low-obstacle", layer: "details" }),
  seed("Village Bench", "#7d5335", "bench", "Village Objects", {
    collisionKind: "blocked",
    layer: "details",
  }),
  seed("Street Lamp", "#4d5058", "lamp", "Village Objects", { collisionKind: "blocked", layer: "details" }),
  seed("Flower Box", "#806245", "flowers", "Village Objects", {
    collisionKind: "low-obstacle",
    layer: "details",
  }),
  seed("Notice Board", "#865d39", "sign", "Village Objects", {
    collisionKind: "interaction",
    layer: "details",
  }),
  seed("Wood Cart", "#73503a", "cart", "Village Objects", { collisionKind: "blocked", layer: "details" }),
  seed("Stone Steps", "#85827a", "steps", "Buildings"),
  seed("Porch Boards", "#8f623d", "porch", "Buildings"),
  seed("Village Road", "#9c805b", "road", "Roads"),
];

/**
 * Each theme needs exactly six grounds, because thematicSeeds cycles through them with a fixed
 * remainder of 6. The objects follow from id 32 in the order given: 24 for the interior and 20 for
 * each other theme. A name also decides how its object behaves, so renaming one can change its
 * collision or its layer.
 */
const TILE_THEMES = {
  interior: {
    color: "#8c5b39",
    grounds: ["Wood Floor", "Dark Wood Floor", "Stone Floor", "Carpet", "Kitchen Floor", "Workshop Floor"],
    objects: [
      "Wood Wall",
      "Stone Wall",
      "Plaster Wall",
      "Interior Door",
      "Bed",
      "Table",
      "Chair",
      "Desk",
      "Shelf",
      "Cabinet",
      "Wardrobe",
      "Counter",
      "Stove",
      "Fireplace",
      "Bookshelf",
      "Storage Chest",
      "Rug",
      "Lamp",
      "Candles",
      "Clock",
      "Mirror",
      "Work Bench",
      "Weapon Rack",
      "Potion Shelf",
    ],
  },
  forest: {
    color: "#3d6742",
    grounds: ["Forest Floor", "Fallen Leaves", "Moss", "Roots", "Forest Path", "Clearing"],
    objects: [
      "Dense Canopy",
      "Tree Trunk",
      "Fallen Log",
      "Stump",
      "Rock",
      "Mushrooms",
      "Flowers",
      "Vines",
      "Bush",
      "Pond Edge",
      "Stream",
      "Small Bridge",
      "Ancient Stone",
      "Shrine",
      "Corrupted Roots",
      "Corrupted Canopy",
      "Fern",
      "Bramble",
      "Hollow Tree",
      "Wild Herbs",
    ],
  },
  graveyard: {
    color: "#596052",
    grounds: [
      "Overgrown Grass",
      "Stone Path",
      "Excavated Soil",
      "Fog Ground",
      "Mausoleum Floor",
      "Crypt Steps",
    ],
    objects: [
      "Grave Marker",
      "Tall Headstone",
      "Broken Monument",
      "Iron Fence",
      "Iron Gate",
      "Mausoleum Wall",
      "Mausoleum Roof",
      "Mausoleum Door",
      "Dead Tree",
      "Fog Overlay",
      "Candles",
      "Lantern",
      "Guardian Statue",
      "Memorial Flowers",
      "Crypt Entrance",
      "Corrupted Grave",
      "Stone Angel",
      "Broken Fence",
      "Mossy Tomb",
      "Ceremonial Brazier",
    ],
  },
  ruins: {
    color: "#6d6258",
    grounds: ["Cracked Road", "Dusty Ground", "Ash Ground", "Corrupted Soil", "Broken Stone", "Burned Floor"],
    objects: [
      "Broken Wall",
      "Damaged Roof",
      "Collapsed Beam",
      "Burned Wood",
      "Broken Cart",
      "Barricade",
      "Abandoned Stall",
      "Debris",
      "Torn Banner",
      "Corruption Stain",
      "Broken Window",
      "Damaged Door",
      "Rubble",
      "Abandoned Camp",
      "Supply Crate",
      "Collapsed Arch",
      "Broken Sign",
      "Charred Tree",
      "Emergency Tent",
      "Road Block",
    ],
  },
  dungeon: {
    color: "#454952",
    grounds: [
      "Catacomb Floor",
      "Sewer Floor",
      "Temple Floor",
      "Cracked Floor",
      "Water Channel",
      "Grate Floor",
    ],
    objects: [
      "Stone Wall",
      "Brick Wall",
      "Arch",
      "Pillar",
      "Drain",
      "Gate",
      "Chain",
      "Wall Torch",
      "Brazier",
      "Stairs",
      "Iron Door",
      "Lever",
      "Pressure Plate",
      "Statue",
      "Coffin",
      "Platform",
      "Stone Bridge",
      "Pit",
      "Grate",
      "Corruption Crystal",
    ],
  },
  "battle-arena": {
    color: "#565751",
    grounds: [
      "Field Arena",
      "Village Arena",
      "Forest Arena",
      "Graveyard Arena",
      "Ruins Arena",
      "Crypt Arena",
    ],
    objects: [
      "Boundary Stone",
      "Village Fence",
      "Forest Canopy",
      "Grave Monument",
      "Ruined Wall",
      "Crypt Pillar",
      "Boss Monument",
      "Party Spawn",
      "Enemy Spawn",
      "Boss Spawn",
      "Arena Torch",
      "Arena Banner",
      "Broken Column",
      "Corruption Vent",
      "Camera Marker",
      "Exit Seal",
      "Foreground Rubble",
      "Foreground Roots",
      "Foreground Arch",
      "Victory Marker",
    ],
  },
} as const;

/**
 * Derived from the table, so a new theme also needs an entry in STANDING_DETAILS before the code
 * compiles.
 */
export type TileTheme = keyof typeof TILE_THEMES;

/**
 * Matches any part of the name and respects case, so "Arch" finds "Collapsed Arch" and "Plate"
 * finds "Pressure Plate". Check a new word against all existing names, since it can match inside a
 * longer one.
 */
const contains = (name: string, words: readonly string[]) => words.some((word) => name.includes(word));

/**
 * These words both lift an object to the foreground and make it passable. Using one list for both
 * keeps the rule that foreground tiles never block.
 */
const OVERHEAD_OBJECTS = ["Canopy", "Roof", "Overlay", "Arch"];
/** Objects that characters can walk over or through. */
const PASSABLE_OBJECTS = [
  ...["Flowers", "Mushrooms", "Vines", "Fern", "Herbs", "Rug", "Banner", "Stain", "Platform"],
  ...["Spawn", "Camera Marker", "Victory Marker", "Exit Seal", "Vent", "Plate", "Grate"],
];
/**
 * Objects that block, such as jars and rocks. These tiles have no names of their own, so they are listed by number.
 */
const STANDING_DETAILS: Readonly<Record<TileTheme, readonly number[]>> = {
  interior: [57, 58, 59],
  forest: [53],
  graveyard: [54, 61],
  ruins: [54],
  dungeon: [54, 57],
  "battle-arena": [58],
};

/**
 * An object blocks unless its name says otherwise, so a new name that is in neither list becomes
 * an obstacle. This includes doors: "Iron Door" is "blocked" here, not "door".
 */
function kindOfObject(name: string): CollisionKind {
  // Stairs need the exact name, while any name ending in "Bridge" counts, such as "Small Bridge".
  if (name.endsWith("Bridge") || name === "Stairs") return "bridge";
  return contains(name, [...OVERHEAD_OBJECTS, ...PASSABLE_OBJECTS]) ? "passable" : "blocked";
}

/**
 * Takes the place of the dungeon's drain. The art tilesets keep its duration and loop but swap the
 * frame list for the first four Water Channel grounds, at ids 4, 10, 16 and 22. The object is
 * shared between calls, which works because toTile clones the animation.
 */
const WATER_CHANNEL = seed("Animated Water Channel", "#315c6c", "water", "Water", {
  collisionKind: "water",
  animation: { frameTileIds: [36, 37, 38, 39], frameDurationMs: 180, loop: true },
});

/**
 * Builds the list in three stages that fix the ids: 32 grounds, then the theme's objects, then
 * numbered details until there are 64.
 */
export function thematicSeeds(theme: TileTheme): TileSeed[] {
  const { color, grounds, objects } = TILE_THEMES[theme];
  // Neighboring ids show different grounds, and the number rises after each round of six. Index 10
  // gives the fifth ground with number 2, in the dungeon "Water Channel 2". As 32 is five rounds
  // and two more, the first two grounds have six variants and the others five.
  const seeds = Array.from({ length: 32 }, (_, index) => {
    const ground = grounds[index % 6]!;
    return seed(`${ground} ${Math.floor(index / 6) + 1}`, color, theme, "Terrain", {
      collisionKind: ground === "Water Channel" ? "water" : "passable",
      tags: [theme, "ground"],
    });
  });
  // The first ten objects count as structures, so their order in the table also sets their
  // category.
  objects.forEach((name, index) => {
    seeds.push(
      seed(name, color, slug(name), index < 10 ? "Structures" : "Objects", {
        collisionKind: kindOfObject(name),
        layer: contains(name, OVERHEAD_OBJECTS) ? "foreground" : "details",
        tags: [theme, "object"],
      }),
    );
  });
  while (seeds.length < 64) {
    // Taken before the push, so the number is one more than the tile's id. The first interior
    // detail is number 57 at id 56, and in the other themes it is number 53 at id 52.
    // STANDING_DETAILS uses these numbers, not the ids.
    const number = seeds.length + 1;
    const name = `${theme.replaceAll("-", " ")} Detail ${number}`;
    seeds.push(
      seed(name, color, slug(name), "Decorations", {
        collisionKind: STANDING_DETAILS[theme].includes(number) ? "blocked" : "passable",
        layer: "details",
        tags: [theme, "decoration"],
      }),
    );
  }
  // Overwrites the fifth object, "Drain", at 32 + 4. An assignment keeps every later id in place,
  // which an insertion would not.
  if (theme === "dungeon") seeds[36] = WATER_CHANNEL;
  return seeds;
}

/**
 * The position decides more than the id here: solidaritySeed picks the ground tiles, the
 * categories and the colors by index. The list has exactly 64 names, so replace a name in place
 * instead of adding one.
 */
const SOLIDARITY_NAMES = [
  "Red Cloth Plaza",
  "Community Meeting Floor",
  "Workshop Pavers",
  "Co-op Store Floor",
  "Clinic Floor",
  "People’s Hall Floor",
  "Communal Garden Soil",
  "Militia Training Ground",
  "Red Banner",
  "Red Flag",
  "Community Notice Board",
  "Worker Solidarity Poster",
  "Anti-zombie Militia Poster",
  "People’s Committee Sign",
  "Co-op Storage Crates",
  "Collective Farm Sign",
  "Mutual-aid Station Sign",
  "Worker Meeting Hall Sign",
  "Tool Rack",
  "Community Soup Station",
  "Workshop Bench",
  "Agricultural Tools",
  "Militia Training Dummy",
  "Printed Pamphlets",
  "Community Books",
  "Food Distribution Table",
  "Wall Solidarity Slogan",
  "Defense Bulletin Board",
  "Barricade with Lantern",
  "Red Cloth Drapes",
  "Star Emblem",
  "Gear and Wheat Emblem",
  "Torch and Book Emblem",
  "Hammer and Shovel Emblem",
  "Defenders Memorial Wall",
  "Community Defense Barricade",
  "First-aid Supply Station",
  "Smithy Repair Station",
  "Co-op Market Stall",
  "Community Armory Rack",
  "Village Defense Map",
  "Shared Irrigation Sign",
  "Alarm Bell Post",
  "Partisan Supply Cache",
  "Hidden Forest Shelter",
  "Fallen Solidarity Monument",
  "Lost Defenders Marker",
  "Archive Bookcase",
  "Underground Refuge Supplies",
  "Corrupted Unity Monument",
  "Broken Red Banner",
  "Medical Cot",
  "Grain Storage",
  "Communal Garden Tools",
  "Meeting Table",
  "Planning Board",
  "Field Clinic Cabinet",
  "Militia Weapon Stand",
  "Community Lantern",
  "Repair Anvil",
  "Aid Tent",
  "Defense Sandbags",
  "Volunteer Roster",
  "Solidarity Mural",
];

/**
 * Words for props that get the kind "interaction". They are tested before the flat ones, so a name
 * with a word from both lists would become an interaction.
 */
const READABLE_PROPS = ["Sign", "Board", "Station", "Cache", "Marker", "Roster", "Pamphlets", "Books", "Map"];
/**
 * Words for props that characters can pass. Emblems are among them but stay on the details layer,
 * unlike the other four.
 */
const FLAT_PROPS = ["Poster", "Banner", "Drapes", "Emblem", "Mural"];

function solidaritySeed(name: string, index: number): TileSeed {
  // The first eight names are floors, and they share one color and one terrain instead of getting
  // a terrain from their name.
  if (index < 8) {
    return seed(name, "#6f5a48", "community-floor", "Terrain", {
      collisionKind: "passable",
      layer: "ground",
      tags: ["themed-solidarity", "ground"],
    });
  }
  // Indexes 8 to 17 are banners and signs, 18 to 39 are community props, and 40 to 63 are defense
  // and memorials.
  const category =
    index < 18 ? "Banners and Signs" : index < 40 ? "Community Props" : "Defense and Memorials";
  // Red goes to every third index, whatever the name says: "Red Flag" at 9 is red, but "Red
  // Banner" at 8 is brown. The foreground words are all flat words too, and no current name with
  // one of them is also readable, so these overhead tiles stay passable.
  return seed(name, index % 3 === 0 ? "#a13b37" : "#73533c", slug(name), category, {
    collisionKind: contains(name, READABLE_PROPS)
      ? "interaction"
      : contains(name, FLAT_PROPS)
        ? "passable"
        : "blocked",
    layer: contains(name, ["Banner", "Drapes", "Poster", "Mural"]) ? "foreground" : "details",
    tags: ["themed-solidarity", "worker-prop"],
  });
}

/**
 * The map call passes each name's index as the second argument, which solidaritySeed relies on.
 */
export const solidaritySeeds: readonly TileSeed[] = SOLIDARITY_NAMES.map(solidaritySeed);
