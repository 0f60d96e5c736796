/** Who pauses this long has looked up from what he was doing. */
const PAUSE_MS = 350;
/** A fighter pauses between two blows, as his weapon makes him, and never quite as long each time. */
const PAUSE_IN_FIGHT = { leastMs: 700, blows: 1.5 } as const;
/** By now whoever still presses means it. Who fights sees later that something else has begun. */
const LONGEST_MS = { usual: 1200, inFight: 2500 } as const;

/**
 * Keeps presses from something that has just come up. They were meant for the fight, or for the line before: a press
 * counts only once the player has paused.
 */
export class PressDebouncer {
  readonly #pauseMs: number;
  readonly #longestMs: number;
  readonly #openedAt: number;
  #lastAt: number;
  #over = false;

  /** `betweenBlowsMs`: of a player who was fighting a moment ago. */
  constructor(now = performance.now(), betweenBlowsMs?: number) {
    const isInFight = betweenBlowsMs !== undefined;
    const { leastMs, blows } = PAUSE_IN_FIGHT;
    this.#pauseMs = isInFight ? Math.max(leastMs, blows * betweenBlowsMs) : PAUSE_MS;
    this.#longestMs = isInFight ? LONGEST_MS.inFight : LONGEST_MS.usual;
    this.#openedAt = now;
    this.#lastAt = now;
  }

  /** True: the press was made in haste, and nothing may come of it. */
  holdsBack(now = performance.now()): boolean {
    this.#over ||= now - this.#lastAt >= this.#pauseMs || now - this.#openedAt >= this.#longestMs;
    this.#lastAt = now;
    return !this.#over;
  }
}
