/*
 * Decides whether an event condition holds by comparing a stored value, or a button that the host
 * reports, with what the condition asks for. `conditionHolds` chooses the value by the condition's
 * type and leaves self-switches and timers to their own helpers. Values missing from the state
 * count as a default such as off, 0 or an empty list, so a condition can hold for something that
 * was never set.
 */
import type { EventCondition } from "../model/conditions";
import { selfSwitchKey } from "../model/event-values";
import { ownValue } from "../model/own-value";
import type { EventHost } from "./host";
import type { EventState } from "./state";
import { compare, compareVariable } from "./values";

type ConditionOf<Type extends EventCondition["type"]> = Extract<EventCondition, { type: Type }>;

function selfSwitchHolds(
  condition: ConditionOf<"self-switch">,
  state: EventState,
  eventId: string | undefined,
  homeMapId: string | undefined,
): boolean {
  const owner = condition.eventId ?? eventId;
  // Without an event there is no self-switch to look up, so it counts as off: a condition that
  // asks for `false` holds.
  if (owner === undefined) return !condition.value;
  // A condition that names its event ignores `homeMapId` and reads that event's switch on the
  // current map.
  const mapId = condition.eventId === undefined ? homeMapId : undefined;
  const key = selfSwitchKey(mapId ?? state.currentMapId, owner, condition.key);
  return (ownValue(state.selfSwitches, key) ?? false) === condition.value;
}

function timerHolds(condition: ConditionOf<"timer">, { timerSeconds }: EventState): boolean {
  const running = timerSeconds !== undefined;
  if (running !== condition.running) return false;
  // A stopped timer has no seconds to compare, so a condition that asks for one holds here,
  // whatever its operator says.
  if (!running || condition.operator === undefined || condition.seconds === undefined) return true;
  return compare(timerSeconds, condition.operator, condition.seconds);
}

/**
 * Whether a condition is true. A self-switch condition without an event id refers to the event `eventId` on the map
 * `homeMapId`, or else on the current map.
 */
export function conditionHolds(
  condition: EventCondition,
  state: EventState,
  eventId?: string,
  host?: EventHost,
  homeMapId?: string,
): boolean {
  switch (condition.type) {
    case "switch":
      return (ownValue(state.switches, condition.switchId) ?? false) === condition.value;
    case "variable": {
      const value = ownValue(state.variables, condition.variableId) ?? 0;
      return compareVariable(value, condition.operator, condition.value);
    }
    case "item":
      // With a minimum of 0, this holds even for an item the player never had.
      return (ownValue(state.inventory, condition.itemId) ?? 0) >= condition.minimum;
    case "quest":
      return (ownValue(state.quests, condition.questId) ?? "inactive") === condition.state;
    case "self-switch":
      return selfSwitchHolds(condition, state, eventId, homeMapId);
    case "actor-in-party":
      return (state.partyActorIds?.includes(condition.actorId) ?? false) === condition.inParty;
    case "actor-level": {
      // Must come before the level: an absent actor would otherwise count as level 1 and pass a
      // test such as `< 5`.
      if (!state.partyActorIds?.includes(condition.actorId)) return false;
      const level = ownValue(state.partyActorLevels, condition.actorId) ?? 1;
      return compare(level, condition.operator, condition.level);
    }
    case "gold":
      return compare(state.currency ?? 0, condition.operator, condition.amount);
    case "actor-state": {
      const statusEffectIds = ownValue(state.actorStatusEffectIds, condition.actorId) ?? [];
      return statusEffectIds.includes(condition.statusEffectId) === condition.afflicted;
    }
    case "button-pressed":
      // Without a host, or if it can't tell, the button counts as not pressed.
      return host?.isButtonPressed?.(condition.button) ?? false;
    case "timer":
      return timerHolds(condition, state);
  }
}
