/*
 * Chooses the drawing for a named tile from its name alone. Details and water edges are recognized
 * by their wording, and the rest are looked up in merged tables, first under the full name and
 * then under the name without its number. Whatever no table knows goes to the ground drawing, and
 * a name that gets no picture there either raises an error.
 */
import type { TileSeed } from "@halvane/shared/content/starter/tilesets/tile-seeds";
import { contourTile, insetOutline } from "./contour";
import { pond } from "./contour-styles";
import { grass, water } from "./materials";
import { CAMPS } from "./small/camps";
import { drawDetail } from "./small/details";
import { FURNITURE } from "./small/furniture";
import { GOODS } from "./small/goods";
import { drawGround } from "./small/grounds";
import { MARKS } from "./small/marks";
import { MONUMENTS } from "./small/monuments";
import { PLANTS } from "./small/plants";
import { SIGNS } from "./small/signs";
import type { Draw, SmallThings } from "./small/small-thing";
import { plasterWall, roofTile, timberWall, WALLS, wallPiece } from "./small/walls";
import type { Surface } from "./surface";

/**
 * When two groups share a key, the later spread wins.
 */
const THINGS: SmallThings = {
  ...PLANTS,
  ...MONUMENTS,
  ...WALLS,
  ...FURNITURE,
  ...SIGNS,
  ...GOODS,
  ...CAMPS,
  ...MARKS,
};

/** The mask of neighboring water cells for a shore tile, by the side with the land. */
const SHORES: Readonly<Record<string, number>> = {
  North: 0b11111000,
  East: 0b01101011,
  South: 0b00011111,
  West: 0b11010110,
};

const BUILDING_PIECES: Readonly<Record<string, (number: number) => Surface>> = {
  "Plaster Wall": plasterWall,
  "Wood Wall": timberWall,
  "Shingle Roof": (number) => roofTile("red", number),
  "Stone Foundation": (number) => wallPiece("stone", number)(),
};

function drawShore(side: string): Surface {
  return contourTile(insetOutline(SHORES[side]!, 6, 10), 0, pond(grass(), water(), "turf"));
}

/**
 * Draws one of the 64 named tiles at the start of each tileset. Names that end in a number are variants of the same
 * drawing.
 */
export function drawNamedTile({ name }: TileSeed): Surface {
  if (name.includes(" Detail ")) return drawDetail(name);
  if (name.startsWith("Water Edge ")) return drawShore(name.slice("Water Edge ".length));
  // "Plaster Wall 3" becomes "Plaster Wall" and 3. A name without a final number stays whole and
  // counts as number 1.
  const [, plainName = name, digits = "1"] = /^(.*) (\d+)$/.exec(name) ?? [];
  const number = Number(digits);
  // The own-property check keeps inherited keys such as "constructor" from passing as drawings.
  const draw: Draw | undefined = Object.hasOwn(THINGS, name) ? THINGS[name] : undefined;
  const picture = draw?.() ?? BUILDING_PIECES[plainName]?.(number) ?? drawGround(plainName, number);
  if (!picture) throw new Error(`No drawing for the tile "${name}".`);
  return picture;
}
