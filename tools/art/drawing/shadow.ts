/**
 * The one shape of the shadows on the ground: how dark one is at a place, as a level of the ramp "shadow".
 * `distance` is 0 in the middle and 1 at the edge; nothing means daylight.
 */
export function shadowLevel(distance: number): number | undefined {
  if (distance < 0.74) return 0;
  if (distance < 0.88) return 1;
  return distance < 1 ? 2 : undefined;
}
