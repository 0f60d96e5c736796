/*
 * Carries out single commands by writing their result into the event state and then telling the
 * host, so that a handler reading the state sees the new values. The interpreter calls runCommand
 * with a context for the current run; longer cases have helpers, and commands that aren't listed
 * here go on to runHostCommand. Host handlers are optional, and the state changes without them
 * too. A returned promise makes the event wait, while effects such as tints and weather run
 * alongside the following commands.
 */
import type { CommandOfType, EventCommand } from "../model/commands";
import { type MapTileChange, selfSwitchKey } from "../model/event-values";
import { ownValue } from "../model/own-value";
import { removeFromInventory } from "../rules/inventory";
import type { Completion, EventHost } from "./host";
import { type FlowCommand, runHostCommand } from "./host-commands";
import type { EventState } from "./state";
import { applyOperation, applyVariable } from "./values";

/**
 * What a command may know of the run that started it. State and host are shared with the
 * interpreter, so changes to the state are visible there immediately.
 */
export interface CommandContext {
  readonly state: EventState;
  readonly host: EventHost;
  /** The event that runs the command, or undefined. */
  readonly eventId: string | undefined;
  /** The map where the run started. */
  readonly homeMapId: string | undefined;
  /** Checked after the player's input, because another game may have been loaded in the meantime. */
  readonly isCancelled: () => boolean;
}

/**
 * Does nothing if neither the command nor the run names an event.
 */
function setSelfSwitch(command: CommandOfType<"setSelfSwitch">, context: CommandContext): void {
  const eventId = command.eventId ?? context.eventId;
  if (eventId === undefined) return;
  const { state, host, homeMapId } = context;
  // The event's own switch belongs to the map where the run began, even after a transfer. An event
  // named by the command is taken to be on the current map: after moving from "map" to "cave", the
  // keys start with "map" and "cave" respectively.
  const mapId = command.eventId === undefined ? homeMapId : undefined;
  state.selfSwitches ??= {};
  state.selfSwitches[selfSwitchKey(mapId ?? state.currentMapId, eventId, command.key)] = command.value;
  host.onSelfSwitchChanged?.(eventId, command.key, command.value);
}

function addActor(actorId: string, { state, host }: CommandContext): void {
  state.partyActorIds ??= [];
  // An actor joins only once, and the host isn't notified for one who is already in the party.
  if (state.partyActorIds.includes(actorId)) return;
  state.partyActorIds.push(actorId);
  host.onActorAdded?.(actorId);
}

/**
 * Keeps at most one change per cell of a layer, so repeated changes to the same cell don't
 * lengthen the list.
 */
function changeMapTile(change: MapTileChange, { state, host }: CommandContext): void {
  state.mapTileChanges ??= {};
  const changes = ownValue(state.mapTileChanges, state.currentMapId) ?? [];
  // Needed for the first change on a map, when the list has just been created and isn't part of
  // the state yet.
  state.mapTileChanges[state.currentMapId] = changes;
  const earlier = changes.findIndex(
    ({ layerId, x, y }) => layerId === change.layerId && x === change.x && y === change.y,
  );
  // The new change replaces the old one entirely, at the same position. A collides value from the
  // earlier change is not carried over.
  if (earlier < 0) changes.push(change);
  else changes[earlier] = change;
  host.changeMapTile?.(change);
}

async function numberInput(
  command: CommandOfType<"numberInput">,
  { state, host, isCancelled }: CommandContext,
): Promise<void> {
  const entered = await host.promptNumber?.(command.digits);
  // Without a number, for instance when the host has no prompt, the variable keeps its value and
  // the host isn't notified.
  if (typeof entered !== "number" || isCancelled()) return;
  state.variables[command.variableId] = entered;
  host.onVariableChanged?.(command.variableId, entered);
}

/** Commands that change the event state. The state is changed before the host is notified. */
export type StateCommand = CommandOfType<
  | "setSwitch"
  | "setVariable"
  | "giveItem"
  | "removeItem"
  | "changeGold"
  | "setSelfSwitch"
  | "startQuest"
  | "completeQuest"
  | "addActor"
  | "transferPlayer"
  | "tintScreen"
  | "setWeather"
  | "setTimeOfDay"
  | "changeMapTile"
  | "enableSave"
  | "enableMenu"
  | "startTimer"
  | "stopTimer"
  | "numberInput"
