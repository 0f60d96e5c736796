import type { GameMap } from "../../../model/maps";
import { paintInterior } from "../../new-project/verdant/interior";
import type { MapRecipe } from "../../new-project/verdant-map";
import { goTo } from "../writing/commands";
import { eventPage, mapEvent } from "../writing/event-builders";
import { addBoundary, createVisualMap, setTile } from "../writing/map-builders";
import { cells, dress } from "../writing/scenery";

const WIDTH = 18;
const HEIGHT = 14;
const WOOD_WALL = 32;
const INTERIOR_DOOR = 35;

/** A room of the village, with its way out. `furniture` lists cells and what stands on them. */
export function buildInterior(
  id: string,
  name: string,
  exitX: number,
  returnX: number,
  returnY: number,
  groundTile: number,
  furniture: readonly (readonly [x: number, y: number, tile: number])[],
): GameMap {
  const template = id === "map-home" ? "house" : "interior";
  const map = createVisualMap(id, name, WIDTH, HEIGHT, "tileset-interior", template, groundTile);
  addBoundary(map, WOOD_WALL);
  map.lighting.followTimeOfDay = false;
  for (const [x, y, tile] of furniture) setTile(map, "details", x, y, tile, true);
  setTile(map, "details", exitX, HEIGHT - 1, INTERIOR_DOOR, false);
  const leave = eventPage(`${id}-exit-page`, [goTo("map-village", returnX, returnY)]);
  map.events.push(
    mapEvent(`${id}-exit`, "Exit", exitX, HEIGHT - 2, [leave], {
      spriteAssetId: "asset-object-door",
      animationAction: "closed",
    }),
  );
  return map;
}

const DOOR = { x: 9, y: HEIGHT - 2 };

/** Furnishes a room. Its door is set into the wall, and nobody walks around it. */
export const furnished = (
  scenery: Readonly<Record<string, string>>,
  { ground = "wood", closed = "" }: { ground?: string; closed?: string } = {},
): MapRecipe => ({
  paint(painter) {
    paintInterior(painter, []);
    painter.rect(DOOR.x - 1, DOOR.y, 3, 2, "wall");
    painter.rect(1, 3, WIDTH - 2, HEIGHT - 5, ground);
    dress(painter, scenery);
  },
  closed: cells(`8,12 10,12 8,13 9,13 10,13${closed && " "}${closed}`),
});
