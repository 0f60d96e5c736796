import { z } from "zod";

/**
 * A list with one entry for every cell of a map: up to 4.2 million entries. One plain loop checks it,
 * since a schema call for each entry takes far too long, and the parsed record shares the list with
 * its input instead of copying it. The first bad entry is reported at its index.
 */
function cellListSchema<T>(isValid: (entry: unknown) => boolean, expectation: string) {
  return z.custom<T[]>().check((payload) => {
    const list: unknown = payload.value;
    if (!Array.isArray(list)) {
      payload.issues.push({
        code: "invalid_type",
        expected: "array",
        input: list,
        message: `Invalid input: expected array, received ${list === null ? "null" : typeof list}`,
      });
      return;
    }
    for (let index = 0; index < list.length; index++) {
      if (isValid(list[index])) continue;
      payload.issues.push({
        code: "custom",
        path: [index],
        input: list[index],
        message: `Invalid input: expected ${expectation}`,
      });
      return;
    }
  });
}

/** Tile ids of the map's tileset, −1 for no tile. */
export const TileCellsSchema = cellListSchema<number>(
  (entry) => Number.isSafeInteger(entry) && (entry as number) >= -1,
  "a whole number of at least -1",
);

export const CollisionCellsSchema = cellListSchema<boolean>(
  (entry) => entry === true || entry === false,
  "true or false",
);

/** Region numbers, 0 for none. */
export const RegionCellsSchema = cellListSchema<number>(
  (entry) => Number.isInteger(entry) && (entry as number) >= 0 && (entry as number) <= 255,
  "a whole number from 0 to 255",
);
