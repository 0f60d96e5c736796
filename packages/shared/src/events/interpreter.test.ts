/*
 * Runs small command lists through the interpreter and checks which commands were reached, and how
 * often. The helpers at the top build commands in short form; `mark` gives one item, so the final
 * inventory serves as a tally, which `marks` returns. The groups cover loops and jumps, the
 * player's choices and battles, the limits that stop endless events, and cancelling. Tests that
 * need the state after a failure, or the interpreter itself, create them directly instead of using
 * `marks`.
 */
import { describe, expect, it } from "vitest";
import { createEventState } from "../fixtures/event-state";
import { createRecordingHost } from "../fixtures/recording-host";
import type { EventCommand } from "../model/commands";
import type { CommonEvent } from "../model/common-events";
import type { EventCondition } from "../model/conditions";
import type { EventHost } from "./host";
import { EventInterpreter, type InterpreterOptions } from "./interpreter";

/**
 * Giving an item adds to its amount, so reaching `mark("a")` three times leaves `{ a: 3 }`. An
 * item that was never given has no entry at all.
 */
const mark = (itemId: string): EventCommand => ({ type: "giveItem", itemId, amount: 1 });
const jump = (name: string): EventCommand => ({ type: "jumpToLabel", name });
const label = (name: string): EventCommand => ({ type: "label", name });
const call = (commonEventId: string): EventCommand => ({ type: "callCommonEvent", commonEventId });
/**
 * Three passes unless stated otherwise, which explains the threes in the expected tallies.
 */
const loop = (commands: EventCommand[], maximumIterations = 3): EventCommand => ({
  type: "loop",
  commands,
  maximumIterations,
});
/**
 * No test sets the switch "never", so it reads as off and the condition for `false` holds.
 */
const always: EventCondition = { type: "switch", switchId: "never", value: false };
const branch = (...thenCommands: EventCommand[]): EventCommand => ({
  type: "conditional",
  condition: always,
  thenCommands,
  elseCommands: [],
});
/**
 * Loops while the variable `count` is below the given number. The commands have to include `count`
 * to raise it; otherwise only `maximumIterations` ends the loop.
 */
const whileFewer = (count: number, commands: EventCommand[], maximumIterations = 1000): EventCommand => ({
  type: "whileLoop",
  condition: { type: "variable", variableId: "count", operator: "<", value: count },
  commands,
  maximumIterations,
});
/**
 * The variable is missing at first and counts as 0, so the first run of this command makes it 1.
 */
const count: EventCommand = { type: "setVariable", variableId: "count", operation: "add", value: 1 };
const commonEvent = (id: string, ...commands: EventCommand[]): CommonEvent => ({
  id,
  name: id,
  trigger: "manual",
  commands,
});

interface Setting {
  commonEvents?: CommonEvent[];
  host?: EventHost;
  options?: Partial<InterpreterOptions>;
}

/** Runs the commands and returns how often each `mark` was reached. */
async function marks(commands: EventCommand[], { commonEvents, host, options }: Setting = {}) {
  // Each call gets a new state, so tallies don't carry over from one case to the next.
  const interpreter = new EventInterpreter(createEventState(), commonEvents, host, options);
  return (await interpreter.run(commands, "event")).inventory;
}

