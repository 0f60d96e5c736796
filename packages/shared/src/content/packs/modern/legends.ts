/*
 * Holds one legend for each kind of place in the modern pack, mapping single characters to map
 * cells. A cell names its ground first, then what stands on it, and last a shared extra such as a
 * door or a light. The same character can differ between legends, so a drawing has to be read with
 * its own.
 */
import { packCells } from "../writing/pack-rooms";
import { DOOR, LIGHT } from "./things";

/**
 * Bound to the pack once, so the names below go without a pack id.
 */
export const cell = packCells("modern");

/**
 * Everything that stands here is on pavement, and the asphalt carries just the road line.
 */
export const STREET = {
  "#": cell("pavement", "brick-wall"),
  L: cell("pavement", "brick-wall", LIGHT),
  ".": cell("pavement"),
  ",": cell("asphalt"),
  "-": cell("asphalt", "road-line"),
  G: cell("verge"),
  w: cell("pavement", "shopfront"),
  e: cell("pavement", "bench"),
  i: cell("pavement", "bin"),
  p: cell("pavement", "lamppost"),
  n: cell("pavement", "planter"),
  g: cell("pavement", "street-sign"),
  "+": cell("pavement", "shop-door", DOOR),
};

/**
 * The counter and the fridge stand on lino like "o", so a kitchen floor continues beneath them.
 */
export const FLAT = {
  "#": cell("floorboards", "plaster-wall"),
  L: cell("floorboards", "plaster-wall", LIGHT),
  ".": cell("floorboards"),
  r: cell("rug"),
  o: cell("lino"),
  n: cell("floorboards", "pot-plant"),
  b: cell("floorboards", "bed"),
  s: cell("floorboards", "sofa"),
  k: cell("floorboards", "bookcase"),
  c: cell("lino", "counter"),
  f: cell("lino", "fridge"),
  v: cell("floorboards", "television"),
  y: cell("floorboards", "window"),
  "+": cell("floorboards", "flat-door", DOOR),
};

/**
 * Here "g" is a glass wall, while on the street it is a sign.
 */
export const OFFICE = {
  "#": cell("carpet-tile", "partition"),
  L: cell("carpet-tile", "partition", LIGHT),
  ".": cell("carpet-tile"),
  v: cell("vinyl"),
  g: cell("carpet-tile", "glass-wall"),
  n: cell("carpet-tile", "office-plant"),
  b: cell("carpet-tile", "whiteboard"),
  d: cell("carpet-tile", "desk"),
  h: cell("carpet-tile", "office-chair"),
  a: cell("carpet-tile", "filing-cabinet"),
  u: cell("carpet-tile", "water-cooler"),
  z: cell("carpet-tile", "server-rack"),
  "+": cell("carpet-tile", "office-door", DOOR),
};

/**
 * "L" is the same wall as "#" with a light added, as in the three legends above.
 */
export const PRECINCT = {
  "#": cell("tile-floor", "shop-wall"),
  L: cell("tile-floor", "shop-wall", LIGHT),
  ".": cell("tile-floor"),
  "=": cell("polished-floor"),
  m: cell("entrance-mat"),
  w: cell("tile-floor", "display-window"),
  a: cell("tile-floor", "aisle"),
  t: cell("tile-floor", "till"),
  z: cell("tile-floor", "freezer"),
  q: cell("tile-floor", "produce"),
  y: cell("tile-floor", "trolley"),
  o: cell("tile-floor", "column"),
  g: cell("tile-floor", "price-sign"),
  "+": cell("tile-floor", "precinct-door", DOOR),
};

/**
 * Has no "L", so a drawing that uses it can't be moved here unchanged.
 */
export const BACK_LOT = {
  "#": cell("cracked-asphalt", "concrete-wall"),
  ".": cell("cracked-asphalt"),
  ",": cell("gravel"),
  "~": cell("puddle"),
  h: cell("broken-glass"),
  x: cell("cracked-asphalt", "chainlink"),
  u: cell("cracked-asphalt", "dumpster"),
  k: cell("cracked-asphalt", "oil-drum"),
  f: cell("cracked-asphalt", "fly-tipping"),
  t: cell("cracked-asphalt", "concrete-pillar"),
  E: cell("cracked-asphalt", "security-light"),
  s: cell("cracked-asphalt", "ramp"),
  "+": cell("cracked-asphalt", "fire-door", DOOR),
};
