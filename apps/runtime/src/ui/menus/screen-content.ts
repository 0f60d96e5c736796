import { element } from "../element";
import { padFocusable } from "../focus-walk";

/** Event on the content after each redraw. */
export const REDRAWN = "halv-menu-redrawn";
/** Event on the content when the control that the player has just pressed has disappeared. */
export const PRESSED_AWAY = "halv-menu-pressed-away";
/**
 * The controls that can get the focus when the pressed control has disappeared. An accidental press on them does no
 * harm.
 */
const SAFE_CONTROLS = [
  ".runtime-menu-row[aria-current]:enabled",
  ".runtime-menu-row:enabled",
  "button:enabled",
];

export interface ScreenContent {
  readonly element: HTMLElement;
  /** `focus` is the selector of the control to focus. Without it, the focus stays on the same control. */
  redraw(focus?: string): void;
  find(selector: string): HTMLElement | null;
}

/** The content of a menu screen. It is redrawn completely after every change. */
export function createScreenContent(className: string, draw: () => readonly Node[]): ScreenContent {
  const content = element("div", `runtime-menu__content ${className}`);
  const find = (selector: string) => content.querySelector<HTMLElement>(selector);
  const redraw = (focus?: string) => {
    const focused = padFocusable(content).find((control) => control === document.activeElement);
    const scrolled = new Map(listsIn(content).map((list) => [rowsOf(list), list.scrollTop]));
    content.replaceChildren(...draw());
    content.dispatchEvent(new CustomEvent(REDRAWN, { bubbles: true }));
    for (const list of listsIn(content)) list.scrollTop = scrolled.get(rowsOf(list)) ?? 0;
    const wanted = focus ? find(focus) : null;
    if (wanted && !wanted.matches(":disabled")) wanted.focus();
    else if (focused) stayAt(focused);
  };
  const stayAt = (focused: HTMLElement) => {
    const same = padFocusable(content).find((control) => nameOf(control) === nameOf(focused));
    if (!same) content.dispatchEvent(new CustomEvent(PRESSED_AWAY, { bubbles: true }));
    (same ?? SAFE_CONTROLS.map(find).find((control) => control !== null))?.focus();
  };
  redraw();
  return { element: content, redraw, find };
}

function listsIn(content: HTMLElement): Element[] {
  return [...content.querySelectorAll(".runtime-menu-list")];
}

/** Identifies a list by its rows, so that another tab's list starts at its top. */
function rowsOf(list: Element): string {
  return JSON.stringify(Array.from(list.children, (row) => (row as HTMLElement).dataset.optionId));
}

/** The attributes that identify a control. */
function nameOf({ dataset }: HTMLElement): string {
  return JSON.stringify({ ...dataset });
}
