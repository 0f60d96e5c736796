import type { GenreLegendEntry, GenreStampSpec, GenreStampThing } from "../world-specs";
import { drawing } from "./drawing";

/**
 * Returns a function that creates legend entries from a ground, a material above it, and an object or person.
 * Materials are named by their short ids.
 */
export const packCells =
  (packId: string) =>
  (ground: string, ...above: (string | GenreStampThing)[]): GenreLegendEntry => {
    const over = above.find((part) => typeof part === "string");
    const event = above.find((part) => typeof part !== "string");
    return {
      ground: `${packId}-${ground}`,
      ...(over && { over: `${packId}-${over}` }),
      ...(event && { event }),
      // Closed doors block by themselves. If the cell were blocked too, players couldn't walk through the open door.
      ...(event?.role === "door" && { collision: false }),
    };
  };

/** Returns a function that creates the rooms of one category and tileset. */
export const packRooms =
  (packId: string, tileset: string, category: string) =>
  (
    id: string,
    name: string,
    tags: string[],
    drawn: string,
    legend: GenreStampSpec["legend"],
    trim?: GenreStampSpec["trim"],
  ): GenreStampSpec => ({
    id: `stamp-${packId}-${id}`,
    name,
    category,
    tilesetId: `tileset-${packId}-${tileset}`,
    layout: drawing(drawn),
    legend,
    tags,
    ...(trim && { trim }),
  });
