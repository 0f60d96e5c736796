import { isDeepStrictEqual } from "node:util";
import { arePackedCells } from "../../bridge/packed-cells";

/**
 * Whether two records would be stored identically. Cells may be packed or plain lists. Shared parts are compared by
 * identity, which is fast.
 */
export function areSameRecords(one: unknown, other: unknown): boolean {
  if (Object.is(one, other)) return true;
  if (typeof one !== "object" || typeof other !== "object" || one === null || other === null) return false;
  if (isList(one) && isList(other)) return areSameLists(one, other);
  const keys = storedKeys(one);
  return (
    isList(one) === isList(other) &&
    keys.length === storedKeys(other).length &&
    keys.every((key) => areSameRecords(one[key as never], other[key as never]))
  );
}

const storedKeys = (record: object) =>
  Object.keys(record).filter((key) => record[key as never] !== undefined);

const isList = (value: object): value is ArrayLike<unknown> => Array.isArray(value) || arePackedCells(value);

function areSameLists(one: ArrayLike<unknown>, other: ArrayLike<unknown>): boolean {
  if (one.length !== other.length) return false;
  // Compares the bytes of large maps at once.
  if (arePackedCells(one) && one.constructor === other.constructor) return isDeepStrictEqual(one, other);
  const arePacked = arePackedCells(one) || arePackedCells(other);
  for (let index = 0; index < one.length; index += 1) {
    // Packed booleans are numbers.
    const isSame = arePacked
      ? Number(one[index]) === Number(other[index])
      : areSameRecords(one[index], other[index]);
    if (!isSame) return false;
  }
  return true;
}
