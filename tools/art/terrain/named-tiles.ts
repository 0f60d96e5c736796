import type { TileSeed } from "@halvane/shared/library/tilesets/tile-seeds";
import { contourTile, insetOutline } from "./contour";
import { pond } from "./contour-styles";
import { carpet, cobbles, dirt, flagstones, grass, planks, stoneTiles, water } from "./materials";
import * as boundaries from "./objects/boundaries";
import * as containers from "./objects/containers";
import { door, stones, window } from "./objects/facade";
import * as fires from "./objects/fires";
import * as furniture from "./objects/furniture";
import * as cover from "./objects/ground-cover";
import * as market from "./objects/market";
import { bush, flowers, reeds, tallgrass } from "./objects/plants";
import * as practice from "./objects/practice";
import { rock } from "./objects/rocks";
import * as rooms from "./objects/rooms";
import * as street from "./objects/street";
import * as tombs from "./objects/tombs";
import { deadtree, pine, tree } from "./objects/trees";
import * as village from "./objects/village";
import { hashUnit } from "./scatter";
import {
  bannerOf,
  bell,
  board,
  bottles,
  bridge,
  chain,
  cliff,
  clock,
  cut,
  type Draw,
  grate,
  groundMark,
  hay,
  inOneCell,
  mirror,
  mushrooms,
  opening,
  plasterWall,
  plate,
  roofTile,
  sacks,
  small,
  splashes,
  statue,
  stump,
  TILE,
  tent,
  timberWall,
  wallPiece,
} from "./small-things";
import { Surface } from "./surface";

/**
 * The 64 tiles with names that every tileset begins with: one drawing of a single cell for each name.
 * They are found by words in the name; the first match counts.
 */
