import { element } from "../element";
import { padFocusable } from "../focus-walk";

/** Told on the content whenever it has been drawn anew. */
export const REDRAWN = "halv-menu-redrawn";
const SCROLLED = ".runtime-menu-list";

export interface ScreenContent {
  readonly element: HTMLElement;
  /** `focus` selects the control to go to; otherwise the player stays where he is, or as near as can be. */
  redraw(focus?: string): void;
  find(selector: string): HTMLElement | null;
}

/** A screen's content, which is drawn as a whole after every change. */
export function createScreenContent(className: string, draw: () => readonly Node[]): ScreenContent {
  const content = element("div", `runtime-menu__content ${className}`);
  const find = (selector: string) => content.querySelector<HTMLElement>(selector);
  const redraw = (focus?: string) => {
    const place = placeOfFocus(content);
    const scrolled = [...content.querySelectorAll(SCROLLED)].map(({ scrollTop }) => scrollTop);
    content.replaceChildren(...draw());
    content.dispatchEvent(new CustomEvent(REDRAWN, { bubbles: true }));
    [...content.querySelectorAll(SCROLLED)].forEach((list, index) => {
      list.scrollTop = scrolled[index] ?? 0;
    });
    const wanted = focus ? find(focus) : null;
    if (wanted && !wanted.matches(":disabled")) wanted.focus();
    else if (place) controlAt(content, place)?.focus();
  };
  redraw();
  return { element: content, redraw, find };
}

interface FocusPlace {
  name: string;
  index: number;
}

function placeOfFocus(content: HTMLElement): FocusPlace | undefined {
  const controls = padFocusable(content);
  const index = controls.indexOf(document.activeElement as HTMLElement);
  return index < 0 ? undefined : { name: nameOf(controls[index]!), index };
}

function controlAt(content: HTMLElement, { name, index }: FocusPlace): HTMLElement | undefined {
  const controls = padFocusable(content);
  return (
    controls.find((control) => nameOf(control) === name) ?? controls[Math.min(index, controls.length - 1)]
  );
}

/** The attributes that tell a control from its neighbours. */
function nameOf({ dataset }: HTMLElement): string {
  return JSON.stringify({ ...dataset });
}
