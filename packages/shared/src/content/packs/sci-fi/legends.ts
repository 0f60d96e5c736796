/*
 * Turns single drawing characters into floor and scenery cells, with one table for each part of
 * the station. Map and room drawings pass a table whole or spread it into their own legend, then
 * add or replace letters for what is found in that place. A letter has meaning only within its
 * table: k is a crate in DECK, a tank in LAB and a drum in DOCK.
 */
import { packCells } from "../writing/pack-rooms";
import { AIRLOCK, DOOR, LAMP } from "./things";

/**
 * The first argument names the ground, and what follows is laid over it: scenery, a thing such as
 * LAMP, or both.
 */
export const cell = packCells("sci-fi");

export const DECK = {
  "#": cell("deck", "bulkhead"),
  L: cell("deck", "bulkhead", LAMP),
  ".": cell("deck"),
  ":": cell("grating"),
  "=": cell("walkway"),
  v: cell("deck", "vent"),
  p: cell("deck", "conduit"),
  t: cell("deck", "strut"),
  k: cell("deck", "crate"),
  c: cell("deck", "console"),
  "+": cell("deck", "hatch", DOOR),
};

export const HABITAT = {
  "#": cell("hab-floor", "hab-wall"),
  L: cell("hab-floor", "hab-wall", LAMP),
  ".": cell("hab-floor"),
  r: cell("carpet"),
  t: cell("hab-floor", "mess-table"),
  b: cell("hab-floor", "bunk"),
  l: cell("hab-floor", "locker"),
  g: cell("turf"),
  n: cell("turf", "planter"),
  o: cell("hab-floor", "viewport"),
  "+": cell("hab-floor", "hab-door", DOOR),
};

export const LAB = {
  "#": cell("lab-floor", "lab-wall"),
  L: cell("lab-floor", "lab-wall", LAMP),
  ".": cell("lab-floor"),
  w: cell("cleanroom"),
  e: cell("lab-floor", "bench"),
  k: cell("lab-floor", "tank"),
  y: cell("lab-floor", "lab-crate"),
  a: cell("lab-floor", "rack"),
  c: cell("lab-floor", "coolant"),
  "+": cell("lab-floor", "lab-door", DOOR),
};

/**
 * Here = and ! give the same hazard stripe, although = is a walkway in DECK, and + takes AIRLOCK
 * where the other tables take DOOR.
 */
export const DOCK = {
  "#": cell("apron", "hull"),
  L: cell("apron", "hull", LAMP),
  ".": cell("apron"),
  "=": cell("apron", "hazard-stripe"),
  "!": cell("apron", "hazard-stripe"),
  a: cell("apron", "pallet"),
  k: cell("apron", "drum"),
  m: cell("apron", "crane"),
  s: cell("apron", "dock-stairs"),
  n: cell("apron", "dock-sign"),
  "%": cell("void"),
  "+": cell("apron", "blast-door", AIRLOCK),
};

export const DERELICT = {
  "#": cell("dark-deck", "broken-wall"),
  ".": cell("dark-deck"),
  x: cell("dark-deck", "scorch"),
  u: cell("dark-deck", "debris"),
  f: cell("dark-deck", "fallen-strut"),
  d: cell("dark-deck", "dead-console"),
  h: cell("breach"),
  E: cell("dark-deck", "emergency-light"),
  k: cell("dark-deck", "derelict-crate"),
  "+": cell("dark-deck", "sealed-door", DOOR),
};
