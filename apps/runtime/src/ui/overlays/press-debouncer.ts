/** After a pause of this length, the player has noticed what is on the screen. */
const PAUSE_MS = 350;
/**
 * In battle, players also pause between two attacks. That pause depends on the weapon and varies a little, so the
 * required pause is longer.
 */
const PAUSE_IN_BATTLE = { leastMs: 700, attackIntervals: 1.5 } as const;
/** After this time, every press counts. It is longer in battle, where players notice new dialogs later. */
const LONGEST_MS = { usual: 1200, inBattle: 2500 } as const;

/**
 * Debounces presses after a dialog has opened. Early presses were meant for the battle or for the previous text, so
 * they are ignored until the player has paused.
 */
export class PressDebouncer {
  readonly #pauseMs: number;
  readonly #longestMs: number;
  readonly #openedAt: number;
  #lastAt: number;
  #over = false;

  /** `attackIntervalMs` is the time between the last two attacks, if the player was fighting a moment ago. */
  constructor(now = performance.now(), attackIntervalMs?: number, followsDefeat = false) {
    const isInBattle = attackIntervalMs !== undefined;
    const { leastMs, attackIntervals } = PAUSE_IN_BATTLE;
    this.#pauseMs = isInBattle ? Math.max(leastMs, attackIntervals * attackIntervalMs) : PAUSE_MS;
    this.#longestMs = isInBattle && !followsDefeat ? LONGEST_MS.inBattle : LONGEST_MS.usual;
    this.#openedAt = now;
    this.#lastAt = now;
  }

  shouldIgnorePress(now = performance.now()): boolean {
    this.#over ||= now - this.#lastAt >= this.#pauseMs || now - this.#openedAt >= this.#longestMs;
    this.#lastAt = now;
    return !this.#over;
  }
}
