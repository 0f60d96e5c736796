/*
 * Turns the name of a ground and a variant number into one tile of pixels. The exported function
 * finds the name in a table and runs the entry with the number. Many entries come from helpers
 * that take a paint ramp first and return the function that takes the number, so one recipe serves
 * several names. The others call a material directly, paint rows on a cell, or add shading and
 * stamps to a material. Materials that are not given TILE as their size are cropped to one tile.
 */
import type { Paint } from "../../drawing/paints";
import { corners } from "../corners";
import { carpet, cobbles, dirt, flagstones, grass, planks, stoneTiles, water } from "../materials";
import * as cover from "../objects/ground-cover";
import { scatter } from "../scatter";
import type { Surface } from "../surface";
import { TILE } from "../tile-size";
import { grate } from "./marks";
import { cell } from "./small-thing";

/** Draws a ground without edge tiles. `number` selects the variant. */
type DrawGround = (number: number) => Surface;

const cut = (surface: Surface) => surface.crop(0, 0, TILE, TILE);

const lawn =
  (ramp: Paint): DrawGround =>
  (number) =>
    grass(number, ramp, TILE);
const earth =
  (ramp: Paint): DrawGround =>
  (number) =>
    dirt(number, ramp, TILE);
/**
 * Odd numbers take the second tile of the paving and even ones the first, so the surface must be
 * at least two tiles wide. Number 3 crops from x = TILE.
 */
const slabs =
  (ramp: Paint): DrawGround =>
  (number) =>
    flagstones(ramp, number, 2).crop((number % 2) * TILE, 0, TILE, TILE);
const boards =
  (ramp: Paint): DrawGround =>
  (number) =>
    cut(planks(ramp, number));

const furrows = () =>
  cell().rect(0, 0, TILE, TILE, "clay", (i, j) => {
    // Clods are single columns. Adding 5 per furrow moves them sideways: the first furrow has them
    // at columns 0 and 8, the second at 1 and 4.
    const clod = (i * 7 + Math.floor(j / 8) * 5) % 11 < 2;
    // The shade repeats every 8 rows. Clods darken just the upper four rows, so a 4 becomes 3 and
    // no shade falls below 1.
    return [4, 4, 3, 3, 3, 2, 1, 2][j % 8]! - (clod && j % 8 < 4 ? 1 : 0);
  });

const steps = () => cell().rect(0, 0, TILE, TILE, "stone", (_, j) => [5, 4, 4, 3, 3, 2, 1, 0][j % 8]);

/** Dark earth with violet growths. */
const corrupted: DrawGround = (number) => {
  const ground = dirt(number, "clay", TILE).shade(0, 0, TILE, TILE, -1);
  for (const { x, y, r } of scatter(27, 27, 8, number, { wrap: false })) {
    ground.stamp(x + 1, y + 1, r < 0.5 ? [".2.", "232", ".1."] : ["23.", ".12"], "violet");
  }
  return ground;
};

const burned: DrawGround = (number) => {
  const floor = cut(planks("oak", number));
  // The whole floor gets one level darker and a patch of 12 by 14 one more. The patch starts at x
  // = 0, 5, 10 or 15, so number 3 darkens columns 15 to 26, and number 7 gives the same patch.
  return floor.shade(0, 0, TILE, TILE, -1).shade((number * 5) % 20, 9, 12, 14, -1);
};

const strewn =
  (draw: () => Surface, left: number): DrawGround =>
  (number) =>
    grass(number, "woodland", TILE).blit(draw().crop(left, 32, TILE, TILE), 0, 0);

/** Roots as lists of points. All end within the cell, so that none is cut off at its edge. */
const ROOTS = [
  ["4,9 10,7 16,9 22,7 28,9", "16,9 19,14 25,16", "5,24 11,26 17,24 21,25"],
  ["4,20 11,17 18,18 27,13", "11,17 13,11 18,8", "18,18 22,23 27,24"],
  ["5,5 9,11 8,18 12,26", "9,11 16,13 20,11 27,12", "19,24 25,22 28,25"],
  ["27,5 22,10 15,10 6,14", "22,10 23,17 20,24", "5,25 11,23 14,26"],
  ["4,14 12,16 20,13 28,17", "12,16 10,22 5,26", "20,13 22,7 27,5"],
] as const;

