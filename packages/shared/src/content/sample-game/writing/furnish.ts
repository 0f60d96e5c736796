import type { MapEvent } from "../../../model/map-events";
import { humanize } from "../../../text/humanize";
import { eventPage, mapEvent } from "../../event-builders";
import type { Point } from "../../new-project/verdant/map-painter";
import { cells } from "../../written-cells";
import { FURNISHING_SHEET } from "../furnishings/pictures";
import { FURNISHINGS, type Furnishing } from "../furnishings/pieces";

/** The cells of each piece's events: "3,4 12,5". */
export type Furniture = Readonly<Partial<Record<Furnishing, string>>>;

/** The smallest interaction range that a record allows, for furniture without interaction. */
const NO_REACH = 0.25;

/** The sprite of a piece, for event pages with commands. */
export const furnitureSprite = (piece: Furnishing) => ({
  spriteAssetId: FURNISHING_SHEET,
  animationAction: piece,
});

function footprint(piece: Furnishing, [x, y]: Point): Point[] {
  const { width, deep }: { width: number; deep?: true } = FURNISHINGS[piece];
  const left = width === 3 ? x - 1 : x;
  const rows = deep ? [y - 1, y] : [y];
  return rows.flatMap((row) => Array.from({ length: width }, (_, step): Point => [left + step, row]));
}

const placesOf = (furniture: Furniture) =>
  (Object.entries(furniture) as [Furnishing, string][]).flatMap(([piece, places]) =>
    cells(places).map((place) => ({ piece, place })),
  );

/**
 * Creates furniture as events without commands. Unlike a tile, an event can be in front of one character and behind
 * another.
 */
export const furnishings = (mapId: string, furniture: Furniture): MapEvent[] =>
  placesOf(furniture).map(({ piece, place: [x, y] }) => {
    const { flat }: { width: number; flat?: true } = FURNISHINGS[piece];
    const priority = flat ? "below" : "same";
    const id = `${mapId.replace("map-", "scenery-")}-${piece}-${x}-${y}`;
    return mapEvent(
      id,
      humanize(piece),
      x,
      y,
      [eventPage(`${id}-page`, [], { collision: false, priority })],
      {
        ...furnitureSprite(piece),
        interactionRange: NO_REACH,
      },
    );
  });

export const furnitureCells = (furniture: Furniture): Point[] =>
  placesOf(furniture).flatMap(({ piece, place }) => footprint(piece, place));
