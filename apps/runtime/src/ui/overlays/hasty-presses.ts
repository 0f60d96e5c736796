/** Who pauses this long has looked up from what he was doing. */
const PAUSE_MS = 350;
/** A fighter pauses between two blows, as his weapon makes him. */
const PAUSE_IN_FIGHT_MS = 700;
/** By now whoever still presses means it. */
const LONGEST_MS = 1200;

/**
 * Keeps presses from something that has just come up. They were meant for the fight, or for the line before: a press
 * counts only once the player has paused.
 */
export class HastyPresses {
  readonly #pauseMs: number;
  readonly #openedAt: number;
  #lastAt: number;
  #over = false;

  constructor(isInFight = false, now = performance.now()) {
    this.#pauseMs = isInFight ? PAUSE_IN_FIGHT_MS : PAUSE_MS;
    this.#openedAt = now;
    this.#lastAt = now;
  }

  /** True: the press was made in haste, and nothing may come of it. */
  holdsBack(now = performance.now()): boolean {
    this.#over ||= now - this.#lastAt >= this.#pauseMs || now - this.#openedAt >= LONGEST_MS;
    this.#lastAt = now;
    return !this.#over;
  }
}
