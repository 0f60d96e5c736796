import { element } from "../element";

export type ToastKind = "info" | "success" | "error";

const SHOWN_MS = 2200;
/** Whoever reads several notices comes later to the newer ones. */
const SHOWN_MS_FOR_EACH_OTHER = 600;
const GAP_PIXELS = 4;

/** Short notices over the game: the newest uppermost, those before it below while their time lasts. */
export class Toasts {
  readonly #root: HTMLElement;
  /** With the timers that end them, the oldest first. */
  readonly #shown = new Map<HTMLElement, number>();

  constructor(root: HTMLElement) {
    this.#root = root;
  }

  show(message: string, kind: ToastKind): void {
    const toast = element("div", `runtime-toast runtime-toast--${kind}`, message);
    toast.setAttribute("role", kind === "error" ? "alert" : "status");
    // What is said again and again fills no column.
    for (const other of [...this.#shown.keys()]) {
      if (other.className === toast.className && other.textContent === message) this.#remove(other);
    }
    this.#root.append(toast);
    const durationMs = SHOWN_MS + this.#shown.size * SHOWN_MS_FOR_EACH_OTHER;
    this.#shown.set(
      toast,
      window.setTimeout(() => this.#remove(toast), durationMs),
    );
    this.#stack();
  }

  clear(): void {
    for (const toast of [...this.#shown.keys()]) this.#remove(toast);
  }

  #remove(toast: HTMLElement): void {
    window.clearTimeout(this.#shown.get(toast));
    this.#shown.delete(toast);
    toast.remove();
    this.#stack();
  }

  #stack(): void {
    let top = 0;
    for (const toast of [...this.#shown.keys()].reverse()) {
      toast.style.setProperty("--below", `${top}px`);
      top += toast.offsetHeight + GAP_PIXELS;
    }
  }
}
