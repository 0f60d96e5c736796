import { t } from "../../core/runtime-text";
import { element } from "../element";
import { moveFocusOrScroll } from "../scroll-text";
import type { Overlay, OverlayLayer } from "./overlay-layer";
import { TextReveal } from "./text-reveal";
import "./dialogue-box.css";

/** Set while a portrait is visible, so that themes can style the box. */
const PORTRAIT_CLASS = "runtime-dialogue--portrait";
/**
 * A press this soon after a text has appeared is an accidental double press. Players who skip texts press up to seven
 * times a second, and all of those presses count.
 */
const DOUBLE_PRESS_MS = 120;

/** The dialogue box at the bottom of the screen. It shows one message or choice at a time. */
export class DialogueBox {
  /** 0: the whole text appears at once. */
  charactersPerSecond = 0;
  readonly #layer: OverlayLayer;
  readonly #portrait = element("img", "runtime-dialogue__portrait");
  readonly #speaker = element("div", "runtime-dialogue__speaker");
  readonly #message = element("div", "runtime-dialogue__message");
  #choices = element("div", "runtime-dialogue__choices");
  readonly #continue = element("button", "runtime-dialogue__continue", t("ui.dialogue.continue", "Continue"));
  readonly #box = element("div", "runtime-dialogue", [
    this.#portrait,
    element("div", "runtime-dialogue__words", [this.#speaker, this.#message, this.#choices, this.#continue]),
  ]);
  readonly #reveal = new TextReveal(this.#message);
  #overlay: Overlay | undefined;
  /** Messages in the queue, because two events can speak at the same time. */
  #waiting: (() => void)[] = [];

  constructor(root: HTMLElement, layer: OverlayLayer) {
    this.#layer = layer;
    this.#portrait.alt = "";
    this.#portrait.onerror = () => this.#hidePortrait();
    this.#continue.type = "button";
    this.#box.setAttribute("role", "dialog");
    this.#box.hidden = true;
    root.append(this.#box);
  }

  /** The box's upper edge as a fraction of the picture's height. 1 while it is closed. */
  get top(): number {
    const { hidden, offsetTop, parentElement } = this.#box;
    return hidden || !parentElement ? 1 : offsetTop / parentElement.clientHeight;
  }

  /** Shows a message. Resolves when the player has read it. */
  showText(speaker: string, text: string, portraitUrl?: string): Promise<void> {
    return this.#inTurn<void>((end) => {
      let shownAt = performance.now();
      const advance = () => {
        const now = performance.now();
        const isWhole = !this.#reveal.complete();
        if (isWhole && now - shownAt < DOUBLE_PRESS_MS) return;
        shownAt = now;
        if (isWhole && !this.#reveal.turnPage()) end();
      };
      this.#showSpeaker(speaker, portraitUrl);
      this.#choices.replaceChildren();
      this.#continue.hidden = false;
      this.#continue.dataset.gamepadCancel = "";
      this.#continue.onclick = advance;
      const spoken = speaker ? `${speaker}: ${text}` : text;
      this.#open({ element: this.#box, spoken, confirm: advance, cancel: advance });
      this.#reveal.start(text, this.charactersPerSecond);
    });
  }

  /** Resolves to the index of the chosen text. The player can't cancel. */
  showChoices(prompt: string, texts: readonly string[]): Promise<number> {
    return this.#inTurn<number>((end) => {
      const buttons = texts.map((text, index) => {
        const button = element("button", "runtime-dialogue__choice", text);
        button.type = "button";
        button.onclick = () => end(index);
        return button;
      });
      this.#showSpeaker("");
      // Create a new element each time: screen readers read the question when the focus enters the group.
      const choices = element("div", "runtime-dialogue__choices", buttons);
      choices.setAttribute("role", "group");
      choices.ariaLabel = prompt;
      this.#choices.replaceWith(choices);
      this.#choices = choices;
      this.#continue.hidden = true;
      this.#open({
        element: this.#box,
        needsCare: true,
        cursor: (direction) => moveFocusOrScroll(this.#box, direction),
      });
      this.#reveal.showWhole(prompt);
    });
  }

  /** Closes the box and clears the queue. Pending promises never resolve. */
  abandon(): void {
    this.#waiting = [];
    this.#close();
  }

  destroy(): void {
    this.abandon();
    this.#box.remove();
  }

  #inTurn<Answer>(show: (end: (answer: Answer) => void) => void): Promise<Answer> {
    return new Promise((resolve) => {
      const begin = () =>
        show((answer) => {
          this.#close();
          resolve(answer);
          this.#waiting.shift()?.();
        });
      if (this.#overlay) this.#waiting.push(begin);
      else begin();
    });
  }

  #open(overlay: Overlay): void {
    this.#overlay = overlay;
    this.#box.hidden = false;
    this.#choices.scrollTop = 0;
    this.#layer.open(overlay);
  }

  #close(): void {
    this.#reveal.stop();
    this.#box.hidden = true;
    if (this.#overlay) this.#layer.close(this.#overlay);
    this.#overlay = undefined;
  }

  #showSpeaker(speaker: string, portraitUrl?: string): void {
    this.#speaker.textContent = speaker;
    this.#speaker.hidden = speaker === "";
    if (!portraitUrl) {
      this.#hidePortrait();
      return;
    }
    this.#portrait.hidden = false;
    this.#box.classList.add(PORTRAIT_CLASS);
    this.#portrait.src = portraitUrl;
    this.#portrait.alt = speaker
      ? t("ui.dialogue.portraitAlt", "{speaker} portrait", { speaker })
      : t("ui.dialogue.portraitAltUnnamed", "Dialogue portrait");
  }

  /** Also called when the portrait's file fails to load. */
  #hidePortrait(): void {
    this.#portrait.hidden = true;
    this.#portrait.removeAttribute("src");
    this.#box.classList.remove(PORTRAIT_CLASS);
  }
}
