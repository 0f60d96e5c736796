/*
 * Runs short command lists through a real EventInterpreter and checks the resulting state and the
 * calls that reached a recording host. Most behaviour is covered by a table of cases, each giving
 * a starting state, the commands and the expected differences. Separate tests cover what the table
 * can't express: that the state changes before the host hears of it, that a failed operation keeps
 * the old value, and that the player's input is stored.
 */
import { describe, expect, it } from "vitest";
import { createEventState } from "../fixtures/event-state";
import { createRecordingHost, type HostCall } from "../fixtures/recording-host";
import type { EventCommand } from "../model/commands";
import { EventInterpreter } from "./interpreter";
import type { EventState } from "./state";

/**
 * One row of the table. Only the parts of the state that matter to the case need to be given.
 */
interface Case {
  commands: EventCommand[];
  /**
   * Overrides for the starting state. Fields that are left out come from the fixture.
   */
  before?: Partial<EventState>;
  /**
   * The fields that differ from the starting state. Each replaces the whole field, so an inventory
   * of { a: 1 } also demands that item b is gone.
   */
  after: Partial<EventState>;
  /**
   * The exact host calls in order. If left out, the calls go unchecked, unless after is empty:
   * then there must be none.
   */
  calls?: HostCall[];
  /**
   * The event that the commands run for. Without it, a self switch command that names no event has
   * nothing to set.
   */
  eventId?: string;
}

/**
 * The keys serve as test names. The variable id "constructor" is deliberate: plain objects inherit
 * a property of that name, and the sum is 0 + 2 = 2 only if inherited values are ignored. In the
 * self switch case with a transfer, the running event's switch stays under "map", where the run
 * began, while the switch of the named event "lamp" goes under "cave", the map at that moment.
 */
const CASES: Record<string, Case> = {
  "adds to a variable that was never set": {
    commands: [{ type: "setVariable", variableId: "constructor", operation: "add", value: 2 }],
    after: { variables: { constructor: 2 } as never },
    calls: [["onVariableChanged", "constructor", 2]],
  },
  "divides to a fraction": {
    commands: [{ type: "setVariable", variableId: "v", operation: "divide", value: 3 }],
    before: { variables: { v: 1 } },
    after: { variables: { v: 1 / 3 } },
    calls: [["onVariableChanged", "v", 1 / 3]],
  },
  "sets a variable to any value": {
    commands: [{ type: "setVariable", variableId: "v", operation: "set", value: "text" }],
    after: { variables: { v: "text" } },
    calls: [["onVariableChanged", "v", "text"]],
  },
  "removes no more items than the player has": {
    commands: [
      { type: "giveItem", itemId: "a", amount: 2 },
      { type: "removeItem", itemId: "a", amount: 1 },
      { type: "removeItem", itemId: "b", amount: 5 },
    ],
    before: { inventory: { b: 3 } },
    after: { inventory: { a: 1 } },
    calls: [["onItemGained", "a", 2]],
  },
  "never subtracts gold below 0": {
    commands: [{ type: "changeGold", operation: "subtract", amount: 100 }],
    before: { currency: 30 },
    after: { currency: 0 },
    calls: [["onCurrencyChanged", 0]],
  },
  "sets a self switch of the running event": {
    commands: [{ type: "setSelfSwitch", key: "B", value: true }],
    eventId: "chest",
    after: { selfSwitches: { "map:chest:B": true } },
    calls: [["onSelfSwitchChanged", "chest", "B", true]],
  },
  "sets and reads an event's self switch after the event has moved the player to another map": {
    commands: [
      { type: "transferPlayer", mapId: "cave", x: 1, y: 1, transition: "none", durationMs: 0 } as never,
      { type: "setSelfSwitch", key: "A", value: true },
      { type: "setSelfSwitch", eventId: "lamp", key: "A", value: true },
      {
        type: "conditional",
        condition: { type: "self-switch", key: "A", value: true },
        thenCommands: [{ type: "giveItem", itemId: "a", amount: 1 }],
        elseCommands: [],
      },
    ],
    eventId: "door",
    after: {
      currentMapId: "cave",
      playerPosition: { x: 1, y: 1 },
      selfSwitches: { "map:door:A": true, "cave:lamp:A": true },
      inventory: { a: 1 },
    },
  },
  "sets no self switch without an event": {
    commands: [{ type: "setSelfSwitch", key: "B", value: true }],
    after: {},
  },
  "restarts a finished quest": {
    commands: [
      { type: "startQuest", questId: "q" },
      { type: "completeQuest", questId: "r" },
    ],
    before: { quests: { q: "complete" } },
    after: { quests: { q: "active", r: "complete" } },
    calls: [
      ["onQuestChanged", "q", "active"],
      ["onQuestChanged", "r", "complete"],
    ],
  },
  "adds an actor once": {
    commands: [
      { type: "addActor", actorId: "a" },
      { type: "addActor", actorId: "b" },
    ],
    before: { partyActorIds: ["a"] },
    after: { partyActorIds: ["a", "b"] },
    calls: [["onActorAdded", "b"]],
  },
  "removes the timer": {
    commands: [{ type: "stopTimer" }],
    before: { timerSeconds: 3 },
    after: {},
    calls: [["stopTimer"]],
  },
  "stores only the last tile change of each cell, by map": {
    commands: [
      { type: "changeMapTile", layerId: "l", x: 1, y: 1, tileId: 1 },
      { type: "changeMapTile", layerId: "l", x: 2, y: 1, tileId: 2 },
      { type: "changeMapTile", layerId: "l", x: 1, y: 1, tileId: 3, collides: true },
      { type: "transferPlayer", mapId: "other", x: 0, y: 0 },
      { type: "changeMapTile", layerId: "l", x: 1, y: 1, tileId: 4 },
    ],
    after: {
      currentMapId: "other",
      mapTileChanges: {
        map: [
          { layerId: "l", x: 1, y: 1, tileId: 3, collides: true },
          { layerId: "l", x: 2, y: 1, tileId: 2 },
        ],
        other: [{ layerId: "l", x: 1, y: 1, tileId: 4 }],
      },
    },
  },
};

