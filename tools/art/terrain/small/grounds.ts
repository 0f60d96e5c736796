import type { Paint } from "../../drawing/paints";
import { carpet, cobbles, dirt, flagstones, grass, planks, stoneTiles, water } from "../materials";
import * as cover from "../objects/ground-cover";
import { scatter } from "../scatter";
import type { Surface } from "../surface";
import { TILE } from "../tile-size";
import { grate } from "./marks";
import { cell } from "./small-thing";

/** Grounds without an edge of their own, each in as many variants as there are numbers. */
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
const slabs =
  (ramp: Paint): DrawGround =>
  (number) =>
    flagstones(ramp, number, 2).crop((number % 2) * TILE, 0, TILE, TILE);
const boards =
  (ramp: Paint): DrawGround =>
  (number) =>
    cut(planks(ramp, number));

/** Ploughed earth. */
const furrows = () =>
  cell().rect(0, 0, TILE, TILE, "clay", (i, j) => {
    const clod = (i * 7 + Math.floor(j / 8) * 5) % 11 < 2;
    return [4, 4, 3, 3, 3, 2, 1, 2][j % 8]! - (clod && j % 8 < 4 ? 1 : 0);
  });

const steps = () => cell().rect(0, 0, TILE, TILE, "stone", (_, j) => [5, 4, 4, 3, 3, 2, 1, 0][j % 8]);

/** Dark earth with something violet growing in it. */
const corrupted: DrawGround = (number) => {
  const ground = dirt(number, "clay", TILE).shade(0, 0, TILE, TILE, -1);
  for (const { x, y, r } of scatter(27, 27, 8, number, { wrap: false })) {
    ground.stamp(x + 1, y + 1, r < 0.5 ? [".2.", "232", ".1."] : ["23.", ".12"], "violet");
  }
  return ground;
};

/** A floor where the fire was. */
const burned: DrawGround = (number) => {
  const floor = cut(planks("oak", number));
  return floor.shade(0, 0, TILE, TILE, -1).shade((number * 5) % 20, 9, 12, 14, -1);
};

const strewn =
  (draw: () => Surface, left: number): DrawGround =>
  (number) =>
    grass(number, "woodland", TILE).blit(draw().crop(left, 32, TILE, TILE), 0, 0);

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
  Roots: strewn(cover.rootDrift, 32),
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

export const drawGround = (name: string, number: number): Surface | undefined =>
  Object.hasOwn(GROUNDS, name) ? GROUNDS[name]!(number) : undefined;
