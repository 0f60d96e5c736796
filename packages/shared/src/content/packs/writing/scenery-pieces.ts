import { cells } from "../../written-cells";
import type { SceneryObject, SceneryPlacement } from "../scenery-specs";

type Changes = Partial<
  Omit<SceneryObject, "id" | "name" | "shape" | "width" | "height" | "collisionCells">
> & {
  /** The blocking cells as rows of "#" and ".", separated by spaces: ".# ##". By default the bottom row blocks. */
  walls?: string;
};

/**
 * Returns a function that creates a pack's scenery. Each piece has the id of the one-cell material that it replaces
 * on maps.
 */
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

/** Places scenery. For each piece, `placesOf` lists the middle cells of its bottom row: "3,4 12,5". */
export const feet = (placesOf: Readonly<Record<string, string>>): SceneryPlacement[] =>
  Object.entries(placesOf).flatMap(([name, places]) =>
    cells(places).map(([footX, footY]) => ({ name, footX, footY })),
  );
