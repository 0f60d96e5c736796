/*
 * Defines the things that rooms can put on a cell, each built by `thing` from an id, a name, a
 * kind, the name of its look and options. Things without a text are constants; those with one are
 * functions, so that each place supplies its own words while kind, look and gold stay the same.
 */
import { packThings } from "../writing/pack-things";

const { thing } = packThings("post-apoc");

/**
 * Puts a thing in its `active` action. `FIRE` takes this as its whole options, while the bulb and
 * the radio spread it to add their own.
 */
const LIT = { action: "active" };

export const BULB = thing("bulb", "Strung Bulb", "decor", "strung-bulb", { ...LIT, collision: false });
export const FIRE = thing("fire", "Cook Fire", "decor", "cook-fire", LIT);
export const RACK = thing("rack", "Salvage Rack", "decor", "salvage-rack");
export const BANNER = thing("banner", "Commons Banner", "decor", "commons-banner", { collision: false });
export const DOOR = thing("door", "Door", "door", "commons-gate");
export const BARRICADE = thing("barricade", "Barricade Gate", "door", "barricade-gate");

/** Containers of one kind always contain the same amount of gold. The texts hint at their owners. */
export const chest = (text: string) =>
  thing("chest", "Salvage Chest", "container", "salvage-chest", { gold: 16, text });
export const crate = (text: string) => thing("crate", "Crate", "container", "crate", { gold: 24, text });
export const cabinet = (text: string) =>
  thing("cabinet", "Supply Cabinet", "container", "supply-cabinet", { gold: 10, text });
export const butt = (text: string) =>
  thing("butt", "Water Butt", "container", "water-butt", { gold: 4, text });

export const cot = (text: string) => thing("cot", "Cot", "rest", "cot", { text });
export const radio = (text: string) => thing("radio", "Radio Set", "readable", "radio-set", { ...LIT, text });
export const notice = (text: string) => thing("notice", "Notice Board", "readable", "notice-board", { text });
/**
 * `active` is the lever's `activeAction`, not its `action` as in `LIT`.
 */
export const pump = (text: string) =>
  thing("pump", "Pump Lever", "switch", "pump-lever", { activeAction: "active", text });
