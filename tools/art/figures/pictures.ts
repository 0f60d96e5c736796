/*
 * Builds one table from asset names to functions that draw the picture on request. Looks and
 * beasts are first wrapped into one draw function per character, so the sheet tables can treat
 * people and animals alike. Each sheet entry is a closure that hands such a function to
 * `drawSheet` with its actions, frame counts and frame size, so no sheet is drawn while the tables
 * are built. The tables are merged at the end, where a later one wins if two share a name.
 */
import { RELIEVED_TIMES } from "@halvane/shared/content/sample-game/furnishings/frames";
import {
  castFrame,
  HERO_WEAPON_ACTIONS,
  ILLUSTRATED_CAST,
  PERSON_FRAME,
  WEAPON_FRAME,
} from "@halvane/shared/content/starter/figures/cast";
import { npcActions } from "@halvane/shared/content/starter/figures/sprite-sheet-specs";
import { SPRITE_SHEET_COLUMNS } from "@halvane/shared/content/starter/pictures/starter-sizes";
import type { PictureFamily } from "../drawing/picture-family";
import { BEASTS } from "./beasts";
import { HEROES } from "./cast";
import { EFFECTS } from "./effects/effects";
import { PROJECTILES, SHADOWS } from "./effects/projectiles";
import { ENEMIES, ENEMY_ACTIONS, wardenLook } from "./enemies";
import type { Look } from "./figure";
import { CARDINAL_HEADINGS } from "./heading";
import { drawPerson } from "./person";
import { drawPortrait } from "./portraits/portrait";
import { SITTERS } from "./portraits/sitters";
import { drawWardenPortrait } from "./portraits/warden";
import { ACTIONS, CALM_ACTIONS } from "./poses/actions";
import { type Beast, drawBeast } from "./quadruped";
import { type DrawFrame, drawSheet } from "./sheets";
import { VILLAGERS } from "./villagers";

/**
 * Leaving out `actions` selects `ACTIONS`, and so does passing undefined, which is how an enemy
 * without an entry in `ENEMY_ACTIONS` gets the common poses.
 */
const asPerson =
  (look: Look, actions = ACTIONS): DrawFrame =>
  (action, frame, count, heading, view) =>
    drawPerson(look, action, frame, count, heading, view, actions);

const asBeast =
  (beast: Beast): DrawFrame =>
  (action, frame, count, heading, view) =>
    drawBeast(beast, action, frame, count, heading, view);

/** The draw function for each member of the cast. */
export const DRAW_CHARACTER: Readonly<Record<string, DrawFrame>> = {
  ...Object.fromEntries(Object.entries(VILLAGERS).map(([key, look]) => [key, asPerson(look, CALM_ACTIONS)])),
  ...Object.fromEntries(Object.entries(HEROES).map(([key, look]) => [key, asPerson(look)])),
  ...Object.fromEntries(
    Object.entries(ENEMIES).map(([key, look]) => [key, asPerson(look, ENEMY_ACTIONS[key])]),
  ),
  ...Object.fromEntries(Object.entries(BEASTS).map(([key, beast]) => [key, asBeast(beast)])),
  // The look is worked out anew for each frame here, whereas `asPerson` would hold a single look
  // for the whole sheet. Standing after the spreads, this entry also replaces one of the same key
  // from them.
  grave_warden: (action, frame, count, heading, view) =>
    drawPerson(
      wardenLook(action, frame, count),
      action,
      frame,
      count,
      heading,
      view,
      ENEMY_ACTIONS.grave_warden,
    ),
};

/**
 * Cast members without a draw function are filtered out first, which is what makes the later `!`
 * valid. Every action gets a sheet of its own: `{ walk: 6 }` for key `k` becomes
 * `asset-sprite-k-walk` with 6 frames.
 */
const bodySheets: PictureFamily = Object.fromEntries(
  ILLUSTRATED_CAST.filter(({ key }) => DRAW_CHARACTER[key]).flatMap(({ key, actions }) =>
    Object.entries(actions).map(([action, count]) => [
      `asset-sprite-${key}-${action}`,
      () => drawSheet(DRAW_CHARACTER[key]!, { [action]: count }, castFrame(key)),
    ]),
  ),
);

/** Only the sample game uses this sheet, with a single direction. */
const relievedWarden: PictureFamily = {
  "asset-sprite-grave_warden-relieved": () =>
    drawSheet(
      DRAW_CHARACTER.grave_warden!,
      { relieved: RELIEVED_TIMES.length },
      castFrame("grave_warden"),
      [1],
    ),
};

const VILLAGER_ACTIONS = Object.fromEntries(npcActions.map(({ id, frames }) => [id, frames]));
/**
 * One sheet holds all the actions of a villager, so the name has no action at its end.
 */
const villagerSheets: PictureFamily = Object.fromEntries(
  Object.keys(VILLAGERS).map((id) => [
    `asset-sprite-${id}`,
    () =>
      drawSheet(DRAW_CHARACTER[id]!, VILLAGER_ACTIONS, PERSON_FRAME, CARDINAL_HEADINGS, SPRITE_SHEET_COLUMNS),
  ]),
);

/**
 * The spread copies the look, so `reach` changes for these sheets only. The name holds the weapon
 * but not the action, so a weapon listed twice would keep only its last action.
 */
const weaponSheets: PictureFamily = Object.fromEntries(
  HERO_WEAPON_ACTIONS.map(({ weapon, action }) => [
    `asset-sprite-tobble-${weapon}`,
    () => drawSheet(asPerson({ ...HEROES.tobble, reach: 36 }), { [action]: 4 }, WEAPON_FRAME),
  ]),
);

const portraits: PictureFamily = {
  ...Object.fromEntries(
    Object.entries(SITTERS).map(([key, sitter]) => [`asset-portrait-${key}`, () => drawPortrait(sitter)]),
  ),
  "asset-portrait-grave-warden": drawWardenPortrait,
};

const effects: PictureFamily = Object.fromEntries(
  Object.entries({ ...EFFECTS, ...PROJECTILES, ...SHADOWS }).map(([id, draw]) => [`asset-${id}`, draw]),
);

/** All shipped pictures of characters, and of their effects and projectiles. */
export const PICTURES: PictureFamily = {
  ...bodySheets,
  ...villagerSheets,
  ...portraits,
  ...effects,
  ...weaponSheets,
  ...relievedWarden,
};
