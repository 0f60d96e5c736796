import type { Point } from "../model/identifiers";

export const ARENA_MARGIN = 26;
export const PARTY_ANCHOR = { x: 0.26, y: 0.56 };
export const ENEMY_ANCHOR = { x: 0.72, y: 0.5 };
const COLUMN_SPACING = 42;
const COLUMN_STAGGER = 26;
const DEFAULT_TILE_SIZE = 32;
/** Arena backgrounds show sky, walls and trees above this fraction of the screen's height. */
const GROUND_TOP = 0.38;

export const groundTop = (height: number): number => GROUND_TOP * height;

/** The direction away from the opponents: the party is on the left, the enemies are on the right. */
type ArenaFacing = -1 | 1;

interface ArenaOptions {
  /** The size of the screen in pixels. */
  width: number;
  height: number;
  partySize: number;
  enemyCount: number;
  /** The offset of each enemy from the enemies' anchor, in tiles. */
  troopOffsets?: readonly Partial<Point>[];
  /** The offset of each party member from the party's anchor, in tiles. The leader is first. */
  formationOffsets?: readonly Partial<Point>[];
  tileSize?: number;
}

export interface ArenaPlan {
  party: Point[];
  enemies: Point[];
}

/** Returns the starting positions for a battle in a separate arena. */
export function planArena(options: ArenaOptions): ArenaPlan {
  const { width, height, tileSize = DEFAULT_TILE_SIZE } = options;
  const place = (
    count: number,
    anchor: Point,
    offsets: readonly Partial<Point>[] | undefined,
    facing: ArenaFacing,
  ) => {
    const x = anchor.x * width;
    const y = anchor.y * height;
    const slots = offsets?.length
      ? offsetSlots(count, x, y, offsets, tileSize, facing)
      : columnSlots(count, x, y, facing);
    return slots.map((slot) => ({ x: keepInside(slot.x, width), y: keepInside(slot.y, height) }));
  };
  return {
    party: place(options.partySize, PARTY_ANCHOR, options.formationOffsets, -1),
    enemies: place(options.enemyCount, ENEMY_ANCHOR, options.troopOffsets, 1),
  };
}

/** A column centered on the anchor. Every second position is one step back. */
export function columnSlots(count: number, anchorX: number, anchorY: number, facing: ArenaFacing): Point[] {
  return Array.from({ length: count }, (_, index) => ({
    x: anchorX + facing * (index % 2) * COLUMN_STAGGER,
    y: anchorY + (index - (count - 1) / 2) * COLUMN_SPACING,
  }));
}

/** Returns the positions set by the author. If there are too few, the remaining fighters line up below the anchor. */
export function offsetSlots(
  count: number,
  anchorX: number,
  anchorY: number,
  offsets: readonly Partial<Point>[],
  tileSize: number,
  facing: ArenaFacing,
): Point[] {
  return Array.from({ length: count }, (_, index) => {
    const offset = offsets[index];
    if (offset) {
      return {
        x: anchorX + facing * (offset.x ?? 0) * tileSize,
        y: anchorY + (offset.y ?? 0) * tileSize,
      };
    }
    const spare = index - offsets.length;
    return {
      x: anchorX + facing * (spare % 2) * COLUMN_STAGGER,
      y: anchorY + (spare + 1) * COLUMN_SPACING,
    };
  });
}

/**
 * Moves a column of fighters down if it reaches into the background's sky or walls. If the column no longer fits on
 * the screen, moves the fighters closer together.
 */
export function moveOntoGround(column: readonly Point[], height: number): Point[] {
  const rows = column.map(({ y }) => y);
  const top = Math.min(...rows);
  const bottom = Math.max(...rows);
  const highest = groundTop(height);
  if (top >= highest) return [...column];
  const closer = Math.min(1, (height - ARENA_MARGIN - highest) / (bottom - top));
  return column.map(({ x, y }) => ({ x, y: highest + (y - top) * closer }));
}

function keepInside(position: number, size: number): number {
  return Math.min(Math.max(ARENA_MARGIN, size - ARENA_MARGIN), Math.max(ARENA_MARGIN, position));
}
