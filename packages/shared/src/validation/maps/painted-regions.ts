/** The region numbers that at least one cell has. 0 means no region. */
export function paintedRegions(regions: readonly number[]): ReadonlySet<number> {
  return new Set(regions);
}