const OBJECTS: readonly (readonly [RegExp, Draw])[] = [
  [/Flower Box/, small(() => cover.flowerBed())],
  [/Flower|Wild Herbs/, (number) => flowers(number, number % 2 ? "pink" : "gold")],
  [/Tall Grass/, (number) => tallgrass(number)],
  [/Mushroom/, mushrooms],
  [/Reeds|Pond Edge/, (number) => reeds(number)],
  [/Corrupted Plants|Corrupted Roots|Bramble/, (number) => bush(number, "violet")],
  [/Dead Plants/, (number) => bush(number, "straw")],
  [/Fern|Vines/, small(() => cover.ferns().crop(4, 22, 46, 36))],
  [/Bush|Communal Garden$/, (number) => bush(number)],
  [/Corrupted Tree|Corrupted Canopy/, small(() => tree(4, "violet"))],
  [/Charred Tree|Dead Tree|Hollow Tree/, small(() => deadtree(3))],
  [/Pine/, small(() => pine(1))],
  [/Canopy Left/, () => tree(1).crop(16, 20, TILE, TILE)],
  [/Canopy|Foreground Roots/, () => tree(1).crop(64, 24, TILE, TILE)],
  [/Tree Trunk/, small(() => tree(2))],
  [/Stump/, stump],
  [/Log$|Firewood|Collapsed Beam|Burned Wood/, small(() => cover.fallenLog())],
  [/Cliff Top/, () => cliff(true)],
  [/Cliff Face/, () => cliff(false)],
  [/Cave Entrance|Crypt Entrance|Pit$/, opening],
  [/Rock|Rubble|Debris|Boundary Stone|Ancient Stone/, () => rock()],
  [/Bridge|Platform/, bridge],
  [/Campfire|Brazier|Torch$|Torches/, small(() => village.brazier())],
  [/Waystone|Crystal|Guardian|Exit Seal|Shrine/, small(() => village.shrine())],
  [/Statue|Angel|Monument|Boss Monument/, small(statue)],
  [/Corruption Vent|Corruption Stain/, (number) => splashes("violet", number)],
  [/Fog/, (number) => splashes("steel", number)],
  [/Party Spawn/, groundMark("cyan")],
  [/Enemy Spawn|Boss Spawn/, groundMark("ruby")],
  [/Camera Marker|Victory Marker/, groundMark("gold")],
  [
    /Window/,
    () => {
      const result = plasterWall(0);
      window(result, 7, 6, { width: 18, height: 19, shutter: null });
      return result;
    },
  ],
  [/Open Door/, () => new Surface(TILE, TILE).rect(3, 0, 26, 32, "wood", 2).rect(6, 3, 20, 29, "night", 0)],
  [/Gate$|Iron Gate/, small(() => boundaries.ironGate())],
  [
    /Door/,
    (number) => {
      const result = new Surface(TILE, TILE);
      door(result, 4, 3, { width: 24, height: 29, ramp: number % 2 ? "oak" : "wood" });
      return result;
    },
  ],
  [
    /Chimney|Stove/,
    () => {
      const result = new Surface(TILE, TILE);
      stones(result, 5, 6, 22, 25, "stone", 3);
      return result
        .rect(3, 3, 26, 6, "stone", (_, j) => [6, 5, 4, 3, 2, 0][j])
        .rect(9, 4, 14, 2, "night", 0)
        .outline();
    },
  ],
  [/Fireplace|Smithy/, small(() => fires.hearth(2))],
  [/Fence Vertical/, () => street.fenceAhead().crop(0, 8, TILE, TILE)],
  [/Fence Gate/, small(() => boundaries.farmGate())],
  [/Fence/, () => boundaries.fenceRun().crop(32, 0, TILE, TILE)],
  [/Well$/, small(() => street.well())],
  [/Barrel/, small(() => containers.barrel())],
  [/Barricade|Road Block|Sandbags/, small(() => boundaries.barricade())],
  [
    /Crates?$|Supplies$|Cache|Storage Chest/,
    (number) => inOneCell(number % 2 ? village.aidCrate() : containers.crate()),
  ],
  [/Chest/, small(() => containers.chest())],
  [/Sacks|Grain/, sacks],
  [/Hay/, hay],
  [/Stall|Awning|Market|Food Distribution/, small(() => market.rationsStall())],
  [/Bench|Counter|Desk/, small(() => furniture.table(64))],
  [/Street Lamp|Lantern|^Lamp/, small(() => street.lamp())],
  [/Candles/, () => fires.candle()],
  [/Cart/, small(() => village.cratePile())],
  [/Steps|Stairs/, small(() => boundaries.stairsDown())],
  [/Hammer and Shovel|Gear and Wheat|Star Emblem|Torch and Book/, board("red", "gold")],
  [/Weapon|Armory/, small(() => practice.weaponRack())],
  [/Tool|Anvil|Lever/, small(() => practice.toolRack())],
  [/Dummy/, small(() => practice.trainingDummy())],
  [/Poster|Pamphlets|Roster|Map$/, board("bone", "red")],
  [/Banner|Flag|Drapes|Slogan|Mural/, bannerOf("red")],
  [/Soup/, small(() => market.soupTable())],
  [/Memorial Wall/, small(() => village.memorialWall())],
  [/Sign|Board|Station/, board("wood", "bone")],
  [/Books|Bookcase|Bookshelf|Shelf$/, bottles],
  [/Wardrobe|Cabinet/, small(() => rooms.medicineCabinet())],
  [/Bed$|Cot/, small(() => furniture.bed())],
  [/Chair/, () => furniture.stool()],
  [/Table/, small(() => furniture.table(64))],
  [/Rug/, small(() => rooms.roundRug())],
  [/Clock/, clock],
  [/Mirror/, mirror],
  [/Bell/, bell],
  [/Tent|Camp|Shelter/, tent],
  [/Mausoleum Roof|Damaged Roof/, roofTile("slab")],
  [/Arch$/, small(() => boundaries.stoneArch())],
  [/Pillar|Column/, small(() => rooms.column())],
  [/Coffin|Tomb|Headstone/, small(() => tombs.tomb())],
  [/Grave|Marker/, (number) => inOneCell(tombs.grave(number % 2))],
  [/Drain|Grate/, grate],
  [/Pressure Plate/, plate],
  [/Chain/, chain],
  [/Stream/, () => cut(water())],
  [/Broken Wall|Ruined Wall/, small(() => boundaries.brokenWall())],
  [/Plaster Wall/, plasterWall],
  [/Wood Wall/, timberWall],
  [/Brick Wall/, wallPiece("rust")],
  [/Wall/, wallPiece("stone")],
];

