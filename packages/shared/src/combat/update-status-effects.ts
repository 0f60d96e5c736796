import { applyDamage, applyHealing, type Combatant } from "./combatants";
import type { CombatStatus } from "./statuses";

/**
 * Applies a time step to the fighter's status effects: damages and heals the fighter, and removes expired effects.
 */
export function updateStatusEffects(combatant: Combatant, timeMs: number, stepMs: number): void {
  for (const status of combatant.statuses) tick(combatant, status, timeMs, stepMs);
  if (combatant.statuses.some(isOver)) {
    combatant.statuses = combatant.statuses.filter((status) => !isOver(status));
  }
}

/** Most rates are less than a point per frame, so fractions add up until they are a whole point. */
function tick(combatant: Combatant, status: CombatStatus, timeMs: number, stepMs: number): void {
  const perSecond = (status.stacks * stepMs) / 1000;
  if (status.damagePerSecond > 0 && combatant.invulnerableUntilMs <= timeMs) {
    status.pendingDamage += status.damagePerSecond * perSecond;
    const points = wholePoints(status.pendingDamage);
    status.pendingDamage -= points;
    combatant.lostToStatuses += applyDamage(combatant, points, timeMs);
  }
  if (status.healingPerSecond > 0) {
    status.pendingHealing += status.healingPerSecond * perSecond;
    const points = wholePoints(status.pendingHealing);
    status.pendingHealing -= points;
    applyHealing(combatant, points);
  }
  status.remainingMs -= stepMs;
}

function isOver(status: CombatStatus): boolean {
  return status.remainingMs <= 0;
}

/** The sum of many frames can be slightly below a whole number, because floating-point addition rounds. */
function wholePoints(pending: number): number {
  return Math.floor(pending + 1e-6);
}
