/*
 * Tests how event conditions are evaluated, how an event's active page is chosen from them, and
 * how the state of a new game is built from a project. The first two groups read one shared state
 * literal, so expected results depend on its values and no test may change it. The last group
 * builds a fresh small project in each test, because it edits the bundle before creating the
 * state.
 */
import { describe, expect, it } from "vitest";
import { createSmallProject } from "../fixtures/small-project";
import type { EventCondition } from "../model/conditions";
import type { EventPage } from "../model/map-events";
import { conditionHolds } from "./conditions";
import { createInitialEventState, type EventState, selectActiveEventPage } from "./state";

/**
 * The gaps matter as much as the values: "newcomer" is in the party without a recorded level, and
 * "absent" has a level but isn't in the party. Quest "new" and self switch "B" have no entry, so
 * their cases check the defaults.
 */
const state: EventState = {
  switches: { on: true },
  variables: { ten: 10, text: "10", flag: true },
  inventory: { potion: 2 },
  quests: { done: "complete" },
  selfSwitches: { "map:event:A": true },
  currency: 50,
  currentMapId: "map",
  playerPosition: { x: 0, y: 0 },
  partyActorIds: ["hero", "newcomer"],
  partyActorLevels: { hero: 5, absent: 9 },
  actorStatusEffectIds: { hero: ["poison"] },
  timerSeconds: 30,
};

const variable = (variableId: string, operator: "=" | "!=" | ">" | "<", value: number | string | boolean) =>
  ({ type: "variable", variableId, operator, value }) as const;
const level = (actorId: string, operator: ">=" | "!=", value: number) =>
  ({ type: "actor-level", actorId, operator, level: value }) as const;

describe("conditionHolds", () => {
  // Ids such as "toString", "valueOf" and "constructor" exist on every plain object, so these rows
  // fail if a lookup accepts inherited properties instead of treating them as unset. Mixed types
  // are compared as text when ordering: 10 > "9" is false because "1" sorts before "9", and true <
  // "u" holds because "true" sorts before "u". The timer stands at 30, so "<" with 30 seconds
  // fails, while "<" without seconds only checks that it runs.
  it.each<[EventCondition, boolean]>([
    [{ type: "switch", switchId: "on", value: true }, true],
    [{ type: "switch", switchId: "toString", value: false }, true],
    [variable("ten", "=", 10), true],
    [variable("text", "=", 10), false],
    [variable("text", "!=", 10), true],
    [variable("ten", ">", "9"), false],
    [variable("ten", ">", 9), true],
    [variable("flag", "<", "u"), true],
    [variable("valueOf", "=", 0), true],
    [{ type: "item", itemId: "potion", minimum: 2 }, true],
    [{ type: "item", itemId: "potion", minimum: 3 }, false],
    [{ type: "item", itemId: "constructor", minimum: 1 }, false],
    [{ type: "quest", questId: "done", state: "complete" }, true],
    [{ type: "quest", questId: "new", state: "inactive" }, true],
    [{ type: "self-switch", key: "A", value: true }, true],
    [{ type: "self-switch", key: "B", value: false }, true],
    [{ type: "self-switch", key: "A", value: true, eventId: "other" }, false],
    [{ type: "actor-in-party", actorId: "hero", inParty: true }, true],
    [{ type: "actor-in-party", actorId: "hero", inParty: false }, false],
    [level("hero", ">=", 5), true],
    [level("newcomer", ">=", 2), false],
    [level("absent", "!=", 1), false],
    [{ type: "gold", operator: "<=", amount: 50 }, true],
    [{ type: "actor-state", actorId: "hero", statusEffectId: "poison", afflicted: true }, true],
    [{ type: "actor-state", actorId: "newcomer", statusEffectId: "poison", afflicted: false }, true],
    [{ type: "button-pressed", button: "run" }, false],
    [{ type: "timer", running: true }, true],
    [{ type: "timer", running: false }, false],
    [{ type: "timer", running: true, operator: "<" }, true],
    [{ type: "timer", running: true, operator: "<", seconds: 30 }, false],
  ])("checks %j: %s", (condition, expected) => {
    // The event id completes the self switch key with the current map, giving "map:event:A". A
    // condition with its own eventId looks under that event instead, so "other" finds nothing.
    expect(conditionHolds(condition, state, "event")).toBe(expected);
  });

  it("treats self switches without an event as off, and asks the game which buttons are pressed", () => {
    expect(conditionHolds({ type: "self-switch", key: "A", value: true }, state)).toBe(false);
    expect(conditionHolds({ type: "self-switch", key: "A", value: false }, state)).toBe(true);
    // Button state isn't part of the event state. Without a host, as in the table above, the same
    // "run" condition is false.
    const host = { isButtonPressed: (button: string) => button === "run" };
    expect(conditionHolds({ type: "button-pressed", button: "run" }, state, "event", host)).toBe(true);
    expect(conditionHolds({ type: "button-pressed", button: "guard" }, state, "event", host)).toBe(false);
  });
});