describe("loops and signals", () => {
  // `x` marks commands that must not be reached, so it's missing from the expected tallies. In the
  // nested loops, for example, the break ends only the inner loop: each of the three outer passes
  // gives one `a` and one `b`, and `c` follows once.
  it.each<[string, EventCommand[], Record<string, number>, CommonEvent[]?]>([
    ["repeats a loop", [loop([mark("a")]), mark("b")], { a: 3, b: 1 }],
    ["caps a loop without failing", [loop([mark("a")], 5000), mark("b")], { a: 1000, b: 1 }],
    ["repeats while the condition holds", [whileFewer(4, [count, mark("a")])], { a: 4 }],
    ["stops a while loop at its own limit", [whileFewer(9, [mark("a")], 2), mark("b")], { a: 2, b: 1 }],
    [
      "breaks the innermost loop from a branch",
      [loop([loop([mark("a"), branch({ type: "breakLoop" }), mark("x")]), mark("b")]), mark("c")],
      { a: 3, b: 3, c: 1 },
    ],
    ["ends the event at a break outside any loop", [mark("a"), { type: "breakLoop" }, mark("x")], { a: 1 }],
    [
      "breaks the caller's loop from a common event",
      [loop([call("leave"), mark("x")]), mark("a")],
      { a: 1 },
      [commonEvent("leave", { type: "breakLoop" }, mark("x"))],
    ],
    [
      "exits from every list and call at once",
      [loop([branch(call("leave")), mark("x")]), mark("x")],
      { a: 1 },
      [commonEvent("leave", mark("a"), { type: "exitEvent" })],
    ],
    ["jumps forward over commands", [jump("end"), mark("x"), label("end"), mark("a")], { a: 1 }],
    [
      "jumps out of a loop to the list around it",
      [loop([mark("a"), jump("out"), mark("x")]), mark("x"), label("out"), mark("b")],
      { a: 1, b: 1 },
    ],
    [
      "jumps from a common event into its caller",
      [call("leave"), mark("x"), label("out"), mark("b")],
      { b: 1 },
      [commonEvent("leave", jump("out"))],
    ],
    [
      "jumps to the first label in the nearest list",
      [
        branch(jump("here"), label("here"), mark("a"), jump("end"), label("here"), mark("x")),
        label("here"),
        mark("x"),
        label("end"),
      ],
      { a: 1 },
    ],
    [
      "calls the second of two common events with the same id",
      [call("twice")],
      { b: 1 },
      [commonEvent("twice", mark("a")), commonEvent("twice", mark("b"))],
    ],
  ])("%s", async (_, commands, expected, commonEvents) => {
    expect(await marks(commands, { commonEvents })).toEqual(expected);
  });

  it("throws if a jump finds no label", async () => {
    const state = createEventState();
    // A jump searches its own list and the lists around it, but not those nested inside other
    // commands. The label in the branch is therefore out of reach.
    const commands = [jump("Inside"), mark("x"), branch(label("Inside"))];
    await expect(new EventInterpreter(state).run(commands)).rejects.toThrow(
      'No label named "Inside" in this event.',
    );
    // The jump failed before `mark("x")`, so nothing was given.
    expect(state.inventory).toEqual({});
  });
});

describe("choices and battles", () => {
  const choices: EventCommand = {
    type: "showChoices",
    prompt: "?",
    choices: ["first", "second", "third"].map((text) => ({ text, commands: [mark(text)] })),
  };

  // No answer counts as the first choice, and numbers outside the range are moved to the nearest
  // end: 7 runs the third choice, -2 the first. A fraction such as 0.5 matches no choice, so the
  // event just continues.
  it.each([
    [undefined, { first: 1, after: 1 }],
    [1, { second: 1, after: 1 }],
    [7, { third: 1, after: 1 }],
    [-2, { first: 1, after: 1 }],
    [0.5, { after: 1 }],
  ])("runs the commands of the choice %j", async (answer, expected) => {
    const { host } = createRecordingHost({ showChoices: async () => answer });
    expect(await marks([choices, mark("after")], { host })).toEqual(expected);
  });

  it.each([
    ["victory", { after: 1 }],
    ["defeat", { after: 1 }],
    ["escape", {}],
  ])("continues after a battle unless the player escapes: %s", async (outcome, expected) => {
    const { host } = createRecordingHost({ startBattle: async () => outcome });
    const battle: EventCommand = { type: "startBattle", enemyIds: ["e"], battleMode: "on-map" };
    // The battle is inside a branch, so the empty tally after "escape" shows that the whole event
    // ends, not just the branch.
    expect(await marks([branch(battle), mark("after")], { host })).toEqual(expected);
  });
});

