import { element } from "../element";
import { padFocusable } from "../focus-walk";

/** Event on the content after each redraw. */
export const REDRAWN = "halv-menu-redrawn";
/** Event on the content when the control that the player has just pressed has disappeared. */
export const PRESSED_AWAY = "halv-menu-pressed-away";
const ROWS = ".runtime-menu-row:enabled";
const CHOSEN_ROW = `${ROWS}[aria-current]`;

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
  const rows = () => [...content.querySelectorAll<HTMLElement>(ROWS)];
  const redraw = (focus?: string) => {
    const focused = padFocusable(content).find((control) => control === document.activeElement);
    const chosenPlace = rows().findIndex((row) => row.matches(CHOSEN_ROW));
    const scrolled = new Map(listsIn(content).map((list) => [rowsOf(list), list.scrollTop]));
    content.replaceChildren(...draw());
    content.dispatchEvent(new CustomEvent(REDRAWN, { bubbles: true }));
    for (const list of listsIn(content)) list.scrollTop = scrolled.get(rowsOf(list)) ?? 0;
    const wanted = focus ? find(focus) : null;
    if (wanted && !wanted.matches(":disabled")) wanted.focus();
    else if (focused) stayAt(focused, chosenPlace);
  };
  const stayAt = (focused: HTMLElement, chosenPlace: number) => {
    const same = padFocusable(content).find((control) => nameOf(control) === nameOf(focused));
    if (!same) content.dispatchEvent(new CustomEvent(PRESSED_AWAY, { bubbles: true }));
    (same ?? safeControl(chosenPlace))?.focus();
  };
  /**
   * Returns the control that gets the focus when the pressed one has disappeared. An accidental press on it does no
   * harm. If the chosen row has disappeared as well, for example with the last potion, it is the row in its place.
   */
  const safeControl = (chosenPlace: number) => {
    const rowInPlace = rows()[Math.min(chosenPlace, rows().length - 1)];
    return find(CHOSEN_ROW) ?? rowInPlace ?? find(ROWS) ?? padFocusable(content)[0];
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
