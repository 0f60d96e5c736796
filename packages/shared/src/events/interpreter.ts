/*
 * Walks a list of event commands in order and applies each to one shared state object, while the
 * host supplies battles, choices and effects. Control starts in run, which resets the per-run
 * fields and hands the list to executeCommands; branches, loops and common events call
 * executeCommands again with their own lists. Breaks, exits and jumps travel as a signal in a
 * field: each list or loop on the way out either clears it or returns with it still set. Limits on
 * commands, call depth, passes and jumps stop events that would never end.
 */
import type { CommandOfType, EventCommand } from "../model/commands";
import type { CommonEvent } from "../model/common-events";
import type { EventCondition } from "../model/conditions";
import { conditionHolds } from "./conditions";
import type { EventHost } from "./host";
import type { FlowCommand } from "./host-commands";
import type { EventState } from "./state";
import { runCommand } from "./state-commands";

export interface InterpreterOptions {
  /** The most commands that one run may start. The next one throws. */
  maximumCommands: number;
  /** The deepest nesting of common-event calls. */
  maximumCallDepth: number;
  /** The most passes of a loop, and the most label jumps in one execution of a command list. */
  maximumLoopIterations: number;
  /** Called before each command. If it returns a promise, the command waits for it. If it throws, the run ends. */
  beforeCommand(command: EventCommand): Promise<void> | void;
}

/**
 * With these values the 10,000th command still starts and the 10,001st throws.
 */
export const DEFAULT_OPTIONS: Readonly<InterpreterOptions> = {
  maximumCommands: 10_000,
  maximumCallDepth: 32,
  maximumLoopIterations: 1000,
  beforeCommand: () => {},
};

/** A signal leaves nested command lists until one of them handles it. */
type Signal = { kind: "break" } | { kind: "exit" } | { kind: "jump"; label: string };

/**
 * Searches only the given list, not the lists nested in its commands. Returns -1 if there is no
 * match; of two labels with the same name, the first wins.
 */
export function labelIndex(commands: readonly EventCommand[], name: string): number {
  return commands.findIndex((command) => command.type === "label" && command.name === name);
}

function callStackText(callStack: readonly string[]): string {
  return callStack.join(" → ");
}

/** Runs the commands of an event, one run at a time. Changes the caller's state in place. */
export class EventInterpreter {
  readonly #state: EventState;
  readonly #host: EventHost;
  readonly #options: InterpreterOptions;
  readonly #commonEvents: ReadonlyMap<string, CommonEvent>;
  /**
   * Counts across nested lists and common events, comments and labels included, so even a loop
   * over nothing but comments reaches the limit.
   */
  #executedCommands = 0;
  #cancelled = false;
  /**
   * Set by a command and looked at as soon as that command has finished. While it is set, no
   * further command may start until a list or loop has cleared it.
   */
  #signal: Signal | undefined;
  #eventId: string | undefined;
  /** The map where the run started. The event may have moved the player to a different map since. */
  #homeMapId: string | undefined;

  constructor(
    state: EventState,
    commonEvents: readonly CommonEvent[] = [],
    hooks: EventHost = {},
    options: Partial<InterpreterOptions> = {},
  ) {
    this.#state = state;
    this.#host = hooks;
    this.#options = { ...DEFAULT_OPTIONS, ...options };
    // If two common events share an id, the later one replaces the earlier.
    this.#commonEvents = new Map(commonEvents.map((event) => [event.id, event]));
  }

  get executedCommands(): number {
    return this.#executedCommands;
  }

  /** The event of the current run, or of the last one. */
  get currentEventId(): string | undefined {
    return this.#eventId;
  }

  /**
   * Resolves to the same state object that the constructor received. If a command throws, the
   * changes made before it stay.
   */
  async run(commands: readonly EventCommand[], eventId?: string): Promise<EventState> {
    this.#executedCommands = 0;
    this.#cancelled = false;
    this.#signal = undefined;
    this.#eventId = eventId;
    // Taken before the first command, because a transfer overwrites currentMapId and the event's
    // own self switches must still be found under the starting map.
    this.#homeMapId = this.#state.currentMapId;
    await this.executeCommands(commands, 0, []);
    const signal = this.#takeSignal();
    // A jump that gets this far matched no label in the lists it passed through. A leftover break
    // or exit simply ends the run, so a break outside a loop acts like an exit.
    if (signal?.kind === "jump") throw new Error(`No label named "${signal.label}" in this event.`);
    return this.#state;
  }

