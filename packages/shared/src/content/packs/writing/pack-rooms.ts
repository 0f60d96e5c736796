import type { GenreLegendEntry, GenreStampSpec } from "../world-specs";
import { drawing } from "./drawing";

type Legend = GenreStampSpec["legend"];

/** Builds what the drawings of one pack are made of; materials, tilesets and rooms go by their short ids. */
export function packRooms(packId: string) {
  /** What one character of a drawing stands for: a ground, what covers it, and who or what is there. */
  const cell = (
    ground: string,
    over?: string,
    rest: Omit<GenreLegendEntry, "ground" | "over"> = {},
  ): GenreLegendEntry => ({
    ground: `${packId}-${ground}`,
    ...(over && { over: `${packId}-${over}` }),
    ...rest,
  });

  /** Rooms of one family are drawn with one legend; a room adds characters of its own or replaces some. */
  const roomFamily =
    (category: string, tileset: string, legend: Legend) =>
    (id: string, name: string, tags: string[], drawn: string, own: Legend = {}): GenreStampSpec => ({
      id: `stamp-${packId}-${id}`,
      name,
      category,
      tilesetId: `tileset-${packId}-${tileset}`,
      layout: drawing(drawn),
      legend: { ...legend, ...own },
      tags,
    });

  return { cell, roomFamily };
}
