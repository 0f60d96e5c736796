import { openTextPage, type TextPage } from "./text-pages";

const LETTERS = new Intl.Segmenter(undefined, { granularity: "grapheme" });

/**
 * Types a text letter by letter, as far as its box has room, and goes on when the player turns the page. It goes by the
 * time that has passed rather than by ticks: a slow frame shows two letters instead of losing one. The letters still to
 * come take up their place already, so that no word jumps to the next line while it is written.
 */
export class TextReveal {
  readonly #box: HTMLElement;
  /** The window may take another shape while somebody speaks. */
  readonly #sizes = new ResizeObserver(() => {
    // What the browser has translated takes other room; written anew, it would be translated for ever.
    if (this.#text.startsWith(this.#box.textContent)) this.#openPage(this.#page.start);
  });
  #text = "";
  /** Where each letter ends in the text. */
  #letterEnds: readonly number[] = [];
  /** 0: each page at once. */
  #charactersPerSecond = 0;
  #shown = 0;
  #page: TextPage = { start: 0, end: 0, next: 0 };
  #frame = 0;

  constructor(box: HTMLElement) {
    this.#box = box;
  }

  start(text: string, charactersPerSecond: number): void {
    this.#take(text);
    this.#charactersPerSecond = charactersPerSecond;
    this.#shown = 0;
    this.#openPage(0);
    this.#sizes.observe(this.#box);
  }

  /** At once and without pages: what has no room is scrolled to. */
  showWhole(text: string): void {
    this.#take(text);
    this.#show(this.#letterEnds.length);
    this.#box.scrollTop = 0;
  }

  /** Shows the rest of the page at once. False: nothing was left to show on it. */
  complete(): boolean {
    if (this.#frame === 0) return false;
    this.#endTyping();
    this.#show(this.#page.end);
    return true;
  }

  /** False: the text has ended. */
  turnPage(): boolean {
    if (this.#page.end === this.#letterEnds.length) return false;
    this.#openPage(this.#page.next);
    return true;
  }

  stop(): void {
    this.#sizes.disconnect();
    this.#endTyping();
  }

  #take(text: string): void {
    this.stop();
    this.#text = text;
    this.#letterEnds = Array.from(LETTERS.segment(text), ({ index, segment }) => index + segment.length);
  }

  #endTyping(): void {
    cancelAnimationFrame(this.#frame);
    this.#frame = 0;
  }

  #openPage(start: number): void {
    this.#endTyping();
    this.#write(this.#letterEnds.length);
    this.#page = openTextPage(this.#box, this.#letterEnds, start);
    this.#type();
  }

  #type(): void {
    const { end } = this.#page;
    const before = Math.min(this.#shown, end);
    const startedAt = performance.now();
    const step = () => {
      const typed = Math.floor(((performance.now() - startedAt) / 1000) * this.#charactersPerSecond);
      const due = this.#charactersPerSecond > 0 ? before + typed : end;
      this.#frame = due < end ? requestAnimationFrame(step) : 0;
      this.#show(Math.min(due, end));
    };
    step();
  }

  #show(letters: number): void {
    this.#shown = letters;
    this.#write(letters);
  }

  #write(letters: number): void {
    const length = this.#letterEnds[letters - 1] ?? 0;
    this.#box.textContent = this.#text.slice(0, length);
    this.#box.dataset.toCome = this.#text.slice(length);
  }
}
