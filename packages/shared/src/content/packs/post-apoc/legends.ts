/*
 * Defines the alphabets in which the pack's rooms and maps are drawn, one legend for each kind of
 * place. A drawing's character is looked up in the legend passed with it, and maps or rooms spread
 * a legend and then add or replace keys. The same character can differ between legends: k is a
 * waste drum, a supply crate or a cage.
 */
import { packCells } from "../writing/pack-rooms";
import { BULB, DOOR } from "./things";

/**
 * Takes a ground material, then optionally a material standing on it, a thing such as BULB, or
 * both.
 */
export const cell = packCells("post-apoc");

/**
 * The only one of the five legends without a door character.
 */
export const WASTES = {
  "#": cell("ash", "scrap-wall"),
  ".": cell("ash"),
  ":": cell("cracked-earth"),
  '"': cell("scrub"),
  w: cell("ash", "wreck"),
  T: cell("ash", "dead-tree"),
  o: cell("ash", "boulder"),
  x: cell("ash", "barricade"),
  g: cell("ash", "marker"),
  k: cell("ash", "waste-drum"),
  "%": cell("tox-pool"),
};

/**
 * L is the same wall as # with a bulb added, so it can replace # in a wall without leaving a gap.
 */
export const COMMONS = {
  "#": cell("packed-dirt", "corrugate"),
  L: cell("packed-dirt", "corrugate", BULB),
  ".": cell("packed-dirt"),
  "=": cell("boardwalk"),
  q: cell("plot"),
  b: cell("packed-dirt", "water-butt"),
  t: cell("packed-dirt", "stall"),
  s: cell("packed-dirt", "sandbags"),
  p: cell("packed-dirt", "watchpost"),
  n: cell("packed-dirt", "notice"),
  "+": cell("packed-dirt", "commons-gate", DOOR),
};

/**
 * L again means a lit wall. The Longhouse map replaces it, and t as well.
 */
export const SHELTER = {
  "#": cell("concrete", "tarp-wall"),
  L: cell("concrete", "tarp-wall", BULB),
  ".": cell("concrete"),
  "=": cell("salvage-boards"),
  m: cell("strawmat"),
  y: cell("concrete", "boarded-window"),
  c: cell("concrete", "bunk"),
  v: cell("concrete", "stove"),
  a: cell("concrete", "salvage-shelf"),
  t: cell("concrete", "long-table"),
  k: cell("concrete", "supply-crate"),
  "+": cell("concrete", "shelter-door", DOOR),
};

export const RUINS = {
  "#": cell("broken-road", "ruined-wall"),
  ".": cell("broken-road"),
  "~": cell("ash-drift"),
  '"': cell("weedbreak"),
  u: cell("broken-road", "rubble"),
  z: cell("broken-road", "burnt-car"),
  o: cell("broken-road", "column"),
  g: cell("broken-road", "signpost"),
  v: cell("broken-road", "grave"),
  h: cell("broken-road", "rebar"),
  "+": cell("broken-road", "ruin-door", DOOR),
};

/**
 * Light comes from E, a lantern material on bare stone, not from a bulb on a wall as in COMMONS.
 */
export const DEEP = {
  "#": cell("wet-stone", "tunnel-wall"),
  ".": cell("wet-stone"),
  ",": cell("silt"),
  "*": cell("growth"),
  f: cell("wet-stone", "fungus"),
  k: cell("wet-stone", "cage"),
  o: cell("wet-stone", "stalagmite"),
  s: cell("wet-stone", "sump"),
  E: cell("wet-stone", "hung-lantern"),
  h: cell("spores"),
  "+": cell("wet-stone", "grate-door", DOOR),
};
