import type { MapPainter } from "./map-painter";

/** A stamp's key and its top left cell. */
export type Furnishing = readonly [key: string, x: number, y: number];

const STORE: readonly Furnishing[] = [
  ["shop-counter", 10, 4],
  ["market-produce", 3, 3],
  ["barrel", 6, 8],
  ["whole-round-rug", 8, 8],
];

/** A furnished room with a doorway at the bottom. */
export function paintInterior(painter: MapPainter, furnishings = STORE): void {
  const { width, height } = painter;
  painter.rect(0, 0, width, 3, "wall");
  painter.rect(0, 0, 1, height, "wall");
  painter.rect(width - 1, 0, 1, height, "wall");
  painter.blockRect(0, 0, width, 3);
  painter.rect(0, height - 2, width, 2, "wall");
  painter.blockRect(0, height - 2, width, 2);
  painter.room(8, height - 3, 3, 3);
  for (const [key, x, y] of furnishings) painter.stamp(key, x, y);
}
