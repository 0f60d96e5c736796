/*
 * Gathers the starter pictures into one table from asset id to a function that makes the picture.
 * Tilesets and icons are wrapped in functions, so building the table draws none of them.
 */
import { TILESET_SPECS } from "@halvane/shared/content/starter/tilesets/tileset-specs";
import type { PictureFamily } from "../drawing/picture-family";
import { ICON_PICTURES } from "../icons/icon-pictures";
import { BACKGROUNDS } from "./backgrounds";
import { OBJECT_SHEETS } from "./object-sheets";
import { tilesetAtlas } from "./tilesets";

const tilesets: PictureFamily = Object.fromEntries(
  TILESET_SPECS.map(([word]) => [`asset-tileset-${word}`, () => tilesetAtlas(word)]),
);

/**
 * The icon functions return a drawing that still has to be turned into an image.
 */
const icons: PictureFamily = Object.fromEntries(
  Object.entries(ICON_PICTURES).map(([id, draw]) => [`asset-icon-${id}`, () => draw().toImage()]),
);

/** Grounds, buildings, objects, icons and backgrounds of the starter art. */
export const PICTURES: PictureFamily = { ...tilesets, ...icons, ...OBJECT_SHEETS, ...BACKGROUNDS };