describe("commands that change the event state", () => {
  it.each(Object.entries(CASES))("%s", async (_, { commands, before, after, calls, eventId }) => {
    const recording = createRecordingHost();
    // The interpreter changes its state in place, so the expectation is built from a separate call
    // to the fixture. The timer is left out of it because a case can only add or replace fields:
    // with timerSeconds 3 carried over, the removal of the timer could not be expressed.
    const { timerSeconds: _timer, ...unchanged } = createEventState(before);
    const state = await new EventInterpreter(createEventState(before), [], recording.host).run(
      commands,
      eventId,
    );
    // Fields that a case doesn't list must be unchanged, so unintended side effects fail here too.
    expect(state).toEqual({ ...unchanged, ...after });
    // A case with neither calls nor changes must leave the host alone, as when a self switch is
    // set without an event.
    if (calls || Object.keys(after).length === 0) expect(recording.calls).toEqual(calls ?? []);
  });

  // Each handler reads the state at the moment it is called. If the host were notified first, the
  // old values would be recorded instead.
  it("notifies the game after the state has changed", async () => {
    // Kept in a variable because the handlers must read the very object that the interpreter
    // changes.
    const state = createEventState();
    const seen: unknown[] = [];
    const { host } = createRecordingHost({
      transferPlayer: () => seen.push(state.currentMapId, state.playerPosition),
      tintScreen: () => seen.push(state.screenTint),
      setWeather: () => seen.push(state.weather),
      setTimeOfDay: () => seen.push(state.timeOfDay),
      startTimer: () => seen.push(state.timerSeconds),
      setSaveEnabled: () => seen.push(state.saveEnabled),
      setMenuEnabled: () => seen.push(state.menuEnabled),
      changeMapTile: () => seen.push(state.mapTileChanges),
    });
    // The transfer comes first, so the tile change at the end is expected under "cave" and not
    // under the starting map.
    await new EventInterpreter(state, [], host).run([
      { type: "transferPlayer", mapId: "cave", x: 3, y: 4 },
      { type: "tintScreen", color: "#112233", opacity: 1, durationMs: 0 },
      { type: "setWeather", weather: "fog", intensity: 0.1, durationMs: 0 },
      { type: "setTimeOfDay", time: 0.9, durationMs: 0 },
      { type: "startTimer", seconds: 8 },
      { type: "enableSave", enabled: false },
      { type: "enableMenu", enabled: true },
      { type: "changeMapTile", layerId: "l", x: 0, y: 0, tileId: 0 },
    ]);
    expect(seen).toEqual([
      "cave",
      { x: 3, y: 4 },
      { color: "#112233", opacity: 1 },
      { kind: "fog", intensity: 0.1 },
      0.9,
      8,
      false,
      true,
      { cave: [{ layerId: "l", x: 0, y: 0, tileId: 0 }] },
    ]);
  });

  // Each row holds the stored value, the operation, its operand and the expected message. The last
  // row overflows: 1e300 times 1e300 is beyond the largest number and gives Infinity.
  it.each([
    ["abc", "add", 1, 'Variable operation "add" requires numeric values.'],
    [1, "multiply", true, 'Variable operation "multiply" requires numeric values.'],
    [1, "divide", 0, "A variable cannot be divided by zero."],
    [1e300, "multiply", 1e300, "A variable cannot hold a number this large."],
  ] as const)('keeps the value %j if "%s" with %j fails', async (value, operation, operand, message) => {
    const state = createEventState({ variables: { v: value } });
    const command = { type: "setVariable", variableId: "v", operation, value: operand } as const;
    await expect(new EventInterpreter(state).run([command])).rejects.toThrow(message);
    // The rejection alone isn't enough: the variable must not have been overwritten with a partial
    // or invalid result.
    expect(state.variables).toEqual({ v: value });
  });

  it("stores the number that the player entered", async () => {
    // The answer has five digits although the command asks for two, which shows that the entered
    // number is stored as it comes.
    const { host, calls } = createRecordingHost({ promptNumber: async () => 12345 });
    const state = await new EventInterpreter(createEventState(), [], host).run([
      { type: "numberInput", variableId: "v", digits: 2 },
    ]);
    expect(state.variables).toEqual({ v: 12345 });
    // Only the last call is compared, since the notification must follow the prompt.
    expect(calls.at(-1)).toEqual(["onVariableChanged", "v", 12345]);
  });
});
