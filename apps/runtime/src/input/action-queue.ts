export const HOTBAR_ACTIONS = ["quick1", "quick2", "quick3", "quick4"] as const;
/** Actions that start with a single press. */
export const QUEUED_ACTIONS = ["interact", "attack", "ranged", "dodge", "switch", ...HOTBAR_ACTIONS] as const;
export type QueuedAction = (typeof QUEUED_ACTIONS)[number];

const FRESH_MS = 200;

/** Buffers presses until the next frame, because a tap is often shorter than a frame. */
export class ActionQueue {
  readonly #entries: { action: QueuedAction; at: number }[] = [];
  readonly #now: () => number;
  readonly #taken = new Set<QueuedAction>();

  constructor(now: () => number = () => performance.now()) {
    this.#now = now;
  }

  push(action: QueuedAction): void {
    this.#entries.push({ action, at: this.#now() });
  }

  /**
   * Returns the recent presses, each action once, or none while an event runs. The returned set is valid until the
   * next call.
   */
  take(busy: boolean): ReadonlySet<QueuedAction> {
    this.#taken.clear();
    if (this.#entries.length === 0) return this.#taken;
    const oldest = this.#now() - FRESH_MS;
    for (const { action, at } of this.#entries) if (!busy && at >= oldest) this.#taken.add(action);
    this.clear();
    return this.#taken;
  }

  clear(): void {
    this.#entries.length = 0;
  }
}
