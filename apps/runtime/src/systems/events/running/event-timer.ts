import type { GameWorld } from "../../../core/game-world";
import type { RuntimeState } from "../../../core/runtime-state";

type TimerWorld = Pick<GameWorld, "timerSecondsLeft" | "timerElapsedMs">;

/** The countdown that events start and check. It triggers nothing when it ends. */
export class EventTimer {
  readonly #world: TimerWorld;
  readonly #state: Pick<RuntimeState, "timerSeconds">;
  readonly #onChange: () => void;

  constructor(world: TimerWorld, state: Pick<RuntimeState, "timerSeconds">, onChange: () => void) {
    this.#world = world;
    this.#state = state;
    this.#onChange = onChange;
  }

  start(seconds: number): void {
    this.#world.timerElapsedMs = 0;
    this.#show(seconds);
  }

  stop(): void {
    this.#show(undefined);
  }

  tick(deltaMs: number): void {
    const world = this.#world;
    if (world.timerSecondsLeft === undefined) return;
    world.timerElapsedMs += deltaMs;
    if (world.timerElapsedMs < 1000) return;
    const seconds = Math.floor(world.timerElapsedMs / 1000);
    world.timerElapsedMs -= seconds * 1000;
    const left = world.timerSecondsLeft - seconds;
    this.#show(left > 0 ? left : undefined);
  }

  #show(seconds: number | undefined): void {
    this.#world.timerSecondsLeft = seconds;
    if (seconds === undefined) delete this.#state.timerSeconds;
    else this.#state.timerSeconds = seconds;
    this.#onChange();
  }
}
