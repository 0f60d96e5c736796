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

/**
 * The game's user interface as elements of the page: notices, dialogue, prompts, the shop and the Game Over panel.
 */
export class RuntimeUi {
  readonly root: HTMLElement;
  readonly #layer: OverlayLayer;
  readonly #dialogue: DialogueBox;
  readonly #toasts: Toasts;
  /** Functions that remove the listeners on the element. */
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

  /** Resolves when the player has read all notices. Undefined if there are none. */
  untilNoticesAreRead(): Promise<void> | undefined {
    return this.#toasts.untilRead();
  }

  showHero(hero: Readonly<StandingHero>, picture: Readonly<Size>): void {
    this.#toasts.showHero(hero, picture);
  }

  /** Call this when the picture's size has changed. */
  refit(): void {
    this.#toasts.refit();
  }

  /** The fraction of the picture's height above the dialogue box. */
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
    // Notices of the ended game would cover the panel's title. When the player returns to the panel, keep the
    // notices: one of them may say that a save could not be loaded.
    if (!options.isKnown) this.#toasts.clear();
    showGameOver(this.#layer, options);
  }

  handleGamepad(frame: GamepadFrame): boolean {
    return this.#layer.handleGamepad(frame);
  }

  /** Focuses the open dialog after a menu above it has closed. Returns false if no dialog is open. */
  takeFocus(): boolean {
    return this.#layer.takeFocus();
  }

  /** Closes all dialogs. Their pending promises never resolve. */
  abandonDialogs(): void {
    this.#dialogue.abandon();
    this.#layer.closeAll();
    this.#toasts.forgetNews();
  }

  destroy(): void {
    this.abandonDialogs();
    this.#layer.destroy();
    this.#dialogue.destroy();
    this.#toasts.destroy();
    for (const end of this.#endings) end();
    this.root.removeAttribute(STATUS_ATTRIBUTE);
  }
}
