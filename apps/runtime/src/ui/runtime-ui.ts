import type { GamepadFrame } from "../input/gamepad-input";
import "./runtime.css";

export type RuntimeStatus = "loading" | "running";
export type ToastKind = "info" | "success" | "error";

export interface ShopItem {
  id: string;
  name: string;
  description: string;
  price: number;
  iconUrl?: string;
}

export interface ShopResult {
  currency: number;
  /** Item id → units bought. */
  purchases: Record<string, number>;
}

export interface GameOverOptions {
  continueLabel?: string;
  onContinue?: () => void;
  onLoad?: () => void;
  onReturnToTitle?: () => void;
}

const STATUS_ATTRIBUTE = "data-runtime-status";
const TOAST_MS = 2200;

/**
 * What lies over the game as elements of the page. Notices are shown; dialogue, prompts, the shop and the
 * game-over panel answer at once so far.
 */
export class RuntimeUi {
  readonly root: HTMLElement;
  readonly #toasts = new Map<HTMLElement, number>();

  constructor(root: HTMLElement) {
    this.root = root;
    this.setStatus("loading");
  }

  setStatus(status: RuntimeStatus): void {
    this.root.setAttribute(STATUS_ATTRIBUTE, status);
  }

  setTextSpeed(_charactersPerSecond: number, _instant: boolean): void {}

  showToast(message: string, kind: ToastKind = "info"): void {
    const toast = document.createElement("div");
    toast.className = `runtime-toast runtime-toast--${kind}`;
    toast.setAttribute("role", kind === "error" ? "alert" : "status");
    toast.textContent = message;
    this.root.append(toast);
    this.#toasts.set(
      toast,
      window.setTimeout(() => this.#removeToast(toast), TOAST_MS),
    );
  }

  async showText(_speaker: string, _text: string, _portraitUrl?: string): Promise<void> {}

  async showChoices(_prompt: string, _texts: readonly string[]): Promise<number> {
    return 0;
  }

  async showScrollingText(_lines: readonly string[], _linesPerSecond: number): Promise<void> {}

  async promptText(_title: string, _initial: string, _maximumLength: number): Promise<string | undefined> {
    return undefined;
  }

  async promptNumber(_title: string, _digits: number): Promise<number | undefined> {
    return undefined;
  }

  async showShop(_title: string, _items: readonly ShopItem[], currency: number): Promise<ShopResult> {
    return { currency, purchases: {} };
  }

  showGameOver(_options: GameOverOptions): void {}

  /** True when an open dialog took the frame. */
  handleGamepad(_frame: GamepadFrame): boolean {
    return false;
  }

  destroy(): void {
    for (const toast of [...this.#toasts.keys()]) this.#removeToast(toast);
    this.root.removeAttribute(STATUS_ATTRIBUTE);
  }

  #removeToast(toast: HTMLElement): void {
    window.clearTimeout(this.#toasts.get(toast));
    this.#toasts.delete(toast);
    toast.remove();
  }
}
