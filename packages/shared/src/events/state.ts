import type { ProjectBundle } from "../model/bundle";
import type { EventCondition } from "../model/conditions";
import type { MapTileChange, ScreenTint, WeatherState } from "../model/event-values";
import type { Point } from "../model/identifiers";
import type { EventPage } from "../model/map-events";
import type { QuestState } from "../model/quests";
import { conditionHolds } from "./conditions";
import type { EventHost, VariableValue } from "./host";

/** The state that events read and change while the game runs. */
export interface EventState {
  switches: Record<string, boolean>;
  variables: Record<string, VariableValue>;
  inventory: Record<string, number>;
  quests: Record<string, QuestState>;
  /** The self switches, by the keys that `selfSwitchKey` returns. */
  selfSwitches?: Record<string, boolean>;
  currency?: number;
  currentMapId: string;
  /** The player's position in tiles. */
  playerPosition: Point;
  partyActorIds?: string[];
  controlledActorId?: string;
  /** Updated by the game before every run and every page selection. */
  partyActorLevels?: Record<string, number>;
  actorStatusEffectIds?: Record<string, string[]>;
  /** The remaining time. Only set while the event timer runs. */
  timerSeconds?: number;
  screenTint?: ScreenTint;
  weather?: WeatherState;
  timeOfDay?: number;
  /** The changed tiles of each map, by map id. */
  mapTileChanges?: Record<string, MapTileChange[]>;
  saveEnabled?: boolean;
  menuEnabled?: boolean;
}

function startingVariables(bundle: ProjectBundle): Record<string, VariableValue> {
  const variables: Record<string, VariableValue> = {};
  for (const { id, defaultValue } of bundle.database.variables) {
    if (typeof defaultValue !== "object") variables[id] = defaultValue;
  }
  return variables;
}

/** Creates the state of a new game. */
export function createInitialEventState(bundle: ProjectBundle): EventState {
  const { settings } = bundle.manifest;
  const actor = bundle.database.actors.find(({ id }) => id === settings.startingActorId);
  return {
    switches: Object.fromEntries(bundle.database.switches.map(({ id, defaultValue }) => [id, defaultValue])),
    variables: startingVariables(bundle),
    inventory: {},
    quests: {},
    selfSwitches: {},
    currency: 0,
    currentMapId: settings.startingMapId,
    playerPosition: { ...settings.startingPosition },
    partyActorIds: actor ? [actor.id] : [],
    ...(actor && { controlledActorId: actor.id }),
    partyActorLevels: actor ? { [actor.id]: actor.startingLevel } : {},
    actorStatusEffectIds: {},
  };
}

/**
 * Returns the index of the last page whose conditions are all true, or -1. The game calls this for every event in
 * every frame.
 */
export function selectActiveEventPage(
  pages: readonly EventPage[],
  state: EventState,
  eventId?: string,
  host?: EventHost,
): number {
  for (let index = pages.length - 1; index >= 0; index -= 1) {
    if (allHold(pages[index]!.conditions, state, eventId, host)) return index;
  }
  return -1;
}

function allHold(
  conditions: readonly EventCondition[],
  state: EventState,
  eventId?: string,
  host?: EventHost,
): boolean {
  for (const condition of conditions) {
    if (!conditionHolds(condition, state, eventId, host)) return false;
  }
  return true;
}