describe("selectActiveEventPage", () => {
  const page = (...conditions: EventCondition[]): EventPage => ({
    id: "page",
    name: "Page",
    conditions,
    trigger: "interaction",
    priority: "same",
    collision: true,
    commands: [],
  });
  const on: EventCondition = { type: "switch", switchId: "on", value: true };
  const off: EventCondition = { type: "switch", switchId: "on", value: false };

  // Later pages win, so an unconditional last page hides those before it, giving 2. The page with
  // both `on` and `off` can never hold, which shows that one true condition isn't enough and
  // leaves index 1. The result is -1 if no page qualifies. Titles use the case index, because
  // whole pages would be unreadable.
  it.each([
    [[], -1],
    [[page(off)], -1],
    [[page(), page(off)], 0],
    [[page(), page(on)], 1],
    [[page(), page(on), page(on, off)], 1],
    [[page(), page(on), page()], 2],
    [[page(), page({ type: "self-switch", key: "A", value: true })], 1],
  ])("returns the last page whose conditions are all true (%#)", (pages, expected) => {
    expect(selectActiveEventPage(pages, state, "event")).toBe(expected);
  });
});

describe("createInitialEventState", () => {
  it("creates the state of a new game", () => {
    const bundle = createSmallProject();
    bundle.database.variables.push(
      { id: "place", name: "Place", type: "position", defaultValue: { x: 1, y: 1 }, description: "" },
      { id: "word", name: "Word", type: "string", defaultValue: "", description: "" },
    );
    const { settings } = bundle.manifest;
    const actor = bundle.database.actors.find(({ id }) => id === settings.startingActorId)!;
    const initial = createInitialEventState(bundle);
    expect(initial).toMatchObject({
      currentMapId: settings.startingMapId,
      partyActorIds: [actor.id],
      controlledActorId: actor.id,
      partyActorLevels: { [actor.id]: actor.startingLevel },
      currency: 0,
    });
    expect(initial.variables).toHaveProperty("word", "");
    // Variables of type "position" get no entry in the state, unlike the string variable added
    // beside it.
    expect(initial.variables).not.toHaveProperty("place");
    expect(Object.keys(initial.switches)).toEqual(bundle.database.switches.map(({ id }) => id));
    // Moving the player must not write through to the project's settings. If both shared one
    // position object, the two x values would still be equal after this change.
    initial.playerPosition.x += 1;
    expect(settings.startingPosition.x).not.toBe(initial.playerPosition.x);
  });

  it("has an empty party without a starting actor", () => {
    const bundle = createSmallProject();
    // An id that matches no actor must not end up in the party or as the controlled actor.
    bundle.manifest.settings.startingActorId = "nobody";
    const initial = createInitialEventState(bundle);
    expect(initial).toMatchObject({ partyActorIds: [], partyActorLevels: {} });
    // Needs its own check, because toMatchObject ignores additional properties.
    expect(initial).not.toHaveProperty("controlledActorId");
  });
});
