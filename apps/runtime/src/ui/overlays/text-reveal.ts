const LETTERS = new Intl.Segmenter(undefined, { granularity: "grapheme" });

/**
 * Types a text letter by letter, by the time that has passed rather than by ticks: a slow frame shows two letters
 * instead of losing one. The letters still to come take up their place already, so that no word jumps to the next line
 * while it is written.
 */
export class TextReveal {
  readonly #target: HTMLElement;
  readonly #onShown: () => void;
  #text = "";
  #frame = 0;

  constructor(target: HTMLElement, onShown: () => void) {
    this.#target = target;
    this.#onShown = onShown;
  }

  get running(): boolean {
    return this.#frame !== 0;
  }

  /** `charactersPerSecond` 0 shows the whole text at once. */
  start(text: string, charactersPerSecond: number): void {
    this.stop();
    this.#text = text;
    if (charactersPerSecond <= 0) {
      this.#show(text.length);
      return;
    }
    const ends = Array.from(LETTERS.segment(text), ({ index, segment }) => index + segment.length);
    const startedAt = performance.now();
    let shown = -1;
    const step = () => {
      const due = Math.floor(((performance.now() - startedAt) / 1000) * charactersPerSecond);
      const letters = Math.min(due, ends.length);
      this.#frame = letters < ends.length ? requestAnimationFrame(step) : 0;
      if (letters !== shown) this.#show(ends[letters - 1] ?? 0);
      shown = letters;
    };
    step();
  }

  /** Shows the rest at once. False: nothing was left to show. */
  complete(): boolean {
    if (this.#frame === 0) return false;
    this.stop();
    this.#show(this.#text.length);
    return true;
  }

  stop(): void {
    cancelAnimationFrame(this.#frame);
    this.#frame = 0;
  }

  #show(length: number): void {
    this.#target.textContent = this.#text.slice(0, length);
    this.#target.dataset.toCome = this.#text.slice(length);
    // Read out once it is whole, not letter by letter.
    this.#target.ariaBusy = String(this.running);
    this.#onShown();
  }
}
