/*
 * Turns a room drawn in characters into a stamp with tiles, blocked cells and events.
 * `readDrawing` first resolves each character to its legend entry and materials, and the resulting
 * grid feeds both `drawTiles` and `placeThings`. Faults don't stop the work: each stage leaves out
 * what it can't resolve, and the problems are gathered into one list at the end. Dead ends are
 * handled last, because that step needs both the events and the finished collision cells.
 */
import { neighbourMask, variantIndexForMask } from "../../../maps/terrain/autotile-masks";
import type { Point } from "../../../model/identifiers";
import type { MapEvent } from "../../../model/map-events";
import type { MapStamp, MapStampCell } from "../../../model/map-stamps";
import type { TileDefinition } from "../../../model/tilesets";
import type { GenreLegendEntry, GenreStampSpec } from "../world-specs";
import { blockDeadEnds } from "./dead-ends";
import { stampEvent } from "./room-things";
import type { GenreTilesetPlan, PlannedMaterial } from "./tilesets";

export interface GenreStampPlan {
  spec: GenreStampSpec;
  stamp: MapStamp;
  /** Errors in the drawing. */
  problems: string[];
}

/** A cell of a drawing: the legend entry of its character, and the entry's materials if the tileset has them. */
interface Cell {
  /**
   * The entry stays even if its materials are missing, so the cell can still hold an event or
   * block the way.
   */
  entry: GenreLegendEntry;
  ground?: PlannedMaterial;
  over?: PlannedMaterial;
}

interface Grid {
  width: number;
  rows: readonly (readonly (Cell | undefined)[])[];
}

/**
 * The 0 covers an empty layout, for which `Math.max` would otherwise return -Infinity.
 */
export const drawingWidth = (layout: readonly string[]) => Math.max(0, ...layout.map((row) => row.length));

/** Builds a room from its drawing. Skips faulty parts and reports them as problems. */
export function planGenreStamp(spec: GenreStampSpec, plan: GenreTilesetPlan): GenreStampPlan {
  const width = drawingWidth(spec.layout);
  const height = spec.layout.length;
  const { grid, problems: unknown } = readDrawing(spec, plan);
  const { cells, collisionCells } = drawTiles(grid, plan);
  const { events, problems: deadSwitches } = placeThings(grid);
  const isBlocked = (x: number, y: number) => collisionCells.some((cell) => cell.x === x && cell.y === y);
  // The stamp is at least 1 by 1, even for an empty drawing, which is reported as a problem
  // instead. Its tileset id comes from the plan, because the tile ids do too.
  return {
    spec,
    stamp: {
      id: spec.id,
      name: spec.name,
      category: spec.category,
      tilesetId: plan.tileset.id,
      width: Math.max(1, width),
      height: Math.max(1, height),
      cells,
      collisionCells,
      events: blockDeadEnds(events, isBlocked),
      tags: ["genre-pack", ...(spec.tags ?? [])],
    },
    problems: [
      ...tilesetProblems(spec, plan),
      ...(width === 0 || height === 0 ? ["The layout is empty."] : []),
      ...spec.layout.flatMap((row, index) =>
        row.length < width && row.trim() !== ""
          ? [`Row ${index + 1} is ${row.length} cells wide, not ${width}.`]
          : [],
      ),
      ...unknown,
      ...deadSwitches,
      ...(cells.length === 0 ? ["The room draws no tiles."] : []),
    ],
  };
}

export const tilesetProblems = ({ tilesetId }: { tilesetId: string }, { tileset }: GenreTilesetPlan) =>
  tilesetId === tileset.id ? [] : [`Planned against tileset "${tileset.id}" but names "${tilesetId}".`];

