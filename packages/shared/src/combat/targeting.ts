const PROXIMITY_SCALE = 240;
const PROXIMITY_WEIGHT = 30;
const CONTROLLED_BONUS = 12;
const THREAT_SWITCH_MARGIN = 8;
const FLANK_SPREAD = (150 * Math.PI) / 180;

export interface TargetCandidate {
  id: string;
  x: number;
  y: number;
  alive: boolean;
  /** How much this party member has provoked the enemy. The default is 0. */
  threat?: number;
  controlled: boolean;
}

/** Returns the target of an enemy. An enemy only leaves a living target for a clearly better one. */
export function chooseTarget<T extends TargetCandidate>(
  enemyX: number,
  enemyY: number,
  candidates: readonly T[],
  currentTargetId?: string,
): T | undefined {
  let best: T | undefined;
  let bestScore = Number.NEGATIVE_INFINITY;
  let current: T | undefined;
  let currentScore = 0;
  for (const candidate of candidates) {
    if (!candidate.alive) continue;
    const score = attraction(enemyX, enemyY, candidate);
    if (score > bestScore) {
      best = candidate;
      bestScore = score;
    }
    if (!current && candidate.id === currentTargetId) {
      current = candidate;
      currentScore = score;
    }
  }
  return current && bestScore - currentScore <= THREAT_SWITCH_MARGIN ? current : best;
}

function attraction(
  enemyX: number,
  enemyY: number,
  { x, y, threat = 0, controlled }: TargetCandidate,
): number {
  const distance = Math.hypot(x - enemyX, y - enemyY);
  const proximity = PROXIMITY_WEIGHT * (1 - Math.min(1, distance / PROXIMITY_SCALE));
  return threat + (controlled ? CONTROLLED_BONUS : 0) + proximity;
}

/** Returns the enemies that may attack now: the closest ones, and always at least one. */
export function attackSlots(
  candidates: readonly { id: string; distance: number }[],
  maximumAttackers: number,
): Set<string> {
  const nearest = candidates.toSorted((a, b) => a.distance - b.distance);
  return new Set(nearest.slice(0, Math.max(1, maximumAttackers)).map((candidate) => candidate.id));
}

/** The angle, in radians, at which an enemy approaches its target, so that several enemies spread out. */
export function flankAngle(index: number, livingEnemies: number): number {
  if (livingEnemies <= 1 || index === 0) return 0;
  const side = index % 2 === 1 ? 1 : -1;
  return (side * Math.ceil(index / 2) * FLANK_SPREAD) / (livingEnemies - 1);
}