  /** Cancels the run before its next command. A command that is still waiting finishes, but changes nothing. */
  cancel(): void {
    this.#cancelled = true;
  }

  /**
   * Without a contextEventId, the condition is judged for the event of the current run, and self
   * switches can be looked up on its starting map.
   */
  evaluateCondition(condition: EventCondition, contextEventId = this.#eventId): boolean {
    return conditionHolds(condition, this.#state, contextEventId, this.#host, this.#homeMapId);
  }

  #assertGoesOn(): void {
    if (this.#cancelled) throw new Error("Event execution was cancelled.");
  }

  /**
   * Counts the command before comparing, so executedCommands includes the one that exceeded the
   * limit.
   */
  assertCanExecute(): void {
    this.#assertGoesOn();
    this.#executedCommands += 1;
    const { maximumCommands } = this.#options;
    if (this.#executedCommands > maximumCommands) {
      throw new Error(`Event command limit (${maximumCommands}) exceeded. Check for an infinite loop.`);
    }
  }

  /**
   * Returns normally in two cases: the list is finished, or a signal is set that this list can't
   * handle. Callers must therefore check the signal afterwards. Only common-event calls raise
   * callDepth; branches and loops pass it on unchanged.
   */
  async executeCommands(
    commands: readonly EventCommand[],
    callDepth: number,
    callStack: readonly string[],
  ): Promise<void> {
    const { maximumCallDepth } = this.#options;
    if (callDepth > maximumCallDepth) {
      throw new Error(
        `Common event call depth exceeded (${maximumCallDepth}). Call stack: ${callStackText(callStack)}`,
      );
    }
    let jumps = 0;
    for (let index = 0; index < commands.length; index += 1) {
      const command = commands[index]!;
      this.assertCanExecute();
      const delay = this.#options.beforeCommand(command);
      if (delay) {
        await delay;
        // The run may have been cancelled during the pause, and the command must not start then.
        this.#assertGoesOn();
      }
      const completion = this.#start(command, callDepth, callStack);
      // If there is nothing to wait for, the next command starts synchronously.
      if (completion !== undefined) await completion;

      if (this.#signal === undefined) continue;
      if (this.#signal.kind !== "jump") return;
      // A label is looked for in the list where the jump happened, then in each enclosing list,
      // including those of a calling common event. This lets a jump leave a loop or branch, but
      // not enter one.
      const target = labelIndex(commands, this.#signal.label);
      if (target < 0) return;
      this.#signal = undefined;
      jumps += 1;
      this.#assertMayJump(jumps, command);
      // The loop's own increment then skips the label: with the label at index 2, the next command
      // is the one at index 3.
      index = target;
    }
  }

  #assertMayJump(jumps: number, command: EventCommand): void {
    const { maximumLoopIterations } = this.#options;
    if (jumps <= maximumLoopIterations) return;
    // The jump may have come from a nested list. The command here is then the loop, branch or call
    // that contained it, and the label's name is no longer known.
    const label = command.type === "jumpToLabel" ? `"${command.name}"` : "a label";
    throw new Error(
      `Label jumps exceeded ${maximumLoopIterations} in one command list; ${label} is looping.`,
    );
  }

  #takeSignal(): Signal | undefined {
    const signal = this.#signal;
    this.#signal = undefined;
    return signal;
  }

  /** Starts a command. Returns what to wait for before the next one, or undefined. */
  #start(command: EventCommand, callDepth: number, callStack: readonly string[]): unknown {
    switch (command.type) {
      case "comment":
      case "label":
        return;
      case "breakLoop":
        this.#signal = { kind: "break" };
        return;
      case "exitEvent":
        this.#signal = { kind: "exit" };
        return;
      case "jumpToLabel":
        this.#signal = { kind: "jump", label: command.name };
        return;
      case "wait":
        // Cancelling doesn't shorten the timer; the check before the next command ends the run
        // once it has elapsed.
        return new Promise((resolve) => setTimeout(resolve, command.durationMs));
      case "conditional":
      case "showChoices":
      case "loop":
      case "whileLoop":
      case "callCommonEvent":
        return this.#runNested(command, callDepth, callStack);
      case "gameOver":
      case "returnToTitle":
      case "startBattle":
        return this.#leave(command);
      default:
        return runCommand(command, this.#context());
    }
  }

  #context() {
    return {
      state: this.#state,
      host: this.#host,
      eventId: this.#eventId,
      homeMapId: this.#homeMapId,
      // A function rather than a value, so that a command that has been waiting sees a
      // cancellation made after it started.
      isCancelled: () => this.#cancelled,
    };
  }

  async #leave(command: CommandOfType<"gameOver" | "returnToTitle" | "startBattle">): Promise<void> {
    if (command.type === "startBattle") {
      const outcome = await this.#host.startBattle?.(command.enemyIds, command.battleMode);
      // Any other outcome, or a host without battles, lets the event continue after the battle.
      if (outcome !== "escape") return;
    } else {
      await this.#host[command.type]?.();
    }
    // Set after the host has finished. A game over or return to the title ends the event even if
    // the host has no handler for it.
    this.#signal = { kind: "exit" };
  }

