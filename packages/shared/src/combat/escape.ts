const ESCAPE_FLOOR = 0.05;
const ESCAPE_CEILING = 0.95;
const ESCAPE_ATTEMPT_BONUS = 0.1;

/** The chance to escape from a battle. Each failed attempt increases it. */
export function escapeChance(options: {
  partyAgility: number;
  enemyAgility: number;
  failedAttempts?: number;
}): number {
  const party = Math.max(0, options.partyAgility);
  const total = party + Math.max(0, options.enemyAgility);
  const ratio = total <= 0 ? 0.5 : party / total;
  const attempts = Math.max(0, Math.floor(options.failedAttempts ?? 0));
  return Math.min(ESCAPE_CEILING, Math.max(ESCAPE_FLOOR, ratio + ESCAPE_ATTEMPT_BONUS * attempts));
}
