import type { TileSeed } from "@halvane/shared/library/tile-seeds";
import { contourTile, grassOverPath, insetOutline, pond, softOutline } from "./contour";
import { carpet, cobbles, dirt, flagstones, grass, masonry, planks, stoneTiles, water } from "./materials";
import { beam, door, shingle, stones, window } from "./objects/facade";
import * as cover from "./objects/ground-cover";
import { bush, deadtree, flowers, pine, reeds, rock, tallgrass, tree } from "./objects/nature";
import * as props from "./objects/props";
import * as rooms from "./objects/rooms";
import * as village from "./objects/village";
import type { RampName } from "./ramps";
import { hashUnit, scatter } from "./scatter";
import { shrink } from "./shrink";
import { Surface } from "./surface";

/** The 64 tiles with names that every tileset begins with: one drawing of a single cell for each name. */
const TILE = 32;

type Draw = (number: number) => Surface;

const cut = (surface: Surface): Surface => surface.crop(0, 0, TILE, TILE);

function trimmed(source: Surface): Surface {
  let [left, top, right, bottom] = [source.w, source.h, 0, 0];
  for (let y = 0; y < source.h; y++) {
    for (let x = 0; x < source.w; x++) {
      if (!source.solid(x, y)) continue;
      left = Math.min(left, x);
      top = Math.min(top, y);
      right = Math.max(right, x + 1);
      bottom = Math.max(bottom, y + 1);
    }
  }
  return source.crop(left, top, Math.max(1, right - left), Math.max(1, bottom - top));
}

/** Stands a drawing in one cell, made smaller when it is too large for it. */
export function inOneCell(drawing: Surface): Surface {
  const picture = trimmed(drawing);
  const factor = Math.ceil(Math.max(picture.w / TILE, picture.h / TILE) - 0.07);
  const small = factor > 1 ? shrink(picture, factor) : picture;
  const left = Math.round((TILE - small.w) / 2);
  const result = new Surface(TILE, TILE).blit(small, left, Math.min(TILE - small.h, 30 - small.h));
  return small.w < 30 ? result.contact(18, 28, small.w / 2 + 1, 3) : result;
}

const MUSHROOM = ["..4444..", ".455444.", "45544443", ".33xx33.", "...xx...", "...xx..."];

function mushrooms(): Surface {
  const result = new Surface(TILE, TILE);
  for (const [x, y, ramp] of [
    [4, 8, "ruby"],
    [17, 13, "rust"],
    [9, 19, "ruby"],
  ] as const) {
    result.stamp(x, y, MUSHROOM, ramp, { x: ["bone", 5] });
  }
  return result.outline({ lit: 2, dark: 0 });
}

function stump(): Surface {
  const result = new Surface(TILE, TILE);
  props.drum(result, 16, 15, 10, 9, 4, "wood");
  result.ball(16, 15, 10, 5, "bone", (a, b) => (Math.round(Math.hypot(a, b) * 5) % 2 ? 2 : 4));
  return result.outline().contact(18, 26, 12, 4);
}

function cliff(top: boolean): Surface {
  const result = masonry("clay", 4).crop(0, 0, TILE, TILE);
  result.shade(0, 0, TILE, 3, 1);
  if (top) result.rect(0, 0, TILE, 11, "turf", (i, j) => (j > 7 + ((i * 5) % 4) ? null : j > 6 ? 2 : 3));
  return result;
}

function opening(): Surface {
  const result = cliff(false);
  result.ball(16, 18, 12, 15, "night", (_, b) => (b > 0.5 ? 1 : 0)).rect(4, 18, 24, 14, "night", 0);
  return result;
}

function splashes(ramp: RampName, seed: number): Surface {
  const result = new Surface(TILE, TILE);
  for (const { x, y, r } of scatter(26, 24, 7, seed, { wrap: false })) {
    result.ball(x + 3, y + 4, 2 + r * 4, 1.5 + r * 2.5, ramp, (a, b) => (a + b < -0.3 ? 4 : 2));
  }
  return result;
}

function bridge(): Surface {
  const result = planks("wood", 3).crop(0, 0, TILE, TILE);
  for (const y of [0, 28]) result.rect(0, y, TILE, 4, "wood", (_, j) => [5, 4, 2, 0][j]);
  return result;
}

function plate(): Surface {
  const result = new Surface(TILE, TILE);
  return result.rect(6, 7, 20, 18, "stone", (i, j) => (i === 0 || j === 0 ? 5 : i === 19 || j > 15 ? 1 : 4));
}

