import { z } from "zod";

/**
 * The cells of a large map as typed arrays, used by the host and for sending maps between host and page. They need a
 * quarter of the memory, and sending them doesn't touch each cell. They can be read like arrays. The page converts
 * them to arrays, because it edits them.
 */
export type PackedCells = PackedNumbers | PackedBooleans;
export type PackedNumbers = Int16Array | Int32Array;
export type PackedBooleans = Uint8Array;

export function arePackedNumbers(value: unknown): value is PackedNumbers {
  return value instanceof Int16Array || value instanceof Int32Array;
}

export function arePackedBooleans(value: unknown): value is PackedBooleans {
  return value instanceof Uint8Array;
}

/**
 * A schema for a list with one entry for each cell of a map: up to 4.2 million. A plain loop looks for the first
 * invalid entry, because a schema call for each entry is far too slow. The parsed record has the same list as its
 * input, not a copy.
 */
function cellListSchema<T>(
  findBadIndex: (list: readonly unknown[]) => number,
  expectation: string,
  arePacked: (value: unknown) => boolean,
) {
  return z.custom<T[]>().check((payload) => {
    const list: unknown = payload.value;
    if (!Array.isArray(list) && !arePacked(list)) {
      payload.issues.push({
        code: "invalid_type",
        expected: "array",
        input: list,
        message: `Invalid input: expected array, received ${list === null ? "null" : typeof list}`,
      });
      return;
    }
    const index = findBadIndex(list as unknown[]);
    if (index === -1) return;
    payload.issues.push({
      code: "custom",
      path: [index],
      input: (list as unknown[])[index],
      message: `Invalid input: expected ${expectation}`,
    });
  });
}

// Each schema has its own loop: one shared loop that calls a test is three times as slow.

/** Tile ids of the map's tileset, −1 for no tile. */
export const TileCellsSchema = cellListSchema<number>(
  (list) => {
    for (let index = 0; index < list.length; index++) {
      const tile = list[index] as number;
      if (!Number.isSafeInteger(tile) || tile < -1) return index;
    }
    return -1;
  },
  "a whole number of at least -1",
  arePackedNumbers,
);

export const CollisionCellsSchema = cellListSchema<boolean>(
  (list) => {
    if (arePackedBooleans(list)) return -1;
    for (let index = 0; index < list.length; index++) {
      if (typeof list[index] !== "boolean") return index;
    }
    return -1;
  },
  "true or false",
  arePackedBooleans,
);

/** Region numbers, 0 for none. */
export const RegionCellsSchema = cellListSchema<number>(
  (list) => {
    for (let index = 0; index < list.length; index++) {
      const region = list[index] as number;
      if (!Number.isInteger(region) || region < 0 || region > 255) return index;
    }
    return -1;
  },
  "a whole number from 0 to 255",
  arePackedNumbers,
);

/**
 * Whether a value is a map's list of cells: a typed array, or an array of numbers or booleans. Code that walks
 * through a whole project can skip these lists, because they have millions of entries.
 */
export function isCellList(value: object): boolean {
  return (
    ArrayBuffer.isView(value) ||
    (Array.isArray(value) && (typeof value[0] === "number" || typeof value[0] === "boolean"))
  );
}