/** A low root in the grass: lit from above, dark below, and thinner at its ends. */
function lowRoot(ground: Surface, text: string): void {
  const bends = corners(text);
  bends.slice(1).forEach(([toX, toY], index) => {
    const [fromX, fromY] = bends[index]!;
    // One step per pixel of the longer axis leaves no gaps. From 4,9 to 10,7 there are 6 steps,
    // and step 3 lands on 7,8. Two equal neighbouring points would divide by zero.
    const steps = Math.max(Math.abs(toX - fromX), Math.abs(toY - fromY));
    for (let step = 0; step <= steps; step++) {
      const x = Math.round(fromX + ((toX - fromX) * step) / steps);
      const y = Math.round(fromY + ((toY - fromY) * step) / steps);
      // Position along the whole root from 0 to 1, with every segment counted as equally long. It
      // decides where the root becomes thin.
      const along = (index + step / steps) / (bends.length - 1);
      const thick = along < 0.12 || along > 0.86 ? 1 : 2;
      ground.rect(x, y, 1, 1, "wood", 4).rect(x, y + 1, 1, thick, "wood", 2);
      if (ground.solid(x, y + thick + 1) && thick > 1) ground.rect(x, y + thick + 1, 1, 1, "woodland", 1);
    }
  });
}

const rooted: DrawGround = (number) => {
  const ground = grass(number, "woodland", TILE);
  // Numbers count from 1, and number 6 repeats the first layout. Number 0 would give index -1 and
  // the loop would fail on undefined.
  for (const text of ROOTS[(number - 1) % ROOTS.length]!) lowRoot(ground, text);
  // The one random value picks both shape and colour: below 0.2 a rust leaf, below 0.4 a gold leaf
  // of the same shape, otherwise a green tuft.
  for (const { x, y, r } of scatter(27, 27, 12, number + 3, { wrap: false })) {
    ground.stamp(
      x + 1,
      y + 1,
      r < 0.4 ? ["5.", "44"] : ["4.4", ".43"],
      r < 0.2 ? "rust" : r < 0.4 ? "gold" : "woodland",
    );
  }
  return ground;
};

/**
 * Keys must match exactly, including the curly apostrophe in the hall floor. The still water and
 * the channel pass 0 to 3 to the material in turn, so number 5 looks like number 1.
 */
const GROUNDS: Readonly<Record<string, DrawGround>> = {
  Grass: lawn("turf"),
  "Village Grass": lawn("turf"),
  "Dirt Path Autotile": earth("dirt"),
  "Still Water": (number) => water((number - 1) % 4, 5, "water", TILE),
  Cobblestone: (number) => cut(cobbles("slab", number)),
  "Farm Soil": furrows,
  "Stone Steps": steps,
  "Porch Boards": boards("oak"),
  "Village Road": earth("dirt"),

  "Wood Floor": boards("floor"),
  "Dark Wood Floor": boards("oak"),
  "Stone Floor": slabs("slab"),
  Carpet: () => cut(carpet("red")),
  "Kitchen Floor": (number) => cut(stoneTiles("plaster", number)),
  "Workshop Floor": boards("wood"),

  "Forest Floor": lawn("woodland"),
  "Fallen Leaves": strewn(cover.leafDrift, 48),
  Moss: (number) => grass(number + 9, "leaf", TILE),
  Roots: rooted,
  "Forest Path": earth("dirt"),
  Clearing: lawn("turf"),

  "Overgrown Grass": lawn("moor"),
  "Stone Path": slabs("pave"),
  "Excavated Soil": earth("clay"),
  "Fog Ground": lawn("heath"),
  "Mausoleum Floor": slabs("slab"),
  "Crypt Steps": steps,

  "Cracked Road": (number) => cut(cobbles("slab", number)),
  "Dusty Ground": earth("straw"),
  "Ash Ground": earth("ash"),
  "Corrupted Soil": corrupted,
  "Broken Stone": slabs("slab"),
  "Burned Floor": burned,

  "Catacomb Floor": slabs("slab"),
  "Sewer Floor": (number) => cut(cobbles("asphalt", number)),
  "Temple Floor": (number) => cut(stoneTiles("pave", number)),
  "Cracked Floor": slabs("asphalt"),
  "Water Channel": (number) => water((number - 1) % 4, 5, "water", TILE),
  "Animated Water Channel": () => water(0, 5, "water", TILE),
  "Grate Floor": (number) => cut(stoneTiles("slab", number)).blit(grate(), 0, 0),

  "Field Arena": lawn("turf"),
  "Village Arena": earth("dirt"),
  "Forest Arena": lawn("woodland"),
  "Graveyard Arena": lawn("moor"),
  "Ruins Arena": earth("ash"),
  "Crypt Arena": slabs("slab"),

  "Red Cloth Plaza": () => cut(carpet("red")),
  "Community Meeting Floor": slabs("slab"),
  "Workshop Pavers": (number) => cut(cobbles("pave", number)),
  "Co-op Store Floor": boards("floor"),
  "Clinic Floor": (number) => cut(stoneTiles("plaster", number)),
  "People’s Hall Floor": boards("oak"),
  "Communal Garden Soil": furrows,
  "Militia Training Ground": earth("clay"),
};

/**
 * The own-property test keeps names such as "toString" from reaching an inherited function; they
 * give undefined like any other unknown name.
 */
export const drawGround = (name: string, number: number): Surface | undefined =>
  Object.hasOwn(GROUNDS, name) ? GROUNDS[name]!(number) : undefined;
