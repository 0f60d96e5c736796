import { applyDamage, applyHealing, type Combatant } from "./combatants";
import type { CombatStatus } from "./statuses";

/** Lets poison hurt and regeneration heal for that long, and ends the statuses whose time is up. */
export function passStatusTime(combatant: Combatant, timeMs: number, stepMs: number): void {
  for (const status of combatant.statuses) tick(combatant, status, timeMs, stepMs);
  if (combatant.statuses.some(isOver)) {
    combatant.statuses = combatant.statuses.filter((status) => !isOver(status));
  }
}

/** A frame is worth less than a point of most rates, so fractions wait until they make a whole one. */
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

/** Sums of many frames end a hair below the whole number that they stand for. */
function wholePoints(pending: number): number {
  return Math.floor(pending + 1e-6);
}
