/*
 * Maps the characters used in drawings to cells, with one legend for each kind of place, so that
 * maps can share them.
 */
import { packCells } from "../writing/pack-rooms";
import { BRAZIER, DOOR, TORCH } from "./things";

/**
 * Exported for maps that need a cell outside the legends, such as the village well.
 */
export const cell = packCells("fantasy");

export const INTERIOR = {
  "#": cell("boards", "timber"),
  T: cell("boards", "timber", TORCH),
  ".": cell("boards"),
  ",": cell("stone-floor"),
  r: cell("rug"),
  m: cell("boards", "table"),
  s: cell("boards", "shelf"),
  h: cell("boards", "hearth"),
  "+": cell("boards", DOOR),
};

export const VILLAGE = {
  W: cell("cobble", "plaster"),
  T: cell("cobble", "plaster", TORCH),
  ".": cell("cobble"),
  g: cell("village-grass"),
  f: cell("flagstone"),
  b: cell("cobble", "barrel"),
  k: cell("cobble", "crate"),
  "+": cell("cobble", DOOR),
};

/**
 * A character has a meaning only within its legend: "s" is spikes here but a shelf indoors, and
 * "g" is a grave here but grass in the village.
 */
export const CRYPT = {
  "#": cell("crypt-floor", "crypt-wall"),
  ".": cell("crypt-floor"),
  d: cell("crypt-dirt"),
  g: cell("crypt-dirt", "grave"),
  p: cell("crypt-floor", "pillar"),
  u: cell("crypt-floor", "rubble"),
  x: cell("crypt-floor", "blood"),
  s: cell("crypt-floor", "spikes"),
  F: cell("crypt-floor", BRAZIER),
};