function grate(): Surface {
  const result = new Surface(TILE, TILE).rect(3, 3, 26, 26, "steel", 1).rect(5, 5, 22, 22, "night", 0);
  for (let x = 6; x < 26; x += 5) result.rect(x, 4, 2, 24, "steel", (i) => (i ? 2 : 4));
  return result;
}

/** A ring on the ground with a sign in it: where someone appears, or where something happens. */
const groundMark =
  (ramp: RampName): Draw =>
  (number) => {
    const result = new Surface(TILE, TILE);
    result.ball(16, 17, 13, 9, ramp, (a, b) => (Math.hypot(a, b) > 0.8 ? 4 : null));
    result.stamp(
      12,
      13,
      number % 2
        ? ["...5....", "..555...", ".55555..", "..555...", "...5...."]
        : ["5......5", ".55..55.", "...55...", ".55..55.", "5......5"],
      ramp,
    );
    return result;
  };

/** A board on the wall, or a sign on a post, with one of a few drawings. */
const board =
  (ramp: RampName, pictureRamp: RampName): Draw =>
  (number) => {
    const result = new Surface(TILE, TILE);
    result.rect(14, 18, 4, 12, "wood", (i) => [5, 4, 3, 1][i]);
    result.rect(3, 3, 26, 18, ramp, (i, j) => (i === 0 || j === 0 ? 5 : i === 25 || j === 17 ? 1 : 3));
    const emblems = [
      ["...55...", "..5555..", "55555555", ".555555.", ".55..55.", "5......5"],
      [".5....5.", ".55..55.", "..5555..", "...55...", "..5555..", ".55..55."],
      ["..5555..", ".5....5.", "5..55..5", "5..55..5", ".5....5.", "..5555.."],
      ["55555555", "........", "555555..", "........", "5555555.", "........"],
      ["...5....", "..555...", ".55.55..", "...5....", "...5....", ".55555.."],
    ];
    return result
      .stamp(12, 9, emblems[number % emblems.length]!, pictureRamp)
      .outline()
      .contact(18, 29, 7, 2);
  };

const bannerOf =
  (ramp: RampName): Draw =>
  (number) => {
    const cloth = props.banner(ramp, number);
    return inOneCell(cloth);
  };

const small =
  (draw: () => Surface): Draw =>
  () =>
    inOneCell(draw());

const wallPiece =
  (ramp: RampName): Draw =>
  () => {
    const result = new Surface(TILE, TILE);
    stones(result, 0, 0, TILE, TILE, ramp, 3);
    return result.rect(0, 0, TILE, 4, ramp, (_, j) => [6, 5, 4, 1][j]);
  };

const timberWall: Draw = () => {
  const result = new Surface(TILE, TILE);
  return result.rect(0, 0, TILE, TILE, "wood", (i, j) =>
    j % 8 === 7 ? 1 : j % 8 === 0 ? 5 : i % 31 === 30 ? 2 : 3,
  );
};

const plasterWall: Draw = (number) => {
  const result = new Surface(TILE, TILE).rect(0, 0, TILE, TILE, "plaster", 4);
  for (const { x, y, r } of scatter(24, 26, 11, number, { wrap: false })) {
    result.stamp(x + 2, y + 2, r < 0.5 ? ["3333.", ".333"] : ["555", ".555"], "plaster");
  }
  if (number % 4 === 1) beam(result, 0, 0, TILE, 5);
  if (number % 4 === 3) beam(result, 13, 0, 6, TILE);
  return result;
};

const roofTile =
  (ramp: RampName): Draw =>
  (number) =>
    new Surface(TILE, TILE).rect(0, 0, TILE, TILE, ramp, (i, j) => shingle(i, j, 3, number));

const bottles: Draw = () => {
  const result = props.shelf(32, 7).crop(0, 3, 32, 32);
  return result;
};

function tent(): Surface {
  const result = new Surface(TILE, TILE);
  result.poly(
    [
      [16, 2],
      [30, 28],
      [2, 28],
    ],
    "bone",
    (x) => (x < 14 ? 5 : 3),
  );
  result
    .poly(
      [
        [16, 12],
        [21, 28],
        [12, 28],
      ],
      "night",
      1,
    )
    .rect(14, 5, 4, 4, "ruby", 3);
  return result.outline().contact(18, 28, 15, 3);
}

