import {
  castFrame,
  HERO_WEAPON_ACTIONS,
  PRODUCTION_CAST,
  WEAPON_FRAME,
} from "@halvane/shared/library/production-cast";
import type { PictureFamily } from "../drawing/picture-family";
import { HEROES } from "./cast";
import type { Look } from "./figure";
import { drawPerson } from "./person";
import { type DrawFrame, drawSheet } from "./sheets";

const asPerson =
  (look: Look): DrawFrame =>
  (action, frame, count, heading, view) =>
    drawPerson(look, action, frame, count, heading, view);

/** Who draws the frames of each member of the cast. */
export const ARTISTS: Readonly<Record<string, DrawFrame>> = Object.fromEntries(
  Object.entries(HEROES).map(([key, look]) => [key, asPerson(look)]),
);

const bodySheets: PictureFamily = Object.fromEntries(
  PRODUCTION_CAST.filter(({ key }) => ARTISTS[key]).flatMap(({ key, actions }) =>
    Object.entries(actions).map(([action, count]) => [
      `asset-sprite-${key}-${action}`,
      () => drawSheet(ARTISTS[key]!, { [action]: count }, castFrame(key)),
    ]),
  ),
);

const weaponSheets: PictureFamily = Object.fromEntries(
  HERO_WEAPON_ACTIONS.map(({ weapon, action }) => [
    `asset-sprite-tobble-${weapon}`,
    () => drawSheet(asPerson({ ...HEROES.tobble, reach: 36 }), { [action]: 4 }, WEAPON_FRAME),
  ]),
);

/** Every shipped picture that shows a figure, or what a figure does. */
export const PICTURES: PictureFamily = { ...bodySheets, ...weaponSheets };
