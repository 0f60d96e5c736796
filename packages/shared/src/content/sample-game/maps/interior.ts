import type { GameMap } from "../../../model/maps";
import { eventPage, mapEvent, withSprite } from "../../event-builders";
import { paintInterior } from "../../new-project/verdant/interior";
import type { MapRecipe } from "../../new-project/verdant-map";
import { cells } from "../../written-cells";
import { goTo } from "../writing/commands";
import { type Furniture, furnitureCells, furnitureSprite } from "../writing/furnish";
import { addBoundary, createVisualMap, setTile } from "../writing/map-builders";
import { placeScenery } from "../writing/scenery";

const WIDTH = 18;
const HEIGHT = 14;
const WOOD_WALL = 32;
const INTERIOR_DOOR = 35;

/** A room in the village with its exit. `furniture` is a list of cells with their tiles. */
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
  const leave = eventPage(`${id}-exit-page`, [goTo("map-village", returnX, returnY)], { priority: "below" });
  map.events.push(
    withSprite(
      mapEvent(`${id}-exit`, "Exit", exitX, HEIGHT - 2, [leave], {
        spriteAssetId: "asset-object-door",
        animationAction: "closed",
      }),
      // The exit is in the front wall, so only a doorway is visible from inside.
      furnitureSprite("way-out"),
    ),
  );
  return map;
}

const DOOR = { x: 9, y: HEIGHT - 2 };

type Area = readonly [left: number, top: number, width: number, height: number];

export interface House {
  /** Material of the floor. */
  ground?: string;
  /** Tile name for the fronts of walls. By default, they show the tileset's paneling. */
  walls?: string;
  /** Inner walls. The last two rows of each are its front. */
  partitions?: readonly Area[];
  /** Areas with a floor of named tiles. */
  floors?: readonly (readonly [...Area, name: string])[];
  scenery?: Readonly<Record<string, string>>;
  furniture?: Furniture;
  closed?: string;
}

/** Paints a furnished house. The cells around its door are blocked. */
export const furnished = (house: House): MapRecipe => ({
  paint(painter) {
    paintInterior(painter, []);
    painter.rect(DOOR.x - 1, DOOR.y, 3, 2, "wall");
    painter.rect(1, 3, WIDTH - 2, HEIGHT - 5, house.ground ?? "wood");
    for (const floor of house.floors ?? []) painter.tileFloor(...floor);
    for (const area of house.partitions ?? []) painter.rect(...area, "wall");
    if (house.walls) painter.faceWalls(house.walls);
    placeScenery(painter, house.scenery ?? {});
  },
  closed: [
    ...cells(`8,12 10,12 8,13 9,13 10,13${house.closed ? ` ${house.closed}` : ""}`),
    ...(house.partitions ?? []).flatMap(([left, top, width, height]) =>
      Array.from({ length: width * height }, (_, cell): readonly [number, number] => [
        left + (cell % width),
        top + Math.floor(cell / width),
      ]),
    ),
    ...furnitureCells(house.furniture ?? {}),
  ],
});