function statue(): Surface {
  const result = new Surface(TILE, 48);
  result.rect(6, 36, 20, 10, "stone", (i, j) => (j === 0 ? 6 : i > 15 ? 2 : 4));
  result.poly(
    [
      [10, 36],
      [12, 16],
      [20, 16],
      [22, 36],
    ],
    "stone",
    (x) => (x < 14 ? 5 : x < 18 ? 4 : 2),
  );
  result.ball(16, 11, 5, 6, "stone", (a, b) => (a + b < -0.2 ? 6 : 3));
  result
    .poly(
      [
        [12, 18],
        [2, 8],
        [5, 28],
        [11, 30],
      ],
      "stone",
      5,
    )
    .poly(
      [
        [20, 18],
        [30, 8],
        [27, 28],
        [21, 30],
      ],
      "stone",
      2,
    );
  return result.outline();
}

function bell(): Surface {
  const result = new Surface(TILE, TILE);
  for (const x of [4, 25]) result.rect(x, 2, 3, 28, "wood", (i) => [5, 3, 1][i]);
  result.rect(2, 2, 28, 4, "wood", (_, j) => [5, 4, 2, 0][j]);
  result.poly(
    [
      [12, 8],
      [20, 8],
      [24, 22],
      [8, 22],
    ],
    "gold",
    (x) => (x < 13 ? 5 : x < 19 ? 4 : 2),
  );
  return result.ball(16, 23, 2, 2, "steel", 2).outline();
}

function clock(): Surface {
  const result = new Surface(TILE, TILE).ball(16, 15, 12, 12, "oak", (a, b) => (a + b < 0 ? 5 : 2));
  return result
    .ball(16, 15, 9, 9, "bone", 5)
    .line(16, 15, 16, 9, "night", 1)
    .line(16, 15, 20, 17, "night", 1)
    .outline();
}

function mirror(): Surface {
  const result = new Surface(TILE, TILE).ball(16, 15, 10, 14, "gold", (a, b) => (a + b < 0 ? 5 : 3));
  return result.ball(16, 15, 7, 11, "steel", (a, b) => (Math.abs(a + b + 0.2) < 0.25 ? 6 : 4)).outline();
}

function sacks(): Surface {
  const result = new Surface(TILE, TILE);
  for (const [x, y] of [
    [10, 18],
    [22, 20],
    [15, 12],
  ] as const) {
    result.ball(x, y, 8, 8, "sand", (a, b) => (a + b < -0.4 ? 5 : a + b > 0.6 ? 2 : 4));
    result.rect(x - 2, y - 9, 5, 3, "rust", 3);
  }
  return result.outline().contact(17, 28, 14, 3);
}

function hay(): Surface {
  const result = new Surface(TILE, TILE);
  props.box(result, 2, 6, 28, 9, 14, "wheat", { across: 4 });
  for (const x of [9, 21]) result.rect(x, 6, 2, 23, "rust", 3);
  return result.outline().contact(18, 28, 15, 3);
}

function chain(): Surface {
  const result = new Surface(TILE, TILE);
  for (let y = 0; y < 30; y += 6) result.stamp(13, y, [".55.", "5..3", "4..2", "4..2", ".32."], "steel");
  return result;
}