function readDrawing({ layout, legend }: GenreStampSpec, { materials, tileset }: GenreTilesetPlan) {
  // Every cell of a material gets the same object from this map. `tileAt` relies on that when it
  // compares neighbors by identity.
  const planned = new Map(materials.map((entry) => [entry.material.id, entry]));
  // Sets keep a fault that occurs in many cells down to one message.
  const missingCharacters = new Set<string>();
  const missingMaterials = new Set<string>();
  const find = (materialId: string | undefined) => {
    if (materialId === undefined) return undefined;
    const material = planned.get(materialId);
    if (!material) missingMaterials.add(materialId);
    return material;
  };
  const readCell = (character: string): Cell | undefined => {
    if (character === " ") return undefined;
    const entry = Object.hasOwn(legend, character) ? legend[character] : undefined;
    if (!entry) {
      missingCharacters.add(character);
      return undefined;
    }
    return { entry, ground: find(entry.ground), over: find(entry.over) };
  };
  // Splits into code units, because `drawingWidth` counts them too.
  const rows = layout.map((row) => row.split("").map(readCell));
  return {
    grid: { width: drawingWidth(layout), rows },
    problems: [
      ...[...missingCharacters]
        .sort()
        .map((character) => `Layout character "${character}" is not in the legend.`),
      ...[...missingMaterials].sort().map((id) => `Material "${id}" is not in tileset "${tileset.id}".`),
    ],
  };
}

function* drawnCells({ rows }: Grid): Generator<{ cell: Cell } & Point> {
  // Yields cells row by row from the left. The numbers that `placeThings` gives to repeated
  // objects depend on this order.
  for (const [y, row] of rows.entries()) {
    for (const [x, cell] of row.entries()) if (cell) yield { cell, x, y };
  }
}

function drawTiles(grid: Grid, { tileset }: GenreTilesetPlan) {
  const cells: MapStampCell[] = [];
  const collisionCells: Point[] = [];
  for (const { cell, x, y } of drawnCells(grid)) {
    const ground = tileAt(grid, "ground", x, y, tileset.tiles);
    const over = tileAt(grid, "over", x, y, tileset.tiles);
    const overLayer = over?.layerRecommendation ?? "details";
    // A ground tile is left out if the tile over it goes on the ground layer too, so that the cell
    // has one tile there.
    if (ground && !(over && overLayer === "ground")) cells.push({ x, y, layer: "ground", tileId: ground.id });
    if (over) cells.push({ x, y, layer: overLayer, tileId: over.id });
    // A value in the legend wins, even false, which makes a wall passable. Without one, either
    // tile can block the cell. A cell without tiles can block through its legend entry alone.
    if (cell.entry.collision ?? (ground?.collision || over?.collision)) collisionCells.push({ x, y });
  }
  return { cells, collisionCells };
}

/** Finds the tile of a material. Autotiles depend on which neighbors have the same material in this slot. */
function tileAt(
  { width, rows }: Grid,
  slot: "ground" | "over",
  x: number,
  y: number,
  tiles: readonly TileDefinition[],
): TileDefinition | undefined {
  const cell = rows[y]?.[x];
  const planned = cell?.[slot];
  if (!planned) return undefined;
  const { material, firstTileId, tileCount } = planned;
  if (!material.autotile) return tiles[firstTileId];
  // Beyond the edge, the cell's own entry decides. The missing end of a short row is still inside
  // the grid, so it doesn't connect. Neither does the same material in the other slot.
  const connects = (column: number, row: number) =>
    column < 0 || row < 0 || column >= width || row >= rows.length
      ? cell.entry.continuesOutside === true
      : rows[row]?.[column]?.[slot] === planned;
  const variant = variantIndexForMask(neighbourMask({ connects }, x, y));
  // A material with fewer tiles than the variant needs falls back to its first tile.
  return tiles[firstTileId + (variant < tileCount ? variant : 0)];
}

/** Creates the events. If an object is drawn several times, the first keeps its id and the others get a number. */
function placeThings(grid: Grid) {
  const events: MapEvent[] = [];
  const uses = new Map<string, number>();
  // Targets are checked only after the loop, so a switch can be drawn before the object it
  // activates. Each copy of a switch is listed under its own numbered id.
  const targets: [eventId: string, target: string][] = [];
  for (const { cell, x, y } of drawnCells(grid)) {
    const thing = cell.entry.event;
    if (!thing) continue;
    const use = (uses.get(thing.id) ?? 0) + 1;
    uses.set(thing.id, use);
    // Three chests with the id "chest" become "chest", "chest-2" and "chest-3".
    const eventId = use === 1 ? thing.id : `${thing.id}-${use}`;
    if (thing.activates) targets.push([eventId, thing.activates]);
    events.push(stampEvent(thing, eventId, x, y));
  }
  const placed = new Set(events.map(({ id }) => id));
  return {
    events,
    problems: targets
      .filter(([, target]) => !placed.has(target))
      .map(([id, target]) => `Event "${id}" activates "${target}", which this room has no event for.`),
  };
}
