import { isRecord } from "../model/is-record";
import { differingRange } from "./copied-cells";

/**
 * Whether two versions of a record are equal. Skips objects that both versions share, and cells of a map that weren't
 * written after one version was copied from the other.
 */
export const areRecordsEqual = <T extends { id: string }>(record: T, other: T): boolean =>
  isSame(record, other);

function isSame(one: unknown, other: unknown): boolean {
  if (one === other) return true;
  if (Array.isArray(one) && Array.isArray(other)) return isSameList(one, other);
  if (!isRecord(one) || !isRecord(other)) return false;
  const keys = new Set([...Object.keys(one), ...Object.keys(other)]);
  return [...keys].every((key) => isSame(one[key], other[key]));
}

function isSameList(one: readonly unknown[], other: readonly unknown[]): boolean {
  if (one.length !== other.length) return false;
  const { start, end } = differingRange(one, other);
  for (let index = start; index < end; index += 1) {
    if (one[index] !== other[index] && !isSame(one[index], other[index])) return false;
  }
  return true;
}
