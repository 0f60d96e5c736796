import { TILESET_SPECS } from "@halvane/shared/library/tileset-specs";
import type { PictureFamily } from "../drawing/picture-family";
import { tilesetAtlas } from "./tilesets";

const tilesets = Object.fromEntries(
  TILESET_SPECS.map(([word]) => [`asset-tileset-${word}`, () => tilesetAtlas(word)]),
);

/** Grounds, buildings, things, icons and backgrounds of the starter art set. */
export const PICTURES: PictureFamily = { ...tilesets };
