import type { MapPainter } from "./map-painter";

const SCENERY: readonly (readonly [key: string, x: number, y: number])[] = [
  ["moss-island", 9, 4],
  ["ferns", 4, 5],
  ["trail-verge", 0, 13],
  ["pond-bean", 13, 12],
  ["ferns", 19, 14],
  ["moss-island", 25, 12],
  ["fallen-log", 23, 13],
  ["trail-verge", 19, 12],
  ["low-thicket", 6, 16],
  ["leaf-drift", 14, 17],
  ["fence", 10, 8],
  ["fence", 13, 8],
  ["lantern", 19, 6],
  ["cypress", 4, 1],
  ["cypress", 14, 1],
  ["cypress", 24, 1],
  ["cypress", 9, 0],
  ["cypress", 28, 2],
  ["cherry", 19, 1],
  ["maple", 7, 17],
  ["oak", 16, 17],
  ["maple", 26, 17],
];

/**
 * Paints the first map of a new project, which is also the author's first impression of the game: a lane to the arch,
 * a pond by the road, and a wood around the field.
 */
export function paintStartingField(painter: MapPainter): void {
  painter.path(
    [
      [16.5, 6],
      [16.5, 10],
    ],
    0.8,
    "dirt",
  );
  painter.rect(2, 12, 6, 1, "dirt");
  painter.rect(20, 8, 6, 1, "dirt");
  for (const [key, x, y] of SCENERY) painter.stamp(key, x, y);
  // Posts block the road at the map's edges, so that players don't run into an invisible wall.
  for (const x of [0, painter.width - 1]) for (const y of [9, 10, 11]) painter.stamp("post", x, y);
  // Opens the whole width of the arch for the lane.
  painter.blockRect(16, 5, 2, 3, false);
}
