import type { GenreLegendEntry, GenreStampSpec, GenreStampThing } from "../world-specs";
import { drawing } from "./drawing";

/**
 * Builds what one character of a drawing stands for: a ground, what covers it, and who or what is there. The
 * materials go by their short ids.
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
      // A shut door bars the way by itself; what is painted behind it would bar it for good.
      ...(event?.role === "door" && { collision: false }),
    };
  };

/** Builds the rooms of one group in the room browser, which share a tileset. */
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
