import type { GamepadFrame } from "../input/gamepad-input";
import type { Size, StandingHero } from "./covered-hero";
import { focusClicked } from "./focus-clicked";
import { DialogueBox } from "./overlays/dialogue-box";
import { type GameOverOptions, showGameOver } from "./overlays/game-over-panel";
import { OverlayLayer } from "./overlays/overlay-layer";
import { promptNumber, promptText } from "./overlays/prompt";
import { showScrollingText } from "./overlays/scrolling-text";
import { type ShopItem, type ShopResult, showShop } from "./overlays/shop";
import { type ToastKind, type ToastOptions, Toasts } from "./overlays/toasts";
import { smoothShrunkPictures } from "./smooth-shrunk-pictures";
import { ignoreStrayClicks } from "./stray-clicks";
import "./runtime.css";

export type RuntimeStatus = "loading" | "running" | "failed";

const STATUS_ATTRIBUTE = "data-runtime-status";

/** What lies over the game as elements of the page: notices, dialogue, prompts, the shop and the end of the game. */
export class RuntimeUi {
  readonly root: HTMLElement;
  readonly #layer: OverlayLayer;
  readonly #dialogue: DialogueBox;
  readonly #toasts: Toasts;
  /** Each ends something that watches over the element. */
  readonly #endings: readonly (() => void)[];

  constructor(root: HTMLElement) {
    this.root = root;
    this.#layer = new OverlayLayer(root);
    this.#dialogue = new DialogueBox(root, this.#layer);
    this.#toasts = new Toasts(root);
    this.#endings = [ignoreStrayClicks(root), focusClicked(root), smoothShrunkPictures(root)];
    this.setStatus("loading");
  }

  setStatus(status: RuntimeStatus): void {
    this.root.setAttribute(STATUS_ATTRIBUTE, status);
  }

  setTextSpeed(charactersPerSecond: number, instant: boolean): void {
    this.#dialogue.charactersPerSecond = instant ? 0 : Math.max(0, charactersPerSecond);
  }

  showToast(message: string, kind: ToastKind = "info", options?: ToastOptions): void {
    this.#toasts.show(message, kind, options);
  }

  showNews(): void {
    this.#toasts.showNews();
  }

  get hasNews(): boolean {
    return this.#toasts.hasNews;
  }

  /** Nothing when the player has read all that he has been told. */
  untilNoticesAreRead(): Promise<void> | undefined {
    return this.#toasts.untilRead();
  }

  showHero(hero: Readonly<StandingHero>, picture: Readonly<Size>): void {
    this.#toasts.showHero(hero, picture);
  }

  /** The picture has another size now. */
  refit(): void {
    this.#toasts.refit();
  }

  /** The share of the picture that nobody's words lie over or below. */
  get heightAboveDialogue(): number {
    return this.#dialogue.top;
  }

  showText(speaker: string, text: string, portraitUrl?: string): Promise<void> {
    return this.#dialogue.showText(speaker, text, portraitUrl);
  }

  showChoices(prompt: string, texts: readonly string[]): Promise<number> {
    return this.#dialogue.showChoices(prompt, texts);
  }

  showScrollingText(lines: readonly string[], linesPerSecond: number): Promise<void> {
    return showScrollingText(this.#layer, lines, linesPerSecond);
  }

  promptText(title: string, initial: string, maximumLength: number): Promise<string | undefined> {
    return promptText(this.#layer, title, initial, maximumLength);
  }

  promptNumber(title: string, digits: number): Promise<number | undefined> {
    return promptNumber(this.#layer, title, digits);
  }

  showShop(title: string, items: readonly ShopItem[], currency: number): Promise<ShopResult> {
    return showShop(this.#layer, title, items, currency);
  }

  showGameOver(options: GameOverOptions): void {
    // What was said of the game before would lie over the panel's title. Why a save did not load has to stay.
    if (!options.isKnown) this.#toasts.clear();
    showGameOver(this.#layer, options);
  }

  /** True when an open dialog took the frame. */
  handleGamepad(frame: GamepadFrame): boolean {
    return this.#layer.handleGamepad(frame);
  }

  /** For whatever has lain over the dialogs and closes. False: no dialog is open. */
  takeFocus(): boolean {
    return this.#layer.takeFocus();
  }

  /** Closes whatever waits for the player; who asked for it gets no answer. */
  abandonDialogs(): void {
    this.#dialogue.abandon();
    this.#layer.closeAll();
    this.#toasts.forgetNews();
  }

  /** Leaves nothing of itself on the element or the page. */
  destroy(): void {
    this.abandonDialogs();
    this.#layer.destroy();
    this.#dialogue.destroy();
    this.#toasts.clear();
    for (const end of this.#endings) end();
    this.root.removeAttribute(STATUS_ATTRIBUTE);
  }
}