/** Drawings by words in a tile's name; the first match counts. */
const OBJECTS: readonly (readonly [RegExp, Draw])[] = [
  [/Flower Box/, small(() => cover.flowerBed())],
  [/Flower|Wild Herbs/, (number) => flowers(number, number % 2 ? "pink" : "gold")],
  [/Tall Grass/, (number) => tallgrass(number)],
  [/Mushroom/, mushrooms],
  [/Reeds|Pond Edge/, (number) => reeds(number)],
  [/Corrupted Plants|Corrupted Roots|Bramble/, (number) => bush(number, "violet")],
  [/Dead Plants/, (number) => bush(number, "straw")],
  [/Fern|Vines/, small(() => cover.ferns().crop(0, 20, 64, 64))],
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
  [/Rock|Rubble|Debris|Boundary Stone|Ancient Stone/, (number) => rock(number)],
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
      window(result, 7, 6, { w: 18, h: 19, shutter: null });
      return result;
    },
  ],
  [/Open Door/, () => new Surface(TILE, TILE).rect(3, 0, 26, 32, "wood", 2).rect(6, 3, 20, 29, "night", 0)],
  [/Gate$|Iron Gate/, small(() => village.ironGate())],
  [
    /Door/,
    (number) => {
      const result = new Surface(TILE, TILE);
      door(result, 4, 3, { w: 24, h: 29, m: number % 2 ? "oak" : "wood" });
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
  [/Fireplace|Smithy/, small(() => props.hearth(2))],
  [/Fence Vertical/, () => props.fence("v").crop(0, 8, TILE, TILE)],
  [/Fence Gate/, small(() => village.farmGate())],
  [/Fence/, () => village.fenceRun().crop(32, 0, TILE, TILE)],
  [/Well$/, small(() => props.well())],
  [/Barrel/, small(() => props.barrel())],
  [/Barricade|Road Block|Sandbags/, small(() => village.barricade())],
  [
    /Crates?$|Supplies$|Cache|Storage Chest/,
    (number) => inOneCell(number % 2 ? village.aidCrate() : props.crate()),
  ],
  [/Chest/, small(() => props.chest())],
  [/Sacks|Grain/, sacks],
  [/Hay/, hay],
  [/Stall|Awning|Market|Food Distribution/, small(() => village.rationsStall())],
  [/Bench|Counter|Desk/, small(() => props.table(64))],
  [/Street Lamp|Lantern|^Lamp/, small(() => props.lamp())],
  [/Candles/, () => props.candle()],
  [/Cart/, small(() => village.cratePile())],
  [/Steps|Stairs/, small(() => village.stairsDown())],
  [/Hammer and Shovel|Gear and Wheat|Star Emblem|Torch and Book/, board("red", "gold")],
  [/Weapon|Armory/, small(() => village.weaponRack())],
  [/Tool|Anvil|Lever/, small(() => village.toolRack())],
  [/Dummy/, small(() => village.trainingDummy())],
  [/Poster|Pamphlets|Roster|Map$/, board("bone", "red")],
  [/Banner|Flag|Drapes|Slogan|Mural/, bannerOf("red")],
  [/Soup/, small(() => village.soupTable())],
  [/Memorial Wall/, small(() => village.memorialWall())],
  [/Sign|Board|Station/, board("wood", "bone")],
  [/Books|Bookcase|Bookshelf|Shelf$/, bottles],
  [/Wardrobe|Cabinet/, small(() => rooms.medicineCabinet())],
  [/Bed$|Cot/, small(() => props.bed())],
  [/Chair/, () => props.stool()],
  [/Table/, small(() => props.table(64))],
  [/Rug/, small(() => rooms.roundRug())],
  [/Clock/, clock],
  [/Mirror/, mirror],
  [/Bell/, bell],
  [/Tent|Camp|Shelter/, tent],
  [/Mausoleum Roof|Damaged Roof/, roofTile("slab")],
  [/Arch$/, small(() => village.stoneArch())],
  [/Pillar|Column/, small(() => rooms.column())],
  [/Coffin|Tomb|Headstone/, small(() => props.tomb())],
  [/Grave|Marker/, (number) => inOneCell(props.grave(number % 2))],
  [/Drain|Grate/, grate],
  [/Pressure Plate/, plate],
  [/Chain/, chain],
  [/Stream/, () => cut(water())],
  [/Broken Wall|Ruined Wall/, small(() => village.brokenWall())],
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
  [/Water Channel/, (number) => water(number % 4, 5, "water", TILE)],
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

/** The path tiles of the older 16-mask group: sides that the mask cannot tell count as joined. */
function pathTile(mask: number): Surface {
  const style = grassOverPath(grass(), dirt(), "turf");
  return contourTile(softOutline(mask | 0b11110000), 0, style);
}

const EDGE_MASKS = [0b11111000, 0b01101011, 0b00011111, 0b11010110];

/** Small finds for the tiles that are named after nothing but their number. */
const DETAILS: readonly Draw[] = [
  (number) => rock(number, false),
  (number) => tallgrass(number),
  () => props.candle(),
  () => inOneCell(props.pot()),
  (number) => splashes("slab", number),
  () => cover.wornStones().crop(40, 0, TILE, TILE),
  (number) => flowers(number, "bone"),
  () => inOneCell(props.barrel()),
];

export function drawNamedTile(seed: TileSeed, id: number): Surface {
  const { name, category } = seed;
  const number = Number(/\d+$/.exec(name)?.[0] ?? id);
  if (seed.autotileMask !== undefined) return pathTile(seed.autotileMask);
  if (name.startsWith("Still Water")) return water(number - 1, 5, "water", TILE);
  if (name.startsWith("Water Edge")) {
    return contourTile(insetOutline(EDGE_MASKS[id - 28]!, 6, 10), 0, pond(grass(), water(), "turf"));
  }
  if (name.endsWith(" Detail 64")) return new Surface(TILE, TILE).floorShadow(0, 0, TILE, 10, 3);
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
