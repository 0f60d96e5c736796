import type { MapPainter, Point } from "../../new-project/verdant/map-painter";

/** "3,4 12,-1" are two cells. Hundreds of them stay readable only in a line. */
export const cells = (text: string): Point[] =>
  text.split(" ").map((pair) => {
    const [x, y] = pair.split(",").map(Number);
    return [x!, y!];
  });

/** Puts scenery on the map, a kind at a time: stamps by their key ("oak"), single tiles by their name ("Barrels"). */
export function dress(painter: MapPainter, scenery: Readonly<Record<string, string>>): void {
  for (const [kind, places] of Object.entries(scenery)) {
    for (const [x, y] of cells(places)) {
      if (painter.hasStamp(kind)) painter.stamp(kind, x, y);
      else painter.piece(kind, x, y);
    }
  }
}
