/**
 * Returns the level in the ramp "shadow" for a position in a ground shadow, or undefined outside it. `distance` is 0
 * in the center and 1 at the edge.
 */
export function shadowLevel(distance: number): number | undefined {
  if (distance < 0.74) return 0;
  if (distance < 0.88) return 1;
  return distance < 1 ? 2 : undefined;
}
