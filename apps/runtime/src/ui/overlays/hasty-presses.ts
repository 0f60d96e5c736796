/** Who pauses this long has looked up from what he was doing. */
const PAUSE_MS = 350;
/** By now whoever still presses means it. */
const LONGEST_MS = 1200;

/**
 * Keeps presses from something that has just come up. They were meant for the fight, or for the line before: a press
 * counts only once the player has paused.
 */
export class HastyPresses {
  readonly #openedAt: number;
  #lastAt: number;
  #over = false;

  constructor(now = performance.now()) {
    this.#openedAt = now;
    this.#lastAt = now;
  }

  /** True: the press was made in haste, and nothing may come of it. */
  holdsBack(now = performance.now()): boolean {
    this.#over ||= now - this.#lastAt >= PAUSE_MS || now - this.#openedAt >= LONGEST_MS;
    this.#lastAt = now;
    return !this.#over;
  }
}
