import type { PadDirection } from "../../input/gamepad-input";
import { moveFocus } from "../focus-walk";
import { NEEDS_CARE } from "./menu-widgets";
import type { ScreenContent } from "./screen-content";

const PANES = ".runtime-menu__panes";
const ASIDE = ".runtime-menu__aside";
const LIST_ROW = `.runtime-menu-row:not(${ASIDE} *)`;
/** The first control beside the list, or the whole panel if it only has text. */
const FIRST_ASIDE = `${ASIDE}[tabindex], ${ASIDE} button:enabled`;
const FIRST_SAFE_ASIDE = `${FIRST_ASIDE}:not(${NEEDS_CARE})`;

/** The chosen row of a list, whose details are shown beside the list. */
export class ChosenRow {
  id: string | undefined;
  readonly #content: () => ScreenContent;

  constructor(content: () => ScreenContent) {
    this.#content = content;
  }

  /**
   * Chooses a row. If it is already chosen, the focus moves on to its details, but never to a control that needs care,
   * such as "Discard" or "Bind 1": players press an item several times to use or equip it.
   */
  choose(id: string): void {
    const again = id === this.id;
    this.id = id;
    this.#content().redraw(again ? FIRST_SAFE_ASIDE : rowOf(id));
  }

  /** Closes the details. The focus returns from them to their row. Returns false if no row is chosen. */
  readonly leave = (): boolean => {
    const { id } = this;
    if (!id) return false;
    this.id = undefined;
    this.#content().redraw(document.activeElement?.matches(LIST_ROW) ? undefined : rowOf(id));
    return true;
  };
}

/**
 * Moves the focus between the list and the details: right enters the details and continues through them, left returns
 * to the row.
 */
export function moveBetweenPanes(
  content: ScreenContent,
  rowId: string | undefined,
  direction: PadDirection,
): boolean {
  const focused = document.activeElement;
  if (!rowId || direction === "up" || direction === "down" || !focused?.closest(PANES)) return false;
  const aside = focused.closest(ASIDE);
  if (direction === "left") content.find(rowOf(rowId))?.focus();
  else if (aside) moveFocus(aside, 1);
  else content.find(FIRST_ASIDE)?.focus();
  return true;
}

export function rowOf(id: string): string {
  return `[data-option-id="${id}"]`;
}
