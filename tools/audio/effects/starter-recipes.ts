import { FIGHTER_SOUNDS, SPELL_SOUNDS, WEAPON_SOUNDS } from "./combat-sounds";
import { INTERFACE_SOUNDS } from "./interface-sounds";
import { JINGLES } from "./jingles";
import type { Recipe } from "./recipe";
import { EVENT_SOUNDS, FOOTSTEPS, THING_SOUNDS } from "./world-sounds";

/** Recipes for the starter library's sounds, by sound id. */
export const STARTER_RECIPES: Readonly<Record<string, Recipe>> = {
  ...INTERFACE_SOUNDS,
  ...WEAPON_SOUNDS,
  ...FIGHTER_SOUNDS,
  ...SPELL_SOUNDS,
  ...FOOTSTEPS,
  ...THING_SOUNDS,
  ...EVENT_SOUNDS,
  ...JINGLES,
};
