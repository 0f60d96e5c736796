import type { MapPainter } from "./map-painter";
import { paintStartingField } from "./starting-field";

function paintDungeonHall(painter: MapPainter, middle: number): void {
  const { width, height } = painter;
  painter.rect(0, 0, width, 3, "wall");
  painter.rect(0, height - 2, width, 2, "wall");
  painter.blockRect(0, 0, width, 3);
  painter.blockRect(0, height - 2, width, 2);
  painter.stamp("arch", width - 7, middle - 5);
  painter.stamp("shrine", Math.floor(width / 2) - 1, 3);
  for (let x = 3; x < width - 3; x += 8) {
    painter.stamp("rocks", x, height - 5);
    painter.stamp("lantern", x, 3);
  }
}

/** Encloses the map with trees: a row along the top and the bottom, and a few at the sides. */
export function paintTreeLine(painter: MapPainter, middle: number): void {
  const { width, height } = painter;
  for (let x = 0; x < width - 1; x += 5) {
    painter.stamp(x % 3 === 0 ? "maple" : "oak", x, 0);
    painter.stamp(x % 2 === 0 ? "oak" : "cypress", x, height - 4);
  }
  for (let y = 5; y < height - 6; y += 6) {
    if (Math.abs(y - middle) <= 4) continue;
    painter.stamp("oak", 0, y);
    painter.stamp("oak", width - 4, y);
  }
}

/** Paints a map without a recipe: a road from side to side through a field or a hall. */
export function paintOpenCountry(painter: MapPainter, dungeon: boolean): void {
  const { map, width, height } = painter;
  const middle = Math.floor(height / 2);
  painter.rect(0, middle - 1, width, 3, dungeon ? "stone" : "dirt");
  if (dungeon) paintDungeonHall(painter, middle);
  else {
    paintTreeLine(painter, middle);
    painter.stamp("arch", Math.max(6, Math.floor(width / 2)), 4);
    painter.stamp("rocks", 6, height - 7);
    painter.stamp("flowers", width - 8, 6);
  }
  if (map.id === "map-start" && !dungeon) paintStartingField(painter);
  painter.stampAll("flowers", [
    [5, middle + 4],
    [width - 9, middle - 5],
    [Math.floor(width / 2) - 4, height - 6],
  ]);
}
