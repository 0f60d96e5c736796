import { openTextPage, type TextPage } from "./text-pages";

const LETTERS = new Intl.Segmenter(undefined, { granularity: "grapheme" });

/**
 * The typewriter effect: shows a text letter by letter, up to a full box, and continues when the player turns the
 * page. It uses the elapsed time, so that a slow frame shows two letters instead of losing one. Letters that are
 * still hidden already take up their space, so that no word jumps to the next line.
 */
export class TextReveal {
  readonly #box: HTMLElement;
  /** The window's size can change while a text is shown. */
  readonly #sizes = new ResizeObserver(() => {
    // Text that the browser has translated has a different size. Writing the text again would start an endless loop
    // of translations.
    if (this.#text.startsWith(this.#box.textContent)) this.#openPage(this.#page.start);
  });
  #text = "";
  /** The index after each letter in the text. */
  #letterEnds: readonly number[] = [];
  /** 0: each page appears at once. */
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

  /** Shows the whole text at once and without pages. If it doesn't fit, players scroll. */
  showWhole(text: string): void {
    this.#take(text);
    this.#show(this.#letterEnds.length);
    this.#box.scrollTop = 0;
  }

  /** Shows the rest of the page at once. Returns false if all of it is already visible. */
  complete(): boolean {
    if (this.#frame === 0) return false;
    this.#endTyping();
    this.#show(this.#page.end);
    return true;
  }

  /** Returns false if there are no more pages. */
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