  async #runNested(
    command: Extract<
      FlowCommand,
      { type: "conditional" | "showChoices" | "loop" | "whileLoop" | "callCommonEvent" }
    >,
    callDepth: number,
    callStack: readonly string[],
  ): Promise<void> {
    switch (command.type) {
      case "conditional": {
        const holds = this.evaluateCondition(command.condition);
        return this.executeCommands(
          holds ? command.thenCommands : command.elseCommands,
          callDepth,
          callStack,
        );
      }
      case "showChoices": {
        const texts = command.choices.map(({ text }) => text);
        // Without an answer, the first choice is taken.
        const answer = (await this.#host.showChoices?.(command.prompt, texts)) ?? 0;
        // Keeps the answer within the list: with three choices, 5 becomes 2 and -1 becomes 0. With
        // no choices the position is -1, which finds nothing, so an empty list runs.
        const position = Math.min(Math.max(answer, 0), command.choices.length - 1);
        return this.executeCommands(command.choices[position]?.commands ?? [], callDepth, callStack);
      }
      case "callCommonEvent":
        return this.#callCommonEvent(command.commonEventId, callDepth, callStack);
      default:
        return this.#loop(command, callDepth, callStack);
    }
  }

  async #loop(
    command: CommandOfType<"loop" | "whileLoop">,
    callDepth: number,
    callStack: readonly string[],
  ): Promise<void> {
    // The smaller limit applies: 5 in the command and 1000 in the options give at most 5 passes.
    // Reaching it ends the loop quietly, and the event goes on after it.
    const limit = Math.min(command.maximumIterations, this.#options.maximumLoopIterations);
    for (let pass = 0; ; pass += 1) {
      if (command.type === "whileLoop" && !this.evaluateCondition(command.condition)) return;
      if (pass >= limit) return;
      await this.executeCommands(command.commands, callDepth, callStack);
      // A break ends here, so only the innermost loop stops. An exit or jump stays set and leaves
      // this loop for the enclosing list to handle.
      if (this.#signal?.kind === "break") this.#signal = undefined;
      else if (this.#signal === undefined) continue;
      return;
    }
  }

  async #callCommonEvent(id: string, callDepth: number, callStack: readonly string[]): Promise<void> {
    // A new array for each call, so calling the same event twice in a row is allowed. Only an
    // event that is still running counts as recursion, as in A → B → A.
    const called = [...callStack, id];
    if (callStack.includes(id)) {
      throw new Error(`Recursive common event call detected: ${callStackText(called)}`);
    }
    const event = this.#commonEvents.get(id);
    if (!event) throw new Error(`Common event "${id}" does not exist.`);
    await this.executeCommands(event.commands, callDepth + 1, called);
  }
}