const GROUNDS: readonly (readonly [RegExp, Draw])[] = [
  [/Forest Floor|Clearing/, (number) => grass(number, "woodland", TILE)],
  [/Moss/, (number) => grass(number + 9, "leaf", TILE)],
  [
    /Fallen Leaves/,
    (number) => grass(number, "woodland", TILE).blit(cover.leafDrift().crop(48, 32, TILE, TILE), 0, 0),
  ],
  [
    /Roots/,
    (number) => grass(number, "woodland", TILE).blit(cover.rootDrift().crop(32, 32, TILE, TILE), 0, 0),
  ],
  [/Overgrown Grass|Fog Ground/, (number) => grass(number, "moor", TILE)],
  [/Field Arena|Grass|Garden/, (number) => grass(number, "turf", TILE)],
  [/Forest Arena/, (number) => grass(number, "woodland", TILE)],
  [/Graveyard Arena/, (number) => grass(number, "moor", TILE)],
  [/Soil|Training Ground/, (number) => dirt(number, "clay", TILE)],
  [/Dusty|Ash|Ruins Arena/, (number) => dirt(number, "ash", TILE)],
  [/Path|Village Arena|Road$/, (number) => dirt(number, "dirt", TILE)],
  [/Cracked Road|Cobblestone/, (number) => cut(cobbles("slab", number))],
  [/Dark Wood|Burned|Porch/, (number) => cut(planks("oak", number))],
  [/Wood Floor|Workshop|Store|Hall/, (number) => cut(planks("floor", number))],
  [/Carpet|Red Cloth/, () => cut(carpet("red"))],
  [/Kitchen|Clinic/, (number) => cut(stoneTiles("plaster", number))],
  [
    /Steps/,
    () => new Surface(TILE, TILE).rect(0, 0, TILE, TILE, "stone", (_, j) => [5, 4, 4, 3, 3, 2, 1, 0][j % 8]),
  ],
  [/Grate Floor/, (number) => cut(stoneTiles("slab", number)).blit(grate(), 0, 0)],
  [
    /./,
    (number) => flagstones(number % 2 ? "slab" : "pave", number, 2).crop((number % 2) * 32, 0, TILE, TILE),
  ],
];

const lookUp = (table: readonly (readonly [RegExp, Draw])[], name: string) =>
  table.find(([pattern]) => pattern.test(name))?.[1];

const EDGE_MASKS = [0b11111000, 0b01101011, 0b00011111, 0b11010110];

/** Small finds for the tiles that are named after nothing but their number. */
const DETAILS: readonly Draw[] = [
  () => rock(false),
  (number) => tallgrass(number),
  () => fires.candle(),
  () => inOneCell(furniture.pot()),
  (number) => splashes("slab", number),
  () => cover.wornStones().crop(44, 0, TILE, TILE),
  (number) => flowers(number, "bone"),
  () => inOneCell(containers.barrel()),
];

export function drawNamedTile(seed: TileSeed, id: number): Surface {
  const { name, category } = seed;
  const number = Number(/\d+$/.exec(name)?.[0] ?? id);
  if (seed.autotileMask !== undefined) return dirt(id, "dirt", TILE);
  if (/Still Water|Water Channel/.test(name)) return water((number - 1) % 4, 5, "water", TILE);
  if (name.startsWith("Water Edge")) {
    return contourTile(insetOutline(EDGE_MASKS[id - 28]!, 6, 10), 0, pond(grass(), water(), "turf"));
  }
  if (name.endsWith(" Detail 64")) return new Surface(TILE, TILE).floorShadow(0, 0, TILE, 10, 3);
  if (name.endsWith(" Detail 63")) return new Surface(TILE, TILE).floorShadow(0, 0, TILE, TILE, 0);
  if (name.includes(" Detail ")) return DETAILS[id % DETAILS.length]!(id);
  if (/Plaster Wall \d|Wood Wall \d|Stone Foundation/.test(name)) {
    if (name.startsWith("Plaster")) return plasterWall(number);
    return name.startsWith("Wood") ? timberWall(number) : wallPiece("stone")(number);
  }
  if (name.startsWith("Shingle Roof")) return roofTile("red")(number);
  const onGround =
    (seed.layer ?? "ground") === "ground" && name !== "Wood Bridge" && category !== "Event Objects";
  const draw = onGround ? lookUp(GROUNDS, name) : lookUp(OBJECTS, name);
  if (!draw) throw new Error(`No drawing for the tile "${name}".`);
  return cut(draw(number + Math.floor(hashUnit(id) * 3)));
}
