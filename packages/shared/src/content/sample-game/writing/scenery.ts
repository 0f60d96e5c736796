import type { MapPainter } from "../../new-project/verdant/map-painter";
import { cells } from "../../written-cells";

/** Additional cells to block for a piece, relative to its top left cell. */
const ALSO_CLOSED: Readonly<Record<string, string>> = {
  "fallen-log": "0,0 1,0 2,0",
  well: "0,1 1,1",
};

/** Places scenery on the map, by kind: stamps by their key ("oak"), single tiles by their name ("Barrels"). */
export function placeScenery(painter: MapPainter, scenery: Readonly<Record<string, string>>): void {
  for (const [kind, places] of Object.entries(scenery)) {
    const alsoClosed = ALSO_CLOSED[kind] ? cells(ALSO_CLOSED[kind]) : [];
    for (const [x, y] of cells(places)) {
      if (painter.hasStamp(kind)) painter.stamp(kind, x, y);
      else painter.piece(kind, x, y);
      for (const [right, down] of alsoClosed) painter.block(x + right, y + down);
    }
  }
}
