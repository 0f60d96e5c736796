export type QueuedAction =
  "interact" | "attack" | "ranged" | "dodge" | "switch" | "quick1" | "quick2" | "quick3" | "quick4";

/** Physical key → what a press of it asks for. */
export const ACTION_BY_KEY_CODE: ReadonlyMap<string, QueuedAction> = new Map([
  ["KeyE", "interact"],
  ["Enter", "interact"],
  ["NumpadEnter", "interact"],
  ["Space", "attack"],
  ["KeyZ", "attack"],
  ["KeyQ", "ranged"],
  ["KeyR", "dodge"],
  ["Tab", "switch"],
  ["Digit1", "quick1"],
  ["Digit2", "quick2"],
  ["Digit3", "quick3"],
  ["Digit4", "quick4"],
]);

export const HOTBAR_ACTIONS: readonly QueuedAction[] = ["quick1", "quick2", "quick3", "quick4"];

const FRESH_MS = 200;

/** Presses wait here for the next frame: a tap is often shorter than one. */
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

  /** The fresh presses, each action once; none while an event runs. The set is good until the next call. */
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
