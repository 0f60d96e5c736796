interface ParsedVersion {
  release: number[];
  prerelease: string[];
}

/** Parses any text as a version. Parts that aren't numbers count as 0. */
export function parseVersion(text: string): ParsedVersion {
  const trimmed = text.trim().replace(/^v/i, "");
  const dash = trimmed.indexOf("-");
  const core = dash < 0 ? trimmed : trimmed.slice(0, dash);
  const prerelease = dash < 0 ? "" : trimmed.slice(dash + 1);
  return {
    release: core.split(".").map((piece) => Number.parseInt(piece, 10) || 0),
    prerelease: prerelease === "" ? [] : prerelease.split("."),
  };
}

export type Order = -1 | 0 | 1;

function compareValues<Value extends number | string>(left: Value, right: Value): Order {
  if (left === right) return 0;
  return left < right ? -1 : 1;
}

export function comparePrereleaseIdentifiers(left: string, right: string): Order {
  const leftIsNumber = /^[0-9]+$/.test(left);
  const rightIsNumber = /^[0-9]+$/.test(right);
  if (leftIsNumber && rightIsNumber) return compareValues(Number(left), Number(right));
  if (leftIsNumber) return -1;
  if (rightIsNumber) return 1;
  return compareValues(left, right);
}

function compareReleases(left: number[], right: number[]): Order {
  const length = Math.max(left.length, right.length);
  for (let index = 0; index < length; index += 1) {
    const order = compareValues(left[index] ?? 0, right[index] ?? 0);
    if (order !== 0) return order;
  }
  return 0;
}

function comparePrereleases(left: string[], right: string[]): Order {
  // A release is newer than its own pre-releases.
  if (left.length === 0 || right.length === 0) {
    return compareValues(left.length === 0 ? 1 : 0, right.length === 0 ? 1 : 0);
  }
  for (let index = 0; index < Math.min(left.length, right.length); index += 1) {
    const order = comparePrereleaseIdentifiers(left[index]!, right[index]!);
    if (order !== 0) return order;
  }
  return compareValues(left.length, right.length);
}

/** Returns -1 if `left` is older, 1 if it is newer, and 0 if they are equal. */
export function compareVersions(left: string, right: string): Order {
  const leftVersion = parseVersion(left);
  const rightVersion = parseVersion(right);
  return (
    compareReleases(leftVersion.release, rightVersion.release) ||
    comparePrereleases(leftVersion.prerelease, rightVersion.prerelease)
  );
}

export function isNewerVersion(candidate: string, current: string): boolean {
  return compareVersions(candidate, current) > 0;
}
