/*
 * Moves enemies that stand too close along the line between them until their separation radii no
 * longer overlap. Each pair is handled once, and a push takes effect at once, so later pairs in
 * the same pass already see the new positions. In a crowd, a later push can therefore bring an
 * earlier pair together again, and one call doesn't promise a layout without overlaps.
 */
import { type EnemyVisual, separationRadius } from "../../core/game-world";
import { updateYDepth } from "../../visual/figures/depths";

const SAME_PLACE = 0.001;

/** Pushes overlapping enemies apart. Only another boss can push a boss. */
export function separateEnemies(enemies: readonly EnemyVisual[]): void {
  for (const [index, first] of enemies.entries()) {
    for (let next = index + 1; next < enemies.length; next += 1) separate(first, enemies[next]!);
  }
}

function separate(first: EnemyVisual, second: EnemyVisual): void {
  const dx = second.object.x - first.object.x;
  const dy = second.object.y - first.object.y;
  const leastDistance = separationRadius(first.object) + separationRadius(second.object);
  // Neither axis alone can exceed the true distance, so this cheap test spares distant pairs the
  // square root.
  if (Math.abs(dx) >= leastDistance || Math.abs(dy) >= leastDistance) return;
  const distance = Math.hypot(dx, dy);
  if (distance >= leastDistance) return;
  const apart = distance > SAME_PLACE;
  // Two enemies on the same spot have no direction between them, and dividing by zero would give
  // NaN positions. They part along the x axis instead, the first to the left.
  const x = apart ? dx / distance : 1;
  const y = apart ? dy / distance : 0;
  const overlap = leastDistance - Math.max(distance, SAME_PLACE);
  const share = shareOfFirst(first.definition.boss, second.definition.boss);
  shift(first, -x * overlap * share, -y * overlap * share);
  shift(second, x * overlap * (1 - share), y * overlap * (1 - share));
}

/**
 * The part of the overlap that the first enemy gives way. With an overlap of 6, equals move 3
 * each; next to a boss, the other one moves all 6.
 */
function shareOfFirst(firstIsBoss: boolean, secondIsBoss: boolean): number {
  if (firstIsBoss === secondIsBoss) return 0.5;
  return firstIsBoss ? 0 : 1;
}

function shift({ object, shadow }: EnemyVisual, dx: number, dy: number): void {
  object.setPosition(object.x + dx, object.y + dy);
  updateYDepth(object, shadow);
}
