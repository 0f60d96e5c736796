import { t } from "../../core/runtime-text";
import { restrictToNumbers } from "../../input/typed-number";
import { element } from "../element";
import type { OverlayLayer } from "./overlay-layer";
import "./prompt.css";

/** Asks for a text. Resolves to undefined if the player cancels or leaves it empty. */
export function promptText(
  layer: OverlayLayer,
  title: string,
  initial: string,
  maximumLength: number,
): Promise<string | undefined> {
  const input = element("input", "runtime-prompt__input");
  input.type = "text";
  input.maxLength = maximumLength;
  input.value = initial;
  input.autocomplete = "off";
  input.spellcheck = false;
  input.dataset.field = "prompt-text";
  return prompt(layer, title, input, () => input.value.trim() || undefined);
}

/** Asks for a whole number with at most this many digits. */
export function promptNumber(
  layer: OverlayLayer,
  title: string,
  digits: number,
): Promise<number | undefined> {
  const maximum = 10 ** digits - 1;
  const input = element("input", "runtime-prompt__input");
  input.type = "number";
  input.min = "0";
  input.max = String(maximum);
  input.value = "0";
  input.dataset.field = "prompt-number";
  restrictToNumbers(input, true);
  limitTyping(input, maximum);
  return prompt(layer, title, input, () => wholeNumberWithin(Number(input.value), maximum));
}

/**
 * Ignores typed digits that would exceed the maximum. Otherwise, 1234 would count as 999, which may be the right code.
 */
function limitTyping(input: HTMLInputElement, maximum: number): void {
  let before = input.value;
  input.addEventListener("beforeinput", () => {
    before = input.value;
  });
  input.addEventListener("input", () => {
    if (Number(input.value) > maximum) input.value = before;
  });
}

function wholeNumberWithin(entered: number, maximum: number): number | undefined {
  return Number.isFinite(entered) ? Math.min(maximum, Math.max(0, Math.round(entered))) : undefined;
}

function prompt<Answer>(
  layer: OverlayLayer,
  title: string,
  input: HTMLInputElement,
  read: () => Answer | undefined,
): Promise<Answer | undefined> {
  const confirm = button("prompt-confirm", t("ui.prompt.confirm", "OK"));
  const cancel = button("prompt-cancel", t("ui.prompt.cancel", "Cancel"));
  cancel.dataset.gamepadCancel = "";
  input.setAttribute("aria-label", title);
  const panel = element("div", "runtime-prompt", [
    element("h2", "runtime-prompt__title", title),
    element("div", "runtime-prompt__body", [input]),
    element("div", "runtime-prompt__actions", [confirm, cancel]),
  ]);
  panel.setAttribute("role", "dialog");
  panel.setAttribute("aria-label", title);
  return new Promise((resolve) => {
    const end = (answer: Answer | undefined) => {
      layer.close(overlay);
      resolve(answer);
    };
    const overlay = {
      element: panel,
      asksOnce: true,
      submit: () => end(read()),
      cancel: () => end(undefined),
    };
    confirm.onclick = overlay.submit;
    cancel.onclick = overlay.cancel;
    layer.open(overlay);
    input.select();
  });
}

function button(action: string, text: string): HTMLButtonElement {
  const created = element("button", "", text);
  created.type = "button";
  created.dataset.action = action;
  return created;
}
