import { type Area, coversHero, type Size, type StandingHero } from "../covered-hero";
import { element } from "../element";

export type ToastKind = "info" | "success" | "error";

export interface ToastOptions {
  /** Waits until nothing else has the player's attention, and until there is room. */
  isNews?: boolean;
  /** Takes the place of earlier notices about the same, save for those that say something of their own. */
  topic?: string;
  saysMore?: boolean;
  /** Ticks off what would else read like an order. */
  isDone?: boolean;
  /** Won't be true for long. */
  isBrief?: boolean;
}

const SHOWN_MS = 2200;
/** Whoever is told that something has failed has to understand what, and what is left. */
const FAILURE_SHOWN_MS = 3 * SHOWN_MS;
/** Whoever reads several notices comes later to the newer ones. */
const SHOWN_MS_FOR_EACH_OTHER = 600;
const GAP_PIXELS = 4;
const COVERS_HERO = "runtime-toast--covers-hero";
/** From the upper edge to the first notice, as in the style sheet. */
const MARGIN_PIXELS = 18;
/** The share of the picture that news may cover. */
const ROOM_FOR_NEWS = 1 / 4;

/** Short notices over the game: the newest uppermost, those before it below while their time lasts. */
export class Toasts {
  readonly #root: HTMLElement;
  /** With the timers that end them, the oldest first. */
  readonly #shown = new Map<HTMLElement, number>();
  /** Where each of them is, in shares of the picture. */
  readonly #areas = new Map<HTMLElement, Area>();
  #news: HTMLElement[] = [];
  #columnHeight = 0;
  #whenRead: (() => void) | undefined;

  constructor(root: HTMLElement) {
    this.#root = root;
  }

  show(
    message: string,
    kind: ToastKind,
    { isNews, topic, saysMore, isDone, isBrief }: ToastOptions = {},
  ): void {
    const toast = element("div", `runtime-toast runtime-toast--${kind}`, message);
    toast.setAttribute("role", kind === "error" ? "alert" : "status");
    if (isDone) toast.dataset.done = "true";
    if (kind === "error" && !isBrief) toast.dataset.stays = "true";
    const isOutdated = (other: HTMLElement) =>
      (topic !== undefined && other.dataset.topic === topic) ||
      // What is said again and again fills no column.
      (other.className === toast.className && other.textContent === message);
    this.#news = this.#news.filter((other) => !isOutdated(other));
    for (const other of [...this.#shown.keys()].filter(isOutdated)) this.#takeAway(other);
    if (topic && !saysMore) toast.dataset.topic = topic;
    if (isNews) this.#news.push(toast);
    else this.#put(toast);
    this.#stack();
    if (this.#whenRead) this.showNews();
  }

  /** For every moment at which the player can take news in. */
  showNews(): void {
    while (this.#news.length > 0 && this.#columnHeight < this.#root.clientHeight * ROOM_FOR_NEWS) {
      this.#put(this.#news.shift()!);
      this.#stack();
    }
  }

  get hasNews(): boolean {
    return this.#news.length > 0;
  }

  /** For whoever is about to leave the game: nothing when there is nothing to read. A game that has ended isn't left. */
  untilRead(): Promise<void> | undefined {
    this.showNews();
    if (this.#shown.size === 0) return undefined;
    return new Promise((resolve) => {
      this.#whenRead = resolve;
    });
  }

  refit(): void {
    this.#stack();
  }

  /** Turns notices pale while they cover the hero, as the health bar. `picture`: the size in which his place is given. */
  showHero(hero: Readonly<StandingHero>, picture: Readonly<Size>): void {
    for (const [toast, { left, top, right, bottom }] of this.#areas) {
      const area = {
        left: left * picture.width,
        top: top * picture.height,
        right: right * picture.width,
        bottom: bottom * picture.height,
      };
      const { classList } = toast;
      classList.toggle(COVERS_HERO, coversHero(area, hero, picture, classList.contains(COVERS_HERO)));
    }
  }

  clear(): void {
    this.forgetNews();
    for (const toast of [...this.#shown.keys()]) this.#takeAway(toast);
    this.#stack();
  }

  /** What has not been said yet is about a game that is over. */
  forgetNews(): void {
    this.#news = [];
    this.#whenRead = undefined;
  }

  #put(toast: HTMLElement): void {
    this.#root.append(toast);
    const shownMs = toast.dataset.stays ? FAILURE_SHOWN_MS : SHOWN_MS;
    const durationMs = shownMs + this.#shown.size * SHOWN_MS_FOR_EACH_OTHER;
    const end = () => {
      this.#takeAway(toast);
      this.#stack();
      if (!this.#whenRead) return;
      this.showNews();
      if (this.#shown.size === 0) this.#whenRead();
    };
    this.#shown.set(toast, window.setTimeout(end, durationMs));
  }

  #takeAway(toast: HTMLElement): void {
    window.clearTimeout(this.#shown.get(toast));
    this.#shown.delete(toast);
    this.#areas.delete(toast);
    toast.remove();
  }

  #stack(): void {
    const { clientWidth, clientHeight } = this.#root;
    const lowest = clientHeight - MARGIN_PIXELS;
    let top = 0;
    for (const toast of [...this.#shown.keys()].reverse()) {
      const { offsetLeft, offsetWidth, offsetHeight } = toast;
      // The oldest make room where the picture ends.
      if (top > 0 && MARGIN_PIXELS + top + offsetHeight > lowest) {
        this.#takeAway(toast);
        continue;
      }
      toast.style.setProperty("--below", `${top}px`);
      this.#areas.set(toast, {
        left: offsetLeft / clientWidth,
        top: (MARGIN_PIXELS + top) / clientHeight,
        right: (offsetLeft + offsetWidth) / clientWidth,
        bottom: (MARGIN_PIXELS + top + offsetHeight) / clientHeight,
      });
      top += offsetHeight + GAP_PIXELS;
    }
    this.#columnHeight = top;
  }
}
