/*
 * Defines the objects that the rooms share, so that a gate or chest behaves alike wherever it is
 * placed. Fixed objects are constants; those with their own text are functions that take it.
 */
import { packThings } from "../writing/pack-things";

const { thing } = packThings("fantasy");

const LIT = { action: "active" };

export const TORCH = thing("torch", "Wall Torch", "decor", "wall-torch", LIT);
export const BRAZIER = thing("brazier", "Brazier", "decor", "brazier", LIT);
export const BANNER = thing("banner", "Banner", "decor", "banner");
export const DOOR = thing("door", "Door", "door", "oak-door");
/**
 * The lever in the trapped corridor names this id, "gate", as its target.
 */
export const GATE = thing("gate", "Iron Gate", "door", "iron-gate");

/** Containers of one kind always contain the same amount of gold. The texts hint at their owners. */
export const crate = (text: string) => thing("crate", "Crate", "container", "crate", { gold: 12, text });
export const cask = (text: string) => thing("cask", "Ale Cask", "container", "barrel", { gold: 8, text });
export const chest = (text: string) =>
  thing("chest", "Chest", "container", "treasure-chest", { gold: 60, text });
/**
 * Beds differ from the containers in kind, "rest", and carry no gold.
 */
export const bed = (text: string) => thing("bed", "Bed", "rest", "bed", { text });
