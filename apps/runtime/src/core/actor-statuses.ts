import { type CombatStatus, createCombatStatus } from "@halvane/shared/combat/statuses";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { ownValue } from "@halvane/shared/model/own-value";
import { recordsOf } from "./project-records";
import type { RuntimeState } from "./runtime-state";

/**
 * The actor's statuses with their remaining time. Statuses wear off only during battles. A status that outlasts a
 * battle continues in the next one.
 */
export function actorStatuses(bundle: ProjectBundle, state: RuntimeState, actorId: string): CombatStatus[] {
  const statusIds = ownValue(state.actorStatusEffectIds, actorId) ?? [];
  if (statusIds.length === 0) return [];
  const { statusEffects } = recordsOf(bundle);
  const timesLeft = ownValue(state.actorStatusTimesLeft, actorId) ?? {};
  return statusIds.flatMap((statusId) => {
    const definition = statusEffects.get(statusId);
    if (!definition) return [];
    const status = createCombatStatus(definition);
    status.remainingMs = Math.min(status.remainingMs, ownValue(timesLeft, statusId) ?? status.remainingMs);
    return status;
  });
}

/** Stores the statuses' remaining times and removes those statuses of `before` that have worn off. */
export function storeStatuses(
  state: RuntimeState,
  actorId: string,
  statuses: readonly CombatStatus[],
  before = statuses,
): void {
  if (before.length === 0) return;
  state.actorStatusTimesLeft[actorId] = Object.fromEntries(
    statuses.map(({ id, remainingMs }) => [id, remainingMs]),
  );
  const expired = before.filter((status) => !statuses.includes(status)).map(({ id }) => id);
  if (expired.length === 0) return;
  const known = ownValue(state.actorStatusEffectIds, actorId) ?? [];
  state.actorStatusEffectIds[actorId] = known.filter((id) => !expired.includes(id));
}

/** Counts down a follower's statuses, because followers aren't in the battle simulation. */
export function countDownStatuses(
  bundle: ProjectBundle,
  state: RuntimeState,
  actorId: string,
  timeMs: number,
): void {
  const statuses = actorStatuses(bundle, state, actorId);
  for (const status of statuses) status.remainingMs -= timeMs;
  const left = statuses.filter(({ remainingMs }) => remainingMs > 0);
  storeStatuses(state, actorId, left, statuses);
}

/** Restarts the time of statuses that are inflicted again. */
export function restartStatusTimes(state: RuntimeState, actorId: string, statusIds: readonly string[]): void {
  const timesLeft = Object.entries(ownValue(state.actorStatusTimesLeft, actorId) ?? {});
  if (timesLeft.length === 0) return;
  state.actorStatusTimesLeft[actorId] = Object.fromEntries(
    timesLeft.filter(([statusId]) => !statusIds.includes(statusId)),
  );
}
