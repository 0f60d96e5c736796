/*
 * Derives stamps that are drawn on a single layer and block nothing. Cells are copied, so the
 * given stamp keeps its own layers and collision and can be used again.
 */
import type { MapStamp } from "../../../../model/map-stamps";

export const inFront = (stamp: MapStamp): MapStamp => ({
  ...stamp,
  cells: stamp.cells.map((cell) => ({ ...cell, layer: "foreground" })),
  collisionCells: [],
});

export const behindPeople = (stamp: MapStamp): MapStamp => ({
  ...stamp,
  cells: stamp.cells.map((cell) => ({ ...cell, layer: "details" })),
  collisionCells: [],
});

/** Without its lowest row. */
export const topOf = (stamp: MapStamp): MapStamp =>
  behindPeople({
    ...stamp,
    height: stamp.height - 1,
    cells: stamp.cells.filter(({ y }) => y < stamp.height - 1),
  });