describe("limits", () => {
  const comments = (length: number): EventCommand[] =>
    Array.from({ length }, () => ({ type: "comment", text: "" }));
  // Each common event calls the next one and the last gives the mark: `chain(3)` has `c1` call
  // `c2`, `c2` call `c3`, and `c3` mark "end". The length is thus the call depth.
  const chain = (length: number) =>
    Array.from({ length }, (_, index) =>
      commonEvent(`c${index + 1}`, ...(index + 1 < length ? [call(`c${index + 2}`)] : [mark("end")])),
    );
  // Makes exactly `times` jumps. With 1000, the count reaches 1000 and still jumps, because the
  // condition asks for more; at 1001 the event exits.
  const jumpBack = (times: number): EventCommand[] => [
    label("back"),
    count,
    {
      type: "conditional",
      condition: { type: "variable", variableId: "count", operator: ">", value: times },
      thenCommands: [{ type: "exitEvent" }],
      elseCommands: [],
    },
    jump("back"),
  ];

  it("runs up to each limit", async () => {
    // Created here instead of in `marks`, because the test has to read `executedCommands`
    // afterwards.
    const interpreter = new EventInterpreter(createEventState());
    await interpreter.run(comments(10_000));
    expect(interpreter.executedCommands).toBe(10_000);
    expect(await marks([call("c1")], { commonEvents: chain(32) })).toEqual({ end: 1 });
    // There's nothing to compare: the test passes if the thousandth jump doesn't make the run
    // reject.
    await marks(jumpBack(1000));
  });

  // The title of each case is also its expected message. The cases go one step past the limits
  // tested above, such as 10001 commands or 33 nested calls. The two messages about label jumps
  // differ because one jump is in the same list as its label, while the other comes out of a
  // branch.
  it.each<[string, EventCommand[], Setting]>([
    ["Event command limit (10000) exceeded. Check for an infinite loop.", comments(10_001), {}],
    [
      "Event command limit (2000) exceeded. Check for an infinite loop.",
      comments(2001),
      { options: { maximumCommands: 2000 } },
    ],
    ['Label jumps exceeded 1000 in one command list; "back" is looping.', jumpBack(1001), {}],
    [
      "Label jumps exceeded 1000 in one command list; a label is looping.",
      [label("back"), branch(jump("back"))],
      {},
    ],
    [
      `Common event call depth exceeded (32). Call stack: ${chain(33)
        .map(({ id }) => id)
        .join(" → ")}`,
      [call("c1")],
      { commonEvents: chain(33) },
    ],
    [
      "Recursive common event call detected: a → b → a",
      [call("a")],
      { commonEvents: [commonEvent("a", call("b")), commonEvent("b", call("a"))] },
    ],
    ['Common event "gone" does not exist.', [call("gone")], {}],
  ])("%s", async (message, commands, setting) => {
    // Turns the rejection into its message, so that `toBe` compares the entire text; `toThrow`
    // would accept a part of it. If the run succeeded by mistake, the tally would arrive here and
    // fail the comparison.
    const failure = marks(commands, setting).catch((error: Error) => error.message);
    expect(await failure).toBe(message);
  });

  it("counts label jumps from zero in every execution of a list", async () => {
    // 800 jumps in each of two passes: more than the limit in total, but each pass stays below it.
    const reset: EventCommand = { type: "setVariable", variableId: "count", operation: "set", value: 0 };
    // The reset comes before the label, so that it runs once per pass and the jumps don't repeat
    // it.
    const pass = [reset, label("back"), count, mark("a")];
    const again: EventCommand = {
      type: "conditional",
      condition: { type: "variable", variableId: "count", operator: "<=", value: 800 },
      thenCommands: [jump("back")],
      elseCommands: [],
    };
    // In each pass the counts 1 to 800 jump back and 801 doesn't, which makes 801 marks and 800
    // jumps. Two passes give 1602 marks.
    expect(await marks([loop([...pass, again], 2)])).toEqual({ a: 1602 });
  });
});

describe("waiting and cancelling", () => {
  it("stops a cancelled run before the command after a wait", async () => {
    const state = createEventState();
    const interpreter = new EventInterpreter(state);
    // Not awaited, so that `cancel` comes while the run is still busy with the wait.
    const run = interpreter.run([mark("a"), { type: "wait", durationMs: 0 }, mark("x")]);
    interpreter.cancel();
    await expect(run).rejects.toThrow("Event execution was cancelled.");
    // Cancelling undoes nothing: `a` was given before the wait and stays, while `x` was not
    // reached.
    expect(state.inventory).toEqual({ a: 1 });
    // The next run counts its commands from zero.
    await interpreter.run([mark("a")], "next");
    expect(interpreter.currentEventId).toBe("next");
    // The cancel applied only to the earlier run. The same interpreter can be used again, and the
    // count doesn't include the commands from before.
    expect(interpreter.executedCommands).toBe(1);
  });

  it("completes if no command follows the wait", async () => {
    const interpreter = new EventInterpreter(createEventState());
    // The cancel takes effect before the next command. As the wait is the last one, there's
    // nothing left to stop and the run resolves.
    const run = interpreter.run([{ type: "wait", durationMs: 0 }]);
    interpreter.cancel();
    await expect(run).resolves.toBeDefined();
  });

  it("doesn't change the state if the player answers after a cancel", async () => {
    const state = createEventState();
    const { host, calls } = createRecordingHost({
      promptNumber: async () => 42,
      promptName: async () => "Rolf",
    });
    const questions: EventCommand[] = [
      { type: "numberInput", variableId: "v", digits: 2 },
      { type: "nameInput", actorId: "a", maximumLength: 9 },
    ];
    // Each question gets its own run. In a shared one, the first cancel would stop the event
    // before the second question.
    for (const question of questions) {
      const interpreter = new EventInterpreter(state, [], host);
      const run = interpreter.run([question]);
      interpreter.cancel();
      await run;
    }
    expect(state.variables).toEqual({});
    // Both prompts were shown, but neither `onVariableChanged` nor `changeName` followed, so the
    // late answers 42 and "Rolf" were dropped.
    expect(calls.map(([member]) => member)).toEqual(["promptNumber", "promptName"]);
  });
});
