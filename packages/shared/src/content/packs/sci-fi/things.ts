/*
 * Creates the interactive objects that the pack's rooms share. Objects without a text are
 * constants, while those with one are functions, so that each place can supply its own words but
 * keep the same name, picture and gold.
 */
import { packThings } from "../writing/pack-things";

/**
 * Binds the pack's id once, so the calls below give only short names.
 */
const { thing } = packThings("sci-fi");

/**
 * Shared by the lamp, heater and console, which show their "active" action from the start.
 */
const LIT = { action: "active" };

export const LAMP = thing("lamp", "Ceiling Lamp", "decor", "ceiling-lamp", { ...LIT, collision: false });
export const HEATER = thing("heater", "Plasma Heater", "decor", "plasma-heater", LIT);
export const RACK = thing("rack", "Supply Rack", "decor", "supply-rack");
export const BANNER = thing("banner", "Crew Banner", "decor", "crew-banner", { collision: false });
export const DOOR = thing("door", "Blast Door", "door", "blast-door");
export const AIRLOCK = thing("airlock", "Airlock", "door", "airlock");

/** Containers of one kind always contain the same amount of gold. The texts hint at their owners. */
export const supply = (text: string) =>
  thing("supply", "Supply Crate", "container", "supply-crate", { gold: 14, text });
export const cargo = (text: string) =>
  thing("cargo", "Cargo Crate", "container", "cargo-crate", { gold: 22, text });
export const locker = (text: string) =>
  thing("locker", "Crew Locker", "container", "crew-locker", { gold: 9, text });
export const drum = (text: string) => thing("drum", "Fuel Drum", "container", "fuel-drum", { gold: 6, text });

export const bunk = (text: string) => thing("bunk", "Bunk", "rest", "bunk", { text });
export const terminal = (text: string) =>
  thing("console", "Console", "readable", "console", { ...LIT, text });
/**
 * Uses `activeAction` instead of `LIT`, because a switch looks active only once it is on.
 */
export const breaker = (text: string) =>
  thing("breaker", "Breaker", "switch", "breaker", { activeAction: "active", text });
