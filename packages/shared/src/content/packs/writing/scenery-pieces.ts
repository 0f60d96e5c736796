import { cells } from "../../written-cells";
import type { SceneryObject, SceneryPlacement } from "../scenery-specs";

type Changes = Partial<
  Omit<SceneryObject, "id" | "name" | "shape" | "width" | "height" | "collisionCells">
> & {
  /** The blocking cells as rows of "#" and ".", a blank between rows: ".# ##". Without it the foot blocks. */
  walls?: string;
};

/** Builds the scenery of one pack; a piece goes by the name of the material that shows it in one cell. */
export const sceneryPieces =
  (packId: string) =>
  (
    id: string,
    name: string,
    shape: SceneryObject["shape"],
    [width, height]: [number, number],
    { walls, ...changes }: Changes = {},
  ): SceneryObject => ({
    id: `${packId}-${id}`,
    name,
    width,
    height,
    shape,
    collision: true,
    damage: 0,
    collisionKind: "blocked",
    movementCost: 1,
    ...(walls !== undefined && { collisionCells: wallCells(walls) }),
    ...changes,
  });

const wallCells = (walls: string) =>
  walls.split(" ").flatMap((row, y) => [...row].flatMap((cell, x) => (cell === "#" ? [{ x, y }] : [])));

/** Where the pieces of a map stand: the cells "x,y" of their feet, by piece. */
export const feet = (placesOf: Readonly<Record<string, string>>): SceneryPlacement[] =>
  Object.entries(placesOf).flatMap(([name, places]) =>
    cells(places).map(([footX, footY]) => ({ name, footX, footY })),
  );
