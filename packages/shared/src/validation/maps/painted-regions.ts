/** The numbers that stand on at least one cell; 0 stands for none. */
export function paintedRegions(regions: readonly number[]): ReadonlySet<number> {
  return new Set(regions);
}