>;

/** Changes the state, or passes the command to the game. Returns what the event has to wait for, or undefined. */
export function runCommand(command: Exclude<EventCommand, FlowCommand>, context: CommandContext): Completion {
  const { state, host } = context;
  switch (command.type) {
    case "setSwitch":
      state.switches[command.switchId] = command.value;
      host.onSwitchChanged?.(command.switchId, command.value);
      return;
    case "setVariable": {
      // A variable that was never set counts as 0. Only own properties are read, so an id such as
      // "constructor" doesn't find an inherited one.
      const current = ownValue(state.variables, command.variableId) ?? 0;
      // Calculated before anything is stored: if the operation throws, as on division by zero, the
      // old value remains.
      const value = applyVariable(current, command.operation, command.value);
      state.variables[command.variableId] = value;
      host.onVariableChanged?.(command.variableId, value);
      return;
    }
    case "giveItem":
      state.inventory[command.itemId] = (ownValue(state.inventory, command.itemId) ?? 0) + command.amount;
      host.onItemGained?.(command.itemId, command.amount);
      return;
    case "removeItem":
      // Removing more than the player has is not an error: 3 minus 5 leaves none. The host isn't
      // notified of removals.
      removeFromInventory(state.inventory, command.itemId, command.amount);
      return;
    case "changeGold": {
      const currency = applyOperation(state.currency ?? 0, command.operation, command.amount);
      // Gold stays a whole number of at least 0: 30 minus 100 gives -70, which is stored as 0. The
      // host receives this new balance, not the amount of the change.
      state.currency = Math.max(0, Math.round(currency));
      host.onCurrencyChanged?.(state.currency);
      return;
    }
    case "setSelfSwitch":
      return setSelfSwitch(command, context);
    case "startQuest":
      state.quests[command.questId] = "active";
      host.onQuestChanged?.(command.questId, "active");
      return;
    case "completeQuest":
      state.quests[command.questId] = "complete";
      host.onQuestChanged?.(command.questId, "complete");
      return;
    case "addActor":
      addActor(command.actorId, context);
      // Also applies if the actor was already in the party. The starting map is passed along
      // because the event may have moved the player since.
      if (command.leavesPlace && context.eventId)
        host.removePermanently?.(context.eventId, context.homeMapId);
      return;
    case "transferPlayer":
      state.currentMapId = command.mapId;
      state.playerPosition = { x: command.x, y: command.y };
      // Returned so that the event waits for the transfer if the host gives a promise. Map and
      // position are already the new ones by then.
      return host.transferPlayer?.(command.mapId, command.x, command.y);
    case "tintScreen":
      // The state takes the final tint at once; only the host learns the duration. Weather and
      // time of day work the same way.
      state.screenTint = { color: command.color, opacity: command.opacity };
      host.tintScreen?.(command.color, command.opacity, command.durationMs);
      return;
    case "setWeather":
      state.weather = { kind: command.weather, intensity: command.intensity };
      host.setWeather?.(command.weather, command.intensity, command.durationMs);
      return;
    case "setTimeOfDay":
      state.timeOfDay = command.time;
      host.setTimeOfDay?.(command.time, command.durationMs);
      return;
    case "changeMapTile": {
      // The command's type is dropped, so that only the data of the tile change is stored and
      // passed on.
      const { type: _, ...change } = command;
      return changeMapTile(change, context);
    }
    case "enableSave":
      state.saveEnabled = command.enabled;
      host.setSaveEnabled?.(command.enabled);
      return;
    case "enableMenu":
      state.menuEnabled = command.enabled;
      host.setMenuEnabled?.(command.enabled);
      return;
    case "startTimer":
      state.timerSeconds = command.seconds;
      host.startTimer?.(command.seconds);
      return;
    case "stopTimer":
      // Removes the field instead of setting it to 0, so a stopped timer differs from one that has
      // run down to 0.
      delete state.timerSeconds;
      host.stopTimer?.();
      return;
    case "numberInput":
      return numberInput(command, context);
    default:
      return runHostCommand(command, context);
  }
}
